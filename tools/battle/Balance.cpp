/*
 * Measures how fair species, elements and skills are by letting creatures fight and counting wins.
 * Families and elements are rated by the share of battles that they win in plain duels. Skills go
 * through RateStyle instead, which plays the same meetings twice, once in a style built around the
 * skill and once in the careful one, and returns the difference in wins per battle. The helpers at
 * the top choose the species and build the parties of one for these meetings.
 */
#include "tools/battle/Balance.h"

#include <algorithm>
#include <iterator>

#include "engine/core/Random.h"
#include "game/battle/rules/Dice.h"
#include "tools/battle/Duel.h"
#include "tools/battle/PartyText.h"
#include "tools/battle/Upkeep.h"

namespace {

using Species = DatabaseMonsters::Entry;

constexpr int32_t HighestCommonRarity = 5;
constexpr int32_t OpponentsAnElement = 20;  // times the battles of a pair
// The position in this list is the slot that the core goes into, so the repeated name fills two
// slots.
constexpr const char* CoresOfBosses[] = {"core-vitality-boss-100", "core-stamina-boss-100", "core-immunity-max",
                                         "core-immunity-max"};
constexpr int32_t LevelsBehindOfEnduring = 3;

// Climbs from the first stage as far as the level allows: a family that evolves at 16 and 32
// fights in its second stage at level 20. An evolution without a level above 0 ends the climb.
std::shared_ptr<Party> Alone(const Species& firstStage, int32_t level) {
    const Species* stage = &firstStage;
    while (stage->evolution.target != nullptr && stage->evolution.level > 0 && stage->evolution.level <= level) {
        stage = stage->evolution.target;
    }
    auto party = std::make_shared<Party>();
    party->units.push_back(PartyText::Make(stage->name, level));
    return party;
}

// By their first stages.
DatabaseMonsters::List CommonFamilies() {
    DatabaseMonsters::List all;
    std::ranges::copy_if(DatabaseMonsters::data, std::back_inserter(all), [](const Species* species) {
        return species->GetBaseMonster() == species && species->rarityIndex <= HighestCommonRarity;
    });
    return all;
}

DatabaseMonsters::List OfElement(const DatabaseMonsters::List& all, std::string_view element) {
    DatabaseMonsters::List some;
    std::ranges::copy_if(all, std::back_inserter(some),
                         [element](const Species* species) { return species->element == element; });
    return some;
}

// With the staying power of a boss. It is less strong in return, so that both sides have a chance.
std::shared_ptr<Party> Enduring(const Species& firstStage, int32_t level) {
    std::shared_ptr<Party> party = Alone(firstStage, level);
    Unit& unit = *party->units.front();
    for (int32_t slot = 0; const char* core : CoresOfBosses) unit.EquipCore(DatabaseItems::GetEntry(core), slot++);
    unit.Restore(true);
    return party;
}

// Each side is drawn from its families anew for every battle.
double Rate(const DatabaseMonsters::List& first, const DatabaseMonsters::List& second, int32_t level, int32_t battles) {
    const auto setup = [&] {
        return InitializationProfile{.playerParty = Alone(*Dice::Pick(first), level),
                                     .enemyParty = Alone(*Dice::Pick(second), level)};
    };
    Duel duel(setup);
    duel.Fight(battles);
    return duel.FirstSidesShare();
}

}  // namespace

// Each pair fights once, and its result is credited to both. With four families there are three
// others, so a share of 0.6 adds 0.2 to one and about 0.13 to the other. A single family meets
// nobody and keeps 0.
std::vector<double> Balance::RateFamilies(const DatabaseMonsters::List& firstStages, int32_t level) const {
    std::vector<double> shares(firstStages.size());
    const auto others = static_cast<double>(firstStages.size() - 1);
    for (size_t one = 0; one < firstStages.size(); ++one) {
        for (size_t other = 0; other < one; ++other) {
            const double share = Rate({firstStages[one]}, {firstStages[other]}, level, battles_);
            shares[one] += share / others;
            shares[other] += (1 - share) / others;
        }
    }
    return shares;
}

std::map<std::string, double> Balance::RateElements(int32_t level) const {
    const DatabaseMonsters::List all = CommonFamilies();
    std::map<std::string, DatabaseMonsters::List> byElement;
    for (const Species* species : all) byElement[species->element].push_back(species);
    std::map<std::string, double> shares;
    // The opponents come from all common families, those of the same element included.
    for (const auto& [element, own] : byElement) shares[element] = Rate(own, all, level, battles_ * OpponentsAnElement);
    return shares;
}

std::vector<std::pair<double, const Species*>> Balance::RateEveryFamily(int32_t level) const {
    const DatabaseMonsters::List all = CommonFamilies();
    std::vector<std::pair<double, const Species*>> shares;
    for (const Species* species : all) shares.emplace_back(Rate({species}, all, level, battles_), species);
    // Pairs compare by their share first, so the weakest family comes first.
    std::ranges::sort(shares);
    return shares;
}

double Balance::RateOpening(const DatabaseSkills::Entry& skill, int32_t level) const {
    const PlayStyle opening{.name = "opening", .decide = [&skill](const Battle& battle) {
                                // The skill is chosen for as long as the side's last skill is
                                // still 0; after that the careful style decides.
                                const bool isFirst = battle.GetState().Of(BattleSide::Player).lastSkill == 0;
                                return isFirst ? BattleAction::Skill(skill.id) : PlayStyle::Careful.decide(battle);
                            }};
    const DatabaseMonsters::List all = CommonFamilies();
    const auto rate = [&](const DatabaseMonsters::List& users, const DatabaseMonsters::List& foes) {
        return RateStyle(opening, [&] {
            return InitializationProfile{.playerParty = Alone(*Dice::Pick(users), level),
                                         .enemyParty = Alone(*Dice::Pick(foes), level)};
        });
    };
    // The best of the four gains counts, so a skill that only helps against its own element isn't
    // marked down for the rest: 0.02, 0.01, 0.1 and -0.03 give 0.1.
    return std::max({rate(all, all), rate(OfElement(all, skill.element), all), rate(all, OfElement(all, skill.element)),
                     rate(all, OfElement(all, "normal"))});
}

double Balance::RateHabit(const DatabaseSkills::Entry& skill, int32_t level) const {
    const DatabaseMonsters::List all = CommonFamilies();
    const auto meet = [&] {
        // At level 30 the enduring foe is at 27.
        return InitializationProfile{.playerParty = Alone(*Dice::Pick(all), level),
                                     .enemyParty = Enduring(*Dice::Pick(all), level - LevelsBehindOfEnduring)};
    };
    const auto rate = [&](Upkeep::Thrift thrift) {
        const Upkeep upkeep({&skill}, thrift);
        // The style holds only a reference to `upkeep`, which therefore has to outlive the whole
        // RateStyle call.
        return RateStyle({.name = "habit", .decide = [&upkeep](const Battle& battle) { return upkeep.Decide(battle); }},
                         meet);
    };
    return std::max(rate(Upkeep::Thrift::AttackFirst), rate(Upkeep::Thrift::UpkeepFirst));
}

// Both times the same creatures meet, so that far fewer battles tell the difference.
double Balance::RateStyle(const PlayStyle& style, const Duel::Setup& meet) const {
    int32_t gain = 0;
    for (int32_t battle = 0; battle < battles_; ++battle) {
        const auto setup = [&] {
            // Seeding belongs inside the setup, right before the parties are drawn. Both duels
            // call it for themselves and so start from the same random state; seeding once before
            // the two would let the second draw other creatures.
            Random::SeedAll(static_cast<uint64_t>(battle));
            return meet();
        };
        Duel with(setup, style);
        Duel without(setup, PlayStyle::Careful);
        with.Fight(1);
        without.Fight(1);
        // A battle adds 1, 0 or -1, and a draw counts as no win. With 120 wins against 100 in 200
        // battles the result is 0.1. At least one battle is needed, or the division below is 0 by
        // 0.
        gain += with.GetWins()[0] - without.GetWins()[0];
    }
    return static_cast<double>(gain) / battles_;
}

double Balance::RateBreathlessness(int32_t partySize, int32_t level) const {
    const auto setup = [=] {
        return InitializationProfile{.playerParty = PartyText::MakeRandom(partySize, level),
                                     .enemyParty = PartyText::MakeRandom(partySize, level)};
    };
    Duel duel(setup, PlayStyle::Careful);
    duel.Fight(battles_);
    // A battle counts once here, however many turns or creatures ran short in it.
    return static_cast<double>(duel.CountBreathless()) / battles_;
}
