/*
 * Mends a SaveData in place, in three steps that don't depend on each other. Each step returns at
 * once when it is given null.
 */
#include "game/save/format/Safeguard.h"

#include "engine/core/Log.h"
#include "game/save/SaveData.h"
#include "game/save/tables/DatabaseTamers.h"

void Safeguard::EnsureTamerRematchTimers(SaveData* save) {
    constexpr int32_t FirstSwitchOfRematches = 700;
    if (save == nullptr) return;
    for (const DatabaseTamers::Entry* tamer : DatabaseTamers::GetAllCommonTamers(true)) {
        // A tamer whose switch lies below 700 is passed over, even if that switch is on.
        const bool isBeaten = tamer->switchID >= FirstSwitchOfRematches && save->GetSwitch(tamer->switchID);
        if (!isBeaten || save->rematcher.HasReloadTimestamp(*tamer)) continue;
        const int32_t timestamp = save->rematcher.AddReloadTimestamp(*tamer);
        Log::Info(
            "[SAFEGUARD] [REMATCHER] Tamer ({}) [{}] is lacking a rematch timestamp! "
            "Fixed to: {} (current timestamp is: {})",
            tamer->id, tamer->switchID, timestamp, save->playtimeSeconds);
    }
}

void Safeguard::EnsureLivingPlayerParty(SaveData* save, bool losePermadeathChallengeIfPartyIsDead) {
    // An empty party is left alone too, since it has no first unit to raise.
    if (save == nullptr || save->party.units.empty() || save->party.CountLivingUnits() > 0) return;
    // This has to come before the healing, while the party still has nobody standing.
    if (losePermadeathChallengeIfPartyIsDead) save->custom.ConsiderPermadeadParty();
    save->party.units.front()->hp = 1;
    Log::Info("[SAFEGUARD] [PARTY] Party had all units fainted, so the first one has been restored to 1 HP.");
}

void Safeguard::DeepAnalyzeAllUnitsForReportingSeenAndOwned(SaveData* save) {
    if (save == nullptr) return;
    const SpeciesSet species = save->ComputeCurrentlyOwnedLumoran(false);
    int32_t unexpected = 0;
    // Each true from ReportCapturedLumoran is counted as a species that the save had not noted.
    for (const DatabaseMonsters::Entry* entry : species) unexpected += save->ReportCapturedLumoran(entry) ? 1 : 0;
    Log::Info("[SAFEGUARD] Deep analysis: {} entries. Unexpected monsters: {}.", species.size(), unexpected);
}
