#include "SlotRestore.h"

#include "Files.h"
#include "Log.h"
#include "SlotFiles.h"

namespace {

constexpr int32_t LastSlot = CloudBlob::CountOfSlots;
constexpr char WasFilled = '1', WasEmpty = '0';

// It exists while the slots may be mixed, and holds a letter for each.
Files::Path JournalFile() {
    return Files::PersistentFolder() / "restoring.txt";
}

Files::Path BackupOf(int32_t slot) {
    return SlotFiles::PathOf(slot).replace_extension(".before");
}

void RemoveBackups() {
    for (int32_t slot = 1; slot <= LastSlot; ++slot) Files::Remove(BackupOf(slot));
}

// A link needs no room on the disk, and neither does putting it back.
bool BackUp(int32_t slot) {
    std::error_code error;
    std::filesystem::create_hard_link(SlotFiles::PathOf(slot), BackupOf(slot), error);
    if (!error) return true;
    const auto bytes = SlotFiles::Read(slot);
    return bytes && Files::ReplaceWith(BackupOf(slot), *bytes).empty();
}

bool BeginJournal() {
    RemoveBackups();
    std::string journal;
    for (int32_t slot = 1; slot <= LastSlot; ++slot) {
        const bool isFilled = SlotFiles::Exists(slot);
        if (isFilled && !BackUp(slot)) return false;
        journal += isFilled ? WasFilled : WasEmpty;
    }
    return Files::ReplaceWith(JournalFile(), journal).empty();
}

bool WriteAll(const CloudBlob::Saves& saves) {
    for (int32_t slot = 1; slot <= LastSlot; ++slot) {
        const auto& save = saves[static_cast<size_t>(slot - 1)];
        if (save && !SaveData::PerformSaveData(slot, *save)) return false;
    }
    for (int32_t slot = 1; slot <= LastSlot; ++slot) {
        if (!saves[static_cast<size_t>(slot - 1)] && !SaveData::DeleteSaveData(slot)) return false;
    }
    return true;
}

// A filled slot without a backup was put back by an earlier attempt.
bool PutBack(int32_t slot, char before) {
    if (before == WasEmpty) return SlotFiles::Remove(slot);
    std::error_code error;
    if (Files::Exists(BackupOf(slot))) std::filesystem::rename(BackupOf(slot), SlotFiles::PathOf(slot), error);
    return !error;
}

}  // namespace

bool SlotRestore::Replace(const CloudBlob::Saves& saves) {
    UndoInterrupted();
    if (Files::Exists(JournalFile())) return false;
    const bool isReplaced = BeginJournal() && WriteAll(saves) && Files::Remove(JournalFile());
    if (!isReplaced) {
        Log::Error("[ServiceMobile] [Cloud] The slots could not be replaced, and stay as they were.");
        UndoInterrupted();
    }
    if (!Files::Exists(JournalFile())) RemoveBackups();
    return isReplaced;
}

void SlotRestore::UndoInterrupted() {
    const auto journal = Files::Read(JournalFile());
    if (!journal) return;
    bool isUndone = true;
    for (int32_t slot = 1; slot <= LastSlot && slot <= std::ssize(*journal); ++slot)
        isUndone = PutBack(slot, (*journal)[static_cast<size_t>(slot - 1)]) && isUndone;
    if (isUndone && Files::Remove(JournalFile())) return RemoveBackups();
    Log::Error("[ServiceMobile] [Cloud] The slots of before a restore could not be put back.");
}
