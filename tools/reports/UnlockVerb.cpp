/*
 * Prints the code that opens a saved game which permadeath has locked. The file's path gives both
 * the folder and the slot, since the save is then read by its slot and not by its path. The exit
 * code is 2 for a call that can't be understood, 1 when there is no code to give and 0 when it is
 * printed.
 */
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "game/save/format/SlotFiles.h"
#include "game/save/SaveData.h"
#include "tools/builder/Verbs.h"

namespace {

constexpr int32_t LastSlot = 4;

// A game's code depends on its slot, which only the file's name tells.
std::optional<int32_t> SlotOf(const std::filesystem::path& file) {
    for (int32_t slot = 0; slot <= LastSlot; ++slot) {
        if (SlotFiles::PathOf(slot).filename() == file.filename()) return slot;
    }
    return std::nullopt;
}

}  // namespace

int Verbs::Unlock(const std::vector<std::string>& words) {
    if (words.size() != 1 || !Files::Exists(words[0])) {
        fmt::print("usage: lumoran-tool unlock FILE, a saved game such as data-1.dat\n");
        return 2;
    }
    // A bare file name has an empty parent path, so it has to become absolute before its folder is
    // taken.
    const auto file = std::filesystem::absolute(words[0]);
    // Must come before the save is retrieved, which gets just the slot number.
    Files::SetPersistentFolder(file.parent_path());
    const auto slot = SlotOf(file);
    if (!slot) {
        fmt::print("{} needs the name that the game gave it, data-1.dat to data-{}.dat: it tells the slot\n", words[0],
                   LastSlot);
        return 2;
    }
    if (!LoadGame()) return 1;
    const auto save = SaveData::RetrieveSaveData(*slot);
    if (save == nullptr || save->HasErrors()) return 1;  // the log has said why
    if (!save->custom.IsThisSaveFileLockedDueToPermadeath()) {
        fmt::print("this story isn't locked: it needs no code\n");
        return 1;
    }
    fmt::print("{}\n", save->GeneratePermaUnlockCode());
    return 0;
}
