/*
 * Reads the save of a slot and finds the words for what stops it from being played, if anything
 * does.
 */
#include "game/frontend/StoryObstacle.h"

#include "engine/core/Log.h"
#include "game/core/GameStrings.h"
#include "game/save/SaveData.h"

namespace {

constexpr const char* ObstacleTexts = "ui-patch-1/data";
constexpr int32_t IsNewer = 4, IsUnreadable = 5;
constexpr int32_t HasEnded = 154;  // by permadeath

}  // namespace

std::shared_ptr<SaveData> StoryObstacle::Read(int32_t slot) {
    if (!SaveData::DoesSaveDataExist(slot)) return nullptr;
    std::shared_ptr<SaveData> save = SaveData::RetrieveSaveData(slot);
    if (save) return save;
    Log::Error("Null data loaded for slot: {}", slot);
    save = std::make_shared<SaveData>(slot);
    save->error_hadStreamException = true;
    return save;
}

std::string StoryObstacle::Describe(const SaveData* save) {
    // The order decides the text: a failed read is told first, and other errors are taken for a
    // save from a newer game.
    if (save == nullptr || save->error_hadStreamException) return GameStrings::Get(ObstacleTexts, IsUnreadable);
    if (save->HasErrors()) return GameStrings::Get(ObstacleTexts, IsNewer);
    const Custom& rules = save->custom;
    // All four must hold, so a lock counts for nothing once custom rules are inactive or no longer
    // ask for it.
    const bool isOver = rules.IsActive() && rules.ShouldPermanentlyFaintLumoran() && rules.ShouldLockFileOnGameOver() &&
                        rules.IsThisSaveFileLockedDueToPermadeath();
    return isOver ? GameStrings::Get("ui-patch-112/custom", HasEnded) : "";
}
