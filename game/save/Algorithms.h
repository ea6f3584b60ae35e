#pragma once

#include <cstdint>
#include <optional>

#include "game/save/format/RecordOrder.h"

class SaveData;

// Formulas that decide which creature the player gets to see: the next one in the grass, and the one in a loot box.
class Algorithms {
  public:
    enum class LumoboxType : int32_t { SILVER = 1, GOLD = 2, COSMIC = 3 };
    struct LumoboxReward {
        const DatabaseMonsters::Entry* monster = nullptr;
        int32_t level = 0;
        bool cosmic = false;
    };

    // Who is met in a block of grass of the current map; none when nothing lives there.
    static const DatabaseMonsters::Entry* ComputeWildEncounter(const SaveData& save, int32_t block, bool allowUnique);
    // Whether a lure can bring it out of the grass of any map, as far as the story has come.
    static bool CanBeLured(const SaveData& save, const DatabaseMonsters::Entry& species);
    // `hint`: the species, if it is known.
    static bool ShouldNextWildEncounterBeCosmic(const SaveData& save, const DatabaseMonsters::Entry* hint);
    // How the last encounter was weighed, for developers.
    static RecordMap<DatabaseMonsters::Entry, int32_t> lastWildEncounterComputationWeights;

    // None only when the tables have nobody to offer. A box that was not bought counts as opened in the recipient's
    // save. `additionalOwned`: species to avoid beside those that the recipient has.
    static std::optional<LumoboxReward> ComputeLumoboxReward(LumoboxType type, SaveData* recipient, bool isPurchasedBox,
                                                             const SpeciesSet* additionalOwned);
    // From the system's own source, at most 65535. An `end` of 0 sets no limit.
    static int32_t GenerateSecureRandomInteger(int32_t end);
};

// A loot box that waits for its opening to be shown.
struct LumoboxOpening {
    Algorithms::LumoboxType boxType = Algorithms::LumoboxType::SILVER;
    Algorithms::LumoboxReward reward;
    bool joinsParty = false;  // else it lives in the storage
};
