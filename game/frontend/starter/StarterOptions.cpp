/*
 * Builds the list of starters in two passes: the usual ids are looked up first, then, if the rules
 * ask for it, each place is redrawn among species of the same element. The generator is seeded
 * once per list, so the order of the places and of the database is part of the result.
 */
#include "game/frontend/starter/StarterOptions.h"

#include <algorithm>

#include "engine/core/Random.h"
#include "game/save/Custom.h"

namespace {

using Species = DatabaseMonsters::Entry;

constexpr int32_t UsualStarters[] = {325, 328, 331, 334, 337, 340, 343, 346, 349};
constexpr int32_t LegendaryRarity = 6;

// Tier one is asked first and wins if both rules are set; with neither, any species will do.
bool IsWanted(const Species& species, const Custom& rules) {
    if (rules.ShouldRandomizeStarterOptionsToTierOneOnly()) return species.GetTierNumber() == 1;
    if (rules.ShouldRandomizeStarterOptionsAnyTierExcludingLegendaries()) {
        return species.GetRarityIndex() < LegendaryRarity;
    }
    return true;
}

}  // namespace

StarterOptions::StarterOptions(const Custom& rules) : isRandomized(rules.IsRandomizingStartersInAnyWay()) {
    for (const int32_t id : UsualStarters) {
        // An unknown id is skipped, so the list can be shorter than nine; UIStarterSelection
        // checks for that.
        if (const Species* species = DatabaseMonsters::GetEntry(id)) starters.push_back(species);
    }
    if (isRandomized) Randomize(rules);
}

// An element that has nobody left to offer keeps its usual starter.
void StarterOptions::Randomize(const Custom& rules) {
    Random random(rules.GetSeed());
    DatabaseMonsters::List drawn;
    for (const Species*& starter : starters) {
        DatabaseMonsters::List candidates;
        for (const Species* species : DatabaseMonsters::GetAllEntries()) {
            const bool isFree = species->GetElement() == starter->GetElement() && !std::ranges::count(drawn, species);
            if (isFree && IsWanted(*species, rules)) candidates.push_back(species);
        }
        if (candidates.empty()) continue;
        starter = candidates[static_cast<size_t>(random.Int(0, static_cast<int32_t>(candidates.size())))];
        drawn.push_back(starter);
    }
}
