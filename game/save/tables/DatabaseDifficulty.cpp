/*
 * Turns the progress of a save into a weight, and weights into levels for opponents. Initialize
 * fills two tables, events for the whole game and regions by map; GetActiveWeight adds up their
 * active entries, the party's strength and the custom game's extra. GetRandomLevelWithWeight rolls
 * a level from such a weight, while the remaining methods adjust a level or give a bonus to it.
 */
#include "game/save/tables/DatabaseDifficulty.h"

#include <algorithm>

#include "engine/core/Numbers.h"
#include "engine/core/Random.h"
#include "game/core/Maps.h"
#include "game/core/TableFile.h"
#include "game/core/Utilities.h"
#include "game/save/SaveData.h"

namespace {

using Region = std::shared_ptr<const std::vector<DatabaseDifficulty::RegionEntry>>;

constexpr int32_t ExperiencedParty = 8;
constexpr int32_t HighestFirstLevel = 4;
constexpr int32_t WeightBelowZero = 5;  // in the custom game mode
constexpr int32_t LowestAbyssalLevel = 70;
constexpr int32_t AbyssalLead = 3;

std::vector<DatabaseDifficulty::EventEntry> events;
Table<int32_t, Region> regions;

std::vector<DatabaseDifficulty::EventEntry> ReadEntries(const Json& json) {
    std::vector<DatabaseDifficulty::EventEntry> entries;
    for (const Json& value : json) entries.emplace_back(value);
    return entries;
}

// The floor of 1 comes last, so it holds even against a lower cap.
int32_t WithinCap(int32_t level, const SaveData& save) {
    return std::max(std::min(level, save.GetLevelCap()), 1);
}

}  // namespace

const std::vector<DatabaseDifficulty::EventEntry>& DatabaseDifficulty::eventEntries = events;
const Table<int32_t, Region>& DatabaseDifficulty::regionEntries = regions;

void DatabaseDifficulty::Initialize() {
    const Json json = TableFile::ReadObject("difficulty");
    events = ReadEntries(json["events"]);
    regions = {};
    for (const Json& value : json["regions"]) {
        const auto region = std::make_shared<const std::vector<RegionEntry>>(ReadEntries(value["entries"]));
        for (const int32_t map : Utilities::JsonArrayToIntArray(value["maps"])) regions.Add(map, region);
    }
}

std::vector<const DatabaseDifficulty::EventEntry*> DatabaseDifficulty::GetActiveEventEntries(const SaveData& save) {
    std::vector<const EventEntry*> active;
    for (const EventEntry& entry : events) {
        // The pointers lead into events, so they hold until Initialize replaces it.
        if (entry.IsActive(save)) active.push_back(&entry);
    }
    return active;
}

float DatabaseDifficulty::GetMapWeight(int32_t mapID, const SaveData& save) {
    const Region* region = regions.Find(mapID);
    float weight = 0;
    if (region == nullptr) return weight;
    for (const RegionEntry& entry : **region) {
        if (entry.IsActive(save)) weight += entry.weight;
    }
    return std::max(weight, 0.0f);
}

int32_t DatabaseDifficulty::GetActiveWeight(const SaveData& save) {
    // Zero counts as forced too; a negative number means that the weight is worked out below.
    if (save._forcedDifficultyWeight >= 0) return save._forcedDifficultyWeight;
    float weight = 0;
    for (const EventEntry* entry : GetActiveEventEntries(save)) weight += entry->weight;
    if (save.GetHighestLevelInParty() >= ExperiencedParty) weight += 1;
    weight += GetMapWeight(save.mapID, save);
    if (save.custom.IsActive()) {
        weight += static_cast<float>(save.custom.GetExtraDifficultyWeight());
        // Just a sum below zero is replaced: 2 with an extra of -4 becomes 5, while 2 with -2
        // stays 0.
        if (weight < 0) weight = WeightBelowZero;
    }
    return Numbers::Truncate(weight);
}

int32_t DatabaseDifficulty::GetRandomLevelWithWeight(int32_t weight, const SaveData& save) {
    const int32_t lowest = weight + baseMinimumLevel;
    const int32_t level = WithinCap(Random::Rules().Int(lowest, lowest + baseAmplitude), save);
    const bool isGentle = save.IsBarelyStartingOutGame() && save.custom.GetExtraDifficultyWeight() <= 0;
    // The first levels stop at 4 unless the custom game adds difficulty, so weight 3, whose rolls
    // start at 6, gives 4 at most.
    return isGentle ? std::min(level, HighestFirstLevel) : level;
}

int32_t DatabaseDifficulty::GetBonusForOpponent(int32_t opponentLevel, int32_t playerLevel, const SaveData& save,
                                                Bonus kind) {
    if (opponentLevel >= playerLevel || save.IsBarelyStartingOutGame()) return 0;
    // Two levels of lead are free: against a player of 12 an opponent of 10 has gap 0 and gets
    // nothing, whatever the kind.
    const int32_t gap = playerLevel - opponentLevel - 2;
    if (gap < 1) return 0;
    // Rolled in any case, so that what is rolled next doesn't depend on who asks.
    const int32_t rolled = Random::Rules().Int(0, baseAmplitude);
    // Opponent 10 and player 15 give gap 3, worth 0.9; a roll of 1 makes 1.9, which is cut to 1.
    float bonus = static_cast<float>(gap) * 0.3f + static_cast<float>(rolled);
    if (kind == Bonus::Lowest) bonus = 0;
    if (kind == Bonus::Highest) bonus = baseAmplitude;
    return Numbers::Truncate(std::clamp(bonus, 0.0f, static_cast<float>(baseAmplitude)));
}

int32_t DatabaseDifficulty::AdjustLevelBasedOnTier(const DatabaseMonsters::Entry& species, int32_t desiredLevel,
                                                   const SaveData& save) {
    const int32_t tier = species.GetTierNumber();
    int32_t level = desiredLevel;
    // The wider permission is asked first, so tier 1 takes one of the two deductions and never
    // both.
    if (save.AreTier3WildEncountersAllowed()) {
        if (tier == 1) level -= Random::Rules().Int(2, 4);
        if (tier == 2) level -= 1;
    } else if (save.AreTier2WildEncountersAllowed() && tier == 1) {
        level -= 1;
    }
    return WithinCap(level, save);
}

int32_t DatabaseDifficulty::AdjustLevelBasedOnAbyssalContent(int32_t desiredLevel, const SaveData& save,
                                                             float extraWeight) {
    // Outside the abyssal maps, or when the party isn't stronger, the level goes back untouched,
    // without the cap.
    if (save.mapID < Maps::FirstAbyssal || save.mapID > Maps::LastAbyssal) return desiredLevel;
    const int32_t highest = save.GetHighestLevelInParty();
    if (highest <= desiredLevel) return desiredLevel;
    // Desired 80, highest 90 and extra weight 2 give 87 + 2 = 89.
    const int32_t level =
        std::max(desiredLevel, highest - AbyssalLead) + Numbers::Truncate(std::max(extraWeight, 0.0f));
    // The floor is applied after the cap and wins over it: a cap of 65 still gives 70.
    return std::max(std::min(level, save.GetLevelCap()), LowestAbyssalLevel);
}
