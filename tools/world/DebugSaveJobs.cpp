#include "tools/world/DebugSaveJobs.h"

#include <fmt/format.h>

#include "game/core/BinaryWriter.h"
#include "game/save/SaveData.h"
#include "tools/builder/Job.h"

namespace {

// Both stand before the first companion is chosen: creatures and items could only be written with the tables loaded.
struct DebugSave {
    const char* file;
    const char* hero;
    int32_t lastSwitch;
    int32_t coins;
    int32_t playtimeSeconds;
};
constexpr DebugSave Saves[] = {{"first", "First", 1, 9999, 60}, {"steamrecent", "SteamRecent", 5, 50000, 3600}};

std::string BytesOf(const DebugSave& wanted) {
    SaveData save(0);
    save.playerName = wanted.hero;
    save.languageID = "english";
    save.inventory = Inventory();
    save.storage.boxes.front()->name = "Box 1";
    save.custom.SetSeed(1);
    save.SetSwitches(true, 1, wanted.lastSwitch);
    save.wallet.coins = wanted.coins;
    save.playtimeSeconds = wanted.playtimeSeconds;
    BinaryWriter writer;
    writer.time = {};
    save.ToBinary(writer);
    return writer.Take();
}

}  // namespace

// Writing takes no time, and as the job's settings the bytes follow every change of the format.
void AddDebugSaveJobs(JobList& jobs) {
    for (const DebugSave& save : Saves) {
        const std::string name = fmt::format("debug_save_files/{}.bytes", save.file), bytes = BytesOf(save);
        jobs.Add(
            {.name = name, .settings = bytes, .make = [name, bytes](JobOutput& output) { output.Add(name, bytes); }});
    }
}
