/*
 * Runs one round trip through the save functions at start: write, read back, log, delete. It goes
 * ahead only if the slot was empty at the beginning, because the last step would otherwise delete
 * a player's story.
 */
#include "game/devtools/setter/TestData.h"

#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "game/save/SaveData.h"

namespace {

constexpr int32_t Slot = 1;

// Logs and returns the answer. In a round trip that succeeds, the three calls give false, true,
// false.
bool LogExistence() {
    const bool exists = SaveData::DoesSaveDataExist(Slot);
    Log::Info("SaveData exists: {}", Numbers::ToText(exists));
    return exists;
}

}  // namespace

void TestData::Started() {
    if (LogExistence()) return Log::Info("Slot {} holds a story, so it is not tested", Slot);
    Log::Info("Performing save...");
    SaveData written(Slot);
    SaveData::PerformSaveData(Slot, written);
    Log::Info("Save finished...");
    LogExistence();
    Log::Info("Retrieving save...");
    const std::shared_ptr<SaveData> read = SaveData::RetrieveSaveData(Slot);
    if (read == nullptr) return Log::Error("[TestData] Nothing could be read back");
    Log::Info("Retrieved: {}", read->ComputeInformation());
    Log::Info("Retrieved nickname: {}", read->playerName);
    Log::Info("Deleting save...");
    SaveData::DeleteSaveData(Slot);
    Log::Info("Delete finished...");
    LogExistence();
}
