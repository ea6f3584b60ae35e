#include "game/online/core/SlotRestore.h"

#include "engine/core/Digest.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "game/online/core/KeptStories.h"
#include "game/online/core/PurchaseLog.h"
#include "game/save/format/SlotFiles.h"
#include "game/save/SaveReport.h"

namespace {

constexpr int32_t LastSlot = CloudBlob::CountOfSlots;

// It exists while the slots may be mixed. Its lines are the sums of what the restore writes into them.
Files::Path JournalFile() {
    return Files::PersistentFolder() / "restoring.txt";
}

Files::Path BackupOf(int32_t slot) {
    return SlotFiles::PathOf(slot).replace_extension(".before");
}

// Where the undoing of an older build's restore puts what has stood in the slot.
Files::Path AsideOf(int32_t slot) {
    return SlotFiles::PathOf(slot).replace_extension(".replaced");
}

std::string SumOf(std::string_view bytes) {
    return std::to_string(Digest::Fast(bytes));
}

// An absent file counts as an empty one.
std::string SumOfFile(const Files::Path& path) {
    return SumOf(Files::Read(path).value_or(""));
}

// The same file under a second name where the disk can do that, else a copy. The first needs no room.
bool Link(const Files::Path& from, const Files::Path& to) {
    std::error_code error;
    std::filesystem::create_hard_link(from, to, error);
    if (!error) return true;
    const auto bytes = Files::Read(from);
    return bytes && Files::ReplaceWith(to, *bytes).empty();
}

// What no slot holds any more is kept: what was replaced and, when that was undone too late, also the story in whose
// place somebody has played on. A backup that can't be kept stays.
bool PutBackupsAway() {
    bool areAway = true;
    for (int32_t slot = 1; slot <= LastSlot; ++slot) {
        for (const Files::Path& file : {BackupOf(slot), AsideOf(slot)}) {
            const bool isAway = !Files::Exists(file) || KeptStories::Take(static_cast<size_t>(slot), file);
            areAway = isAway && areAway;
        }
    }
    return areAway;
}

bool BeginJournal(const CloudBlob::Blocks& blocks) {
    if (!PutBackupsAway()) return false;
    std::vector<std::string> sums;
    for (int32_t slot = 1; slot <= LastSlot; ++slot) {
        const bool isSafe =
            !SlotFiles::Exists(slot) || (KeptStories::HasFolder() && Link(SlotFiles::PathOf(slot), BackupOf(slot)));
        if (!isSafe) return false;
        sums.push_back(SumOf(blocks[static_cast<size_t>(slot - 1)]));
    }
    return Files::ReplaceWith(JournalFile(), Text::Join(sums, "\n")).empty();
}

bool Write(int32_t slot, const std::string& block) {
    const std::string reason = SlotFiles::Write(slot, block);
    if (!reason.empty()) Log::Error("SaveData: failed to write slot #{}: {}", slot, reason);
    SaveReport::link->show(reason.empty());
    return reason.empty();
}

bool WriteAll(const CloudBlob::Blocks& blocks) {
    for (int32_t slot = 1; slot <= LastSlot; ++slot) {
        const std::string& block = blocks[static_cast<size_t>(slot - 1)];
        if (!block.empty() && !Write(slot, block)) return false;
    }
    for (int32_t slot = 1; slot <= LastSlot; ++slot) {
        if (blocks[static_cast<size_t>(slot - 1)].empty() && !SaveData::DeleteSaveData(slot)) return false;
    }
    return true;
}

// Takes back only what the restore has written there: the player may have gone on since, or it is back already.
bool PutBack(int32_t slot, const std::string& written) {
    if (SumOfFile(SlotFiles::PathOf(slot)) != written || SumOfFile(BackupOf(slot)) == written) return true;
    if (!Files::Exists(BackupOf(slot))) return SlotFiles::Remove(slot);
    std::error_code error;
    std::filesystem::rename(BackupOf(slot), SlotFiles::PathOf(slot), error);
    return !error;
}

// Older builds wrote one line that knows no sums. So the file in the slot, which may be newer, is kept as well.
bool PutBackUnseen(int32_t slot) {
    const Files::Path file = SlotFiles::PathOf(slot), backup = BackupOf(slot);
    if (!Files::Exists(backup) || SumOfFile(file) == SumOfFile(backup)) return true;
    std::error_code error;
    if (Files::Exists(file)) std::filesystem::rename(file, AsideOf(slot), error);
    if (!error) std::filesystem::rename(backup, file, error);
    return !error;
}

bool PutAllBack(const std::vector<std::string>& journal) {
    const bool hasSums = std::ssize(journal) == LastSlot;
    bool isUndone = true;
    for (int32_t slot = 1; slot <= LastSlot; ++slot) {
        const bool isBack = hasSums ? PutBack(slot, journal[static_cast<size_t>(slot - 1)]) : PutBackUnseen(slot);
        isUndone = isBack && isUndone;
    }
    return isUndone;
}

}  // namespace

bool SlotRestore::Replace(const CloudBlob::Saves& saves, const Times& savedAt) {
    UndoInterrupted();
    if (Files::Exists(JournalFile())) return false;
    const CloudBlob::Blocks blocks = CloudBlob::BlocksOf(saves);
    const bool isReplaced = BeginJournal(blocks) && WriteAll(blocks) && Files::Remove(JournalFile());
    if (isReplaced) {
        for (int32_t slot = 1; slot <= LastSlot; ++slot)
            SlotFiles::SetTime(slot, savedAt[static_cast<size_t>(slot - 1)]);
        PurchaseLog::ReportSameInCloud();
    } else {
        Log::Error("[ServiceMobile] [Cloud] The slots could not be replaced, and stay as they were.");
    }
    UndoInterrupted();
    return isReplaced;
}

void SlotRestore::UndoInterrupted() {
    const auto isUndone = [] {
        const auto journal = Files::Read(JournalFile());
        return journal && PutAllBack(Text::Split(*journal, '\n')) && Files::Remove(JournalFile());
    };
    // Without it, a kill may have come right before or after it.
    if (!Files::Exists(JournalFile()) || isUndone()) return void(PutBackupsAway());
    Log::Error("[ServiceMobile] [Cloud] The slots of before a restore could not be put back.");
}
