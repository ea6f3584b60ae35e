/*
 * Works out what each slot of the party learns from a battle, and pays out experience and coins.
 * ConsiderEncounter notes which slot met which opponent and computes all shares anew from that
 * list. ApplyExperience first lets ApplySynergyCores add its part and then hands the amounts to
 * the units. Flags let each payout happen only once, so all encounters have to be in before it.
 */
#include "game/battle/rules/BattleRewards.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "game/battle/rules/BagBonus.h"
#include "game/battle/rules/SpecialMaps.h"
#include "game/save/Amounts.h"
#include "game/save/creature/CoreUsage.h"
#include "game/save/SaveData.h"

namespace {

// What raises the experience of every opponent alike.
struct Boosts {
    float tamer = 1;
    float phase = 1;    // the first hours are quicker
    float booster = 0;  // these three are parts on top
    float custom = 0;
    float doubled = 0;
};

Boosts BoostsOf(const SaveData& game, const DatabaseTamers::Entry* tamer) {
    Boosts boosts;
    if (tamer) boosts.tamer = tamer->GetExperienceMultiplier();
    if (game.IsEarlyGame()) boosts.phase = game.IsBarelyStartingOutGame() ? 1.2f : 1.1f;
    boosts.booster = BagBonus::Of("special-exp-booster", game.inventory);
    boosts.custom = std::max(static_cast<float>(game.custom.GetEXPGainMultiplier()) / 100.0f, 0.0f);
    // The value of a single item, however many lie in the bag.
    if (game.IsUsingMultiplierEXP()) boosts.doubled = BagBonus::Of("special-double-exp");
    return boosts;
}

float WorthOf(const Unit& enemy, const Boosts& boosts) {
    // The parts on top compound: level 20 without multipliers is worth 104; a booster of 0.5 makes
    // it 156, and a custom part of 0.2 then 187.2.
    float worth = static_cast<float>(enemy.level) * 5.2f * boosts.tamer * boosts.phase;
    worth += worth * boosts.booster;
    worth += worth * boosts.custom;
    if (boosts.doubled > 0) {
        Log::Info("BEFORE: {} and will boost by {}", worth, boosts.doubled);
        worth += worth * boosts.doubled;
        Log::Info("AFTER: {}", worth);
    }
    return worth;
}

// The small learn more from the strong than the strong from the small.
int32_t ForLevels(int32_t share, int32_t level, int32_t enemyLevel) {
    const auto whole = static_cast<float>(share);
    if (level < enemyLevel) {
        // Each level below the opponent adds 7%, up to 70%: 5 levels turn a share of 100 into 135.
        const auto steps = static_cast<float>(std::min(enemyLevel - level, 10));
        return Amounts::Add(share, Numbers::Truncate(steps * whole * 0.07f));
    }
    if (level > enemyLevel) {
        // Each level above takes 6%. The cap at 14 leaves about 16%; without it, the result would
        // turn negative from 17 levels on.
        const auto steps = static_cast<float>(std::min(level - enemyLevel, 14));
        return Numbers::Truncate((1.0f - 0.06f * steps) * whole);
    }
    return share;
}

int32_t AmountFor(Unit& unit, int32_t share, int32_t enemyLevel, bool isDoubled) {
    int32_t amount = ForLevels(share, unit.level, enemyLevel);
    amount = std::max(CoreUsage::ComputeExperienceReceived(unit, amount), 1);
    const auto harmony = static_cast<float>(unit.GetHarmony());
    // Measured by the plain share, before levels and cores change it, so harmony helps high and
    // low levels alike.
    amount = Amounts::Add(amount, Numbers::Truncate(harmony * 0.0035f * static_cast<float>(share)));
    return isDoubled ? Amounts::Add(amount, amount) : amount;
}

}  // namespace

int32_t BattleRewards::SlotCount() const {
    // The cap keeps slots within the arrays, which hold MostUnits places; without a party there
    // are none.
    return party ? std::min(static_cast<int32_t>(party->units.size()), Party::MostUnits) : 0;
}

void BattleRewards::Record(int32_t slot, const UnitPtr& enemy) {
    if (slot < 0 || slot >= Party::MostUnits) return;
    // Opponents are told apart by pointer, so two alike count as two encounters.
    auto meeting = std::ranges::find(encounters, enemy, &std::pair<UnitPtr, std::vector<int32_t>>::first);
    if (meeting == encounters.end()) meeting = encounters.emplace(encounters.end(), enemy, std::vector<int32_t>());
    std::vector<int32_t>& slots = meeting->second;
    if (std::ranges::find(slots, slot) == slots.end()) slots.push_back(slot);
}

void BattleRewards::ConsiderEncounter(int32_t slot, const UnitPtr& enemy, const DatabaseTamers::Entry* tamer) {
    Record(slot, enemy);
    // Starts from zero each time: a slot that has fallen since gets nothing, and its part goes to
    // those still standing.
    experience = {};
    const bool isDoubled = SpecialMaps::IsInTheAbyss(*game);
    const Boosts boosts = BoostsOf(*game, tamer);
    std::array<bool, Party::MostUnits> isStanding{};
    for (int32_t each = 0; each < SlotCount(); ++each) isStanding[each] = party->units[each]->GetHP() > 0;
    for (const auto& [opponent, slots] : encounters) {
        const auto learners = std::ranges::count_if(slots, [&](int32_t each) { return isStanding[each]; });
        // Also keeps the division below from dividing by zero.
        if (learners == 0) continue;
        const float worth = WorthOf(*opponent, boosts);
        // The worth is split evenly: 104 among three gives 34 each, and never less than 1.
        const int32_t share = std::max(Numbers::Truncate(worth / static_cast<float>(learners)), 1);
        for (const int32_t each : slots) {
            if (!isStanding[each]) continue;
            experience[each] =
                Amounts::Add(experience[each], AmountFor(*party->units[each], share, opponent->level, isDoubled));
        }
    }
}

void BattleRewards::ApplySynergyCores() {
    if (appliedSynergyCores) return;
    appliedSynergyCores = true;
    int32_t gathered = 0;
    for (const int32_t each : experience) gathered = Amounts::Add(gathered, std::max(each, 0));
    // No bonus feeds another one.
    const auto before = experience;
    for (int32_t slot = 0; slot < SlotCount(); ++slot) {
        const int32_t synergy = CoreUsage::GetSynergyValue(*party->units[slot]);
        // A slot gains from what the others earned, not from its own: with 100, 50 and 0 earned, a
        // synergy of 20 gives the third slot 30.
        const int32_t ofOthers = gathered - std::max(before[slot], 0);
        if (synergy <= 0 || ofOthers <= 0) continue;
        const float bonus = static_cast<float>(synergy) / 100.0f * static_cast<float>(ofOthers);
        experience[slot] = Amounts::Add(experience[slot], Numbers::Truncate(bonus));
    }
}

void BattleRewards::ApplyExperience() {
    if (AppliedExperience) return;
    AppliedExperience = true;
    // Has to come before the loop, which reads the final amounts; if it has already run, it
    // changes nothing.
    ApplySynergyCores();
    for (int32_t slot = 0; slot < SlotCount(); ++slot) {
        experienceApplicationResults[slot] = party->units[slot]->ApplyEXP(experience[slot], game.get());
    }
}

void BattleRewards::ApplyCoins() {
    if (AppliedCoins) return;
    AppliedCoins = true;
    game->wallet.ReceiveCoins(coins, true);
}
