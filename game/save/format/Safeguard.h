#pragma once

class SaveData;

// Repairs of what can't be right in a loaded game. Each changes only what is missing and says so in the log.
class Safeguard {
  public:
    // Beaten tamers come back one day.
    static void EnsureTamerRematchTimers(SaveData* save);
    // Someone of the party can stand.
    static void EnsureLivingPlayerParty(SaveData* save, bool losePermadeathChallengeIfPartyIsDead);
    // Whoever is in the party or a box counts as seen and owned.
    static void DeepAnalyzeAllUnitsForReportingSeenAndOwned(SaveData* save);
};
