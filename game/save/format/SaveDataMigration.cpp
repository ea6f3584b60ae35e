/*
 * Brings a loaded game up to date according to the build that wrote it. Apply runs the corrections
 * in a fixed order, and each decides for itself whether it concerns the save. The order matters at
 * the end, where switch 1001 is set after the expansion's switches have been cleared.
 */
#include "game/save/format/SaveDataMigration.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "game/core/Configuration.h"
#include "game/save/SaveData.h"

void SaveDataMigration::Apply(int32_t build, SaveData& save) {
    if (REPOSITION_PLAYER_FOR_NEW_SHOPS(build, save)) {
        Log::Info(
            "[SaveData Migration] The data from version {} was located in a shop that has been updated. The player has "
            "been repositioned to: MAP: {}, X: {}, Y: {}",
            build, save.mapID, save.playerX, save.playerY);
    }
    AWARD_MISISNG_VAULT_KEY_FOR_COMPLETING_TREE_OF_GIFTS_QUEST_BEFORE_B17(build, save);
    COMPENSATE_ORE_BOULDERS_BEFORE_B19(build, save);
    TURN_VEZIZEV_DUREZ_MIRROR_SWITCH_680_AND_681_OFF_BEFORE_B33(build, save);
    TURN_OFF_ABYSSAL_SWITCHES_IF_INCOMING_BUILD_IS_LESS_THAN_60(build, save);
    TURN_ABYSSAL_CONTENT_SWITCH_AT_BUILD_60_OR_GREATER(build, save);
}

bool SaveDataMigration::REPOSITION_PLAYER_FOR_NEW_SHOPS(int32_t build, SaveData& save) {
    constexpr int32_t Shops[] = {28, 303, 305, 307, 311, 315};
    // Both conditions must hold: a game of build 14 on map 303 is moved, one of build 15 on the
    // same map is not. The map stays the same, and the player goes to 4,1 on it.
    if (build > 14 || std::ranges::find(Shops, save.mapID) == std::end(Shops)) return false;
    save.playerX = 4;
    save.playerY = 1;
    return true;
}

bool SaveDataMigration::AWARD_MISISNG_VAULT_KEY_FOR_COMPLETING_TREE_OF_GIFTS_QUEST_BEFORE_B17(int32_t build,
                                                                                              SaveData& save) {
    // Nothing in the save marks the key as given. What keeps it from being given again is that a
    // game written by build 17 or later no longer gets past this line.
    if (build > 16 || !save.GetSwitch(863)) return false;
    const int32_t before = save.inventory.GetQuantity("key-vault");
    save.inventory.AddItem("key-vault", 1);
    Log::Info(
        "[SaveData Migration] Pre-17 data ({}) had completed Tree of Gifts. Added Vault Key reward... From {} to {}",
        build, before, save.inventory.GetQuantity("key-vault"));
    return true;
}

bool SaveDataMigration::COMPENSATE_ORE_BOULDERS_BEFORE_B19(int32_t build, SaveData& save) {
    if (build > 18) return false;
    // Drops the timers of all ores, whatever time they had left.
    save.mining.RemoveAllTimers();
    Log::Info("[SaveData Migration] Pre-19 data ({}) should compensate by clearing ore mining timers.", build);
    return false;
}

bool SaveDataMigration::TURN_VEZIZEV_DUREZ_MIRROR_SWITCH_680_AND_681_OFF_BEFORE_B33(int32_t build, SaveData& save) {
    if (build > 32) return false;
    save.SetSwitches(false, {680, 681});
    Log::Info("[SaveData Migration] Pre-33 data ({}) should turn switches 680 and 681 for Mirror and Eliza spawning.",
              build);
    return false;
}

void SaveDataMigration::TURN_OFF_ABYSSAL_SWITCHES_IF_INCOMING_BUILD_IS_LESS_THAN_60(int32_t build, SaveData& save) {
    // Build 59 is still cleared, build 60 keeps its switches.
    if (build < 60) save.ClearGlobalSwitchesRelatedToAbyssalExpansion1000to1900();
}

void SaveDataMigration::TURN_ABYSSAL_CONTENT_SWITCH_AT_BUILD_60_OR_GREATER(int32_t, SaveData& save) {
    // Looks at the running build and not at the one that wrote the save, so the switch is set anew
    // on each pass, whatever was stored.
    save.SetSwitch(1001, Configuration::VERSION_BUILD_NUMBER >= 60);
}
