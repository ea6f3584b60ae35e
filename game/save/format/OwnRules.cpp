/*
 * Holds one flag for the running program, which counts only while the slot storage is unavailable.
 */
#include "game/save/format/OwnRules.h"

#include "game/core/Switches.h"
#include "game/save/format/SlotStorage.h"
#include "game/save/SaveData.h"

namespace {

bool areRemembered = false;

}  // namespace

bool OwnRules::AreEarnedIn(const SaveData& save) {
    return save.GetSwitch(Switches::StoryWon) || save.custom.IsActive();
}

void OwnRules::Remember(const SaveData& save) {
    // A later story that earned nothing does not take the flag back.
    areRemembered |= !SlotStorage::Current().IsAvailable() && AreEarnedIn(save);
}

bool OwnRules::AreRemembered() {
    return areRemembered && !SlotStorage::Current().IsAvailable();
}
