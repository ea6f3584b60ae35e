#include "StoryObstacle.h"

#include "GameStrings.h"
#include "SaveData.h"

namespace {

constexpr const char* Texts = "ui-patch-1/data";
constexpr int32_t IsNewer = 4, IsUnreadable = 5;
constexpr int32_t HasEnded = 154;  // by permadeath

}  // namespace

std::string StoryObstacle::Describe(const SaveData* save) {
    if (save == nullptr || save->error_hadStreamException) return GameStrings::Get(Texts, IsUnreadable);
    if (save->HasErrors()) return GameStrings::Get(Texts, IsNewer);
    const Custom& rules = save->custom;
    const bool isOver = rules.IsActive() && rules.ShouldPermanentlyFaintLumoran() && rules.ShouldLockFileOnGameOver() &&
                        rules.IsThisSaveFileLockedDueToPermadeath();
    return isOver ? GameStrings::Get("ui-patch-112/custom", HasEnded) : "";
}
