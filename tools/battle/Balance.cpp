#include "tools/battle/Balance.h"

#include "game/battle/rules/Dice.h"
#include "tools/battle/Duel.h"
#include "tools/battle/PartyText.h"

namespace {

using Species = DatabaseMonsters::Entry;

constexpr int32_t HighestCommonRarity = 5;
constexpr int32_t OpponentsAnElement = 20;  // times the battles of a pair

std::shared_ptr<Party> Alone(const Species& firstStage, int32_t level) {
    const Species* stage = &firstStage;
    while (stage->evolution.target != nullptr && stage->evolution.level > 0 && stage->evolution.level <= level) {
        stage = stage->evolution.target;
    }
    auto party = std::make_shared<Party>();
    party->units.push_back(PartyText::Make(stage->name, level));
    return party;
}

// Each side is drawn from its families anew for every battle.
double Rate(const DatabaseMonsters::List& first, const DatabaseMonsters::List& second, int32_t level, int32_t battles) {
    const auto setup = [&] {
        return InitializationProfile{.playerParty = Alone(*Dice::Pick(first), level),
                                     .enemyParty = Alone(*Dice::Pick(second), level)};
    };
    Duel duel(setup, Duel::Sides::TakeTurns);
    duel.Fight(battles);
    return duel.FirstSidesShare();
}

}  // namespace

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
    DatabaseMonsters::List all;
    std::map<std::string, DatabaseMonsters::List> byElement;
    for (const Species* species : DatabaseMonsters::data) {
        if (species->GetBaseMonster() != species || species->rarityIndex > HighestCommonRarity) continue;
        all.push_back(species);
        byElement[species->element].push_back(species);
    }
    std::map<std::string, double> shares;
    for (const auto& [element, own] : byElement) shares[element] = Rate(own, all, level, battles_ * OpponentsAnElement);
    return shares;
}

double Balance::RateBreathlessness(int32_t partySize, int32_t level) const {
    const auto setup = [=] {
        return InitializationProfile{.playerParty = PartyText::MakeRandom(partySize, level),
                                     .enemyParty = PartyText::MakeRandom(partySize, level)};
    };
    Duel duel(setup, Duel::Sides::CarefulPlayer);
    duel.Fight(battles_);
    return static_cast<double>(duel.CountBreathless()) / battles_;
}
