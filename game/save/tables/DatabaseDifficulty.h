#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "game/core/Table.h"
#include "game/data/DatabaseMonsters.h"
#include "game/data/SwitchGate.h"

class SaveData;

// How strong wild creatures and the tamers of a map are: a weight that grows with the story, the party and the region,
// and the levels that follow from it.
class DatabaseDifficulty {
  public:
    struct EventEntry : SwitchGate {
        explicit EventEntry(const Json& json) : SwitchGate(json), weight(json["weight"].Float()) {}
        float weight = 0;
    };
    using RegionEntry = EventEntry;

    static constexpr int32_t baseMinimumLevel = 3;
    static constexpr int32_t baseAmplitude = 3;
    static const std::vector<EventEntry>& eventEntries;
    // By map; the maps of a region share one list.
    static const Table<int32_t, std::shared_ptr<const std::vector<RegionEntry>>>& regionEntries;

    static void Initialize();

    static std::vector<const EventEntry*> GetActiveEventEntries(const SaveData& save);
    static float GetMapWeight(int32_t mapID, const SaveData& save);
    static int32_t GetActiveWeight(const SaveData& save);

    static int32_t GetRandomLevelWithWeight(int32_t weight, const SaveData& save);
    // Up to 3 levels more for an opponent who is far behind: a few at random, or as many or as few as can be.
    enum class Bonus { Rolled, Highest, Lowest };
    static int32_t GetBonusForOpponent(int32_t opponentLevel, int32_t playerLevel, const SaveData& save,
                                       Bonus kind = Bonus::Rolled);
    static int32_t AdjustLevelBasedOnTier(const DatabaseMonsters::Entry& species, int32_t desiredLevel,
                                          const SaveData& save);
    static int32_t AdjustLevelBasedOnAbyssalContent(int32_t desiredLevel, const SaveData& save, float extraWeight);
};
