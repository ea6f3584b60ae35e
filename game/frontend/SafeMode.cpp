/*
 * Repairs a save in memory, going as far as its permadeath rules allow. Repair and Unlock both put
 * the hero back to fixed values, and revive somebody except where permadeath still stands. A save
 * that is already locked passes through Repair unchanged and has to go through Unlock with its
 * code.
 */
#include "game/frontend/SafeMode.h"

#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "game/save/format/Safeguard.h"
#include "game/save/SaveData.h"

namespace {

constexpr const char* NewName = "SafeMode";

void ResetHero(SaveData& save) {
    save.playerBody = "male-default";
    save.petBody.clear();
    save.playerDirection = "down";
    save.languageID = "english";
    save.mapID = 1;
    save.playerX = 10;
    save.playerY = 8;
    save.equipment.ResetEquipment();
}

void ResetHeroAndName(SaveData& save) {
    save.playerName = NewName;
    ResetHero(save);
}

void ReviveSomebody(SaveData& save) {
    Safeguard::EnsureLivingPlayerParty(&save, false);
}

}  // namespace

SafeMode::Outcome SafeMode::Repair(SaveData& save) {
    Log::Info("[UIData] Safemode Loading Engaged");
    Custom& rules = save.custom;
    if (!rules.ShouldPermanentlyFaintLumoran()) {
        ResetHeroAndName(save);
        ReviveSomebody(save);
    } else if (!rules.ShouldLockFileOnGameOver()) {
        ResetHeroAndName(save);
        // Permadeath is taken out of the rules before somebody is revived; the other toggles stay.
        rules.toggles.erase(Custom::SETTING_ID::permadeath);
        ReviveSomebody(save);
        Log::Info("[SAFEMODE] Untoggling Permadeah and Ensuring Living Party for slot #{}", save.slotNumber);
    } else if (!rules.IsThisSaveFileLockedDueToPermadeath()) {
        // Nobody is revived here, and permadeath stays switched on.
        ResetHeroAndName(save);
        Log::Info("[SAFEMODE] Resetting basic save data for slot #{}", save.slotNumber);
    } else {
        return Outcome::NeedsCode;
    }
    return Outcome::Repaired;
}

bool SafeMode::Unlock(SaveData& save, std::string_view code) {
    const auto number = Numbers::ParseInt(code);
    // Text that isn't a number counts as a wrong code. Either way the save is still untouched.
    if (!number || *number != save.GeneratePermaUnlockCode()) return false;
    // Unlike in Repair, the player's name is kept.
    ResetHero(save);
    save.custom.RemovePermadeathLock();
    ReviveSomebody(save);
    Log::Info("[SAFEMODE] Removing Perma-Lock and Ensuring Living Party for slot #{}", save.slotNumber);
    return true;
}
