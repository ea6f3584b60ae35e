/*
 * Sets up the parties that tamers send and the levels of wild creatures. PartyOf chooses a lineup
 * by the progress of the game, lets the custom mode draw another if it is switched on, and then
 * gives each unit its level and, where the tamer allows it, new skills. Tamers under map
 * difficulty and wild creatures share RollLevel, and each level set here passes through WithinCap.
 * The save is only read.
 */
#include "game/battle/rules/Opponents.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "game/save/SaveData.h"
#include "game/save/tables/DatabaseDifficulty.h"

namespace {

using Tamer = DatabaseTamers::Entry;

constexpr int32_t StrongestOfParty = 3;
constexpr int32_t DamagingSkills = 2;

// One of a tamer's parties. Its seed tells it from the others when the custom mode draws new creatures.
struct Lineup {
    DatabaseTamers::PartyPtr party;
    int32_t seed = 0;
};

bool HasUnits(const DatabaseTamers::PartyPtr& party) {
    return party != nullptr && !party->units.empty();
}

// A common tamer falls back step by step: late in the game without a late party it sends the
// regular one, and without that the main one. Others always send the main party. It may be empty
// or null in the end, so callers ask HasUnits.
Lineup ChooseLineup(const Tamer& tamer, const SaveData& save) {
    if (!tamer.IsCommonTamer()) return {tamer.partyMAIN, 5};
    if (save.IsEarlyGame() && HasUnits(tamer.partyEARLY)) return {tamer.partyEARLY, 1};
    if (save.IsLateGame() && HasUnits(tamer.partyLATE)) return {tamer.partyLATE, 2};
    if (HasUnits(tamer.partyREGULAR)) return {tamer.partyREGULAR, 3};
    return {tamer.partyMAIN, 4};
}

// The cap has the last word: with a cap of 40, level 0 becomes 1 and 55 becomes 40.
int32_t WithinCap(int32_t level, const SaveData& save) {
    return std::min(std::max(level, 1), save.GetLevelCap());
}

// Those who are far behind the player's best catch up a little.
int32_t RollLevel(int32_t extraWeight, const SaveData& save) {
    const int32_t weight = DatabaseDifficulty::GetActiveWeight(save) + extraWeight;
    const int32_t level = DatabaseDifficulty::GetRandomLevelWithWeight(weight, save);
    const int32_t ofParty = save.GetAverageOfSpecificTopLevelsInParty(StrongestOfParty);
    return level + DatabaseDifficulty::GetBonusForOpponent(level, ofParty, save);
}

int32_t WholeWeightOf(const Tamer& tamer) {
    // Drops the fraction, so 2.9 counts as 2, both for the roll and for the adjustment in
    // SetLevel.
    return static_cast<int32_t>(tamer.extraWeight);
}

// The cap follows the adjustment, so that can't lift a unit above it. The stats are worked out
// last because they depend on the level.
void SetLevel(Unit& unit, int32_t level, const Tamer& tamer, const SaveData& save) {
    const auto weight = static_cast<float>(WholeWeightOf(tamer));
    unit.level = WithinCap(DatabaseDifficulty::AdjustLevelBasedOnAbyssalContent(level, save, weight), save);
    unit.RecalculateInternalStats();
}

void DrawSkills(Unit& unit, int32_t index, const Tamer& tamer, const SaveData& save) {
    const bool areBossesRandom =
        save.custom.IsRandomizingTamerPartiesInAnyWay() && save.custom.ShouldRandomizeStoryBosses();
    const bool isBoss = std::ranges::count(tamer.unitIndexesConsideredAsStoryBosses, index) > 0;
    // New skills need either the tamer's flag or a story boss in a game where bosses are random
    // too.
    if (!tamer.recalculateSkillsWhenMapDifficultyIsUsed && !(isBoss && areBossesRandom)) return;
    const DatabaseMonsters::Entry* species = unit.GetData();
    if (species == nullptr) return;
    // A listed species keeps the skills it came with, unless it has none or bosses are random.
    if (std::ranges::count(tamer.doNotSkillPopulateList, species) > 0 && !areBossesRandom && !unit.skills.empty()) {
        return Log::Info("Did not recalculate skills for {} / {} - so it has now {} skills.", species->name, tamer.id,
                         unit.skills.size());
    }
    // Drawn for the present level, so SetLevel must have run before.
    unit.skills = species->GetRandomSkills(unit.level, Unit::MostSkills, &save.custom);
    unit.SetupRandomSkills(DamagingSkills, &save);
}

}  // namespace

bool Opponents::HasParty(const Tamer& tamer, const SaveData& save) {
    return HasUnits(ChooseLineup(tamer, save).party);
}

std::shared_ptr<Party> Opponents::PartyOf(const Tamer& tamer, const SaveData& save) {
    Lineup lineup = ChooseLineup(tamer, save);
    if (save.custom.IsRandomizingTamerPartiesInAnyWay() || save.custom.ShouldRandomizeStoryBosses()) {
        lineup.party = DatabaseTamers::GenerateRandomizedParty(lineup.party, &save, &tamer, lineup.seed);
    }
    // Asked after the custom mode had its turn, so an empty result of either way ends here.
    if (!HasUnits(lineup.party)) return nullptr;

    auto party = std::make_shared<Party>(*lineup.party);
    const int32_t extraLevels = save.custom.GetExtraDifficultyWeight();
    int32_t index = 0;
    for (const UnitPtr& unit : party->units) {
        unit->ResetNickname();
        if (tamer.useMapDifficulty) {
            // Tamers roll one heavier than wild creatures: an extra weight of 2 rolls with 3, a
            // wild one with 0.
            SetLevel(*unit, RollLevel(WholeWeightOf(tamer) + 1, save), tamer, save);
            // The index moves on with every unit, as useMapDifficulty is the same for the whole
            // party. It has to match the place in the party, for bosses are listed by it.
            DrawSkills(*unit, index++, tamer, save);
        } else if (extraLevels > 0) {
            // Here the levels of the table count: 20 with 5 extra becomes 25 before the
            // adjustment. Without extra levels the unit keeps its own.
            SetLevel(*unit, WithinCap(unit->level + extraLevels, save), tamer, save);
        }
    }
    // Last, because new levels may have changed what full strength is.
    party->RestoreAllUnits(true);
    return party;
}

int32_t Opponents::RollWildLevel(const DatabaseMonsters::Entry& species, const SaveData& save) {
    const int32_t level = DatabaseDifficulty::AdjustLevelBasedOnTier(species, RollLevel(0, save), save);
    return WithinCap(DatabaseDifficulty::AdjustLevelBasedOnAbyssalContent(level, save, 0), save);
}
