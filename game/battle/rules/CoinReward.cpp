/*
 * Computes the coins for a won battle but doesn't pay them out. Compute starts with a rolled
 * amount and passes it through a chain of extras, where each step works on what the earlier ones
 * have left. The order therefore decides the result, and moving a step changes what it is a share
 * of.
 */
#include "game/battle/rules/CoinReward.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/core/Random.h"
#include "game/battle/rules/BagBonus.h"
#include "game/save/Amounts.h"
#include "game/save/creature/CoreUsage.h"
#include "game/save/SaveData.h"

namespace {

// Upper ends are not included here.
int32_t Between(int32_t from, int32_t to) {
    // Between(10, 20) gives 10 to 19.
    return Random::Rules().Int(from, to);
}

int32_t ShareOf(int32_t coins, float part) {
    return Numbers::Truncate(part * static_cast<float>(coins));
}

int32_t PlainReward(const BattleState& battle) {
    if (battle.profile.tamerData == nullptr || battle.profile.wildBattle) return Between(10, 20);
    const auto count = static_cast<int32_t>(battle.profile.enemyParty->units.size());
    const int32_t base = Between(35, 85);  // a statement of its own fixes the order of the two rolls
    // The second roll is made once and multiplied, not rolled for each enemy. Three enemies bring
    // between 35 + 25 * 3 = 110 and 84 + 39 * 3 = 201.
    return base + Between(25, 40) * count;
}

int32_t CustomPercent(const BattleState& battle, const Custom& custom) {
    int32_t percent = 100;
    if (battle.profile.wildBattle) {
        percent += custom.GetExtraWildIncomeMultiplier();
    } else if (battle.profile.tamerData) {
        percent += custom.GetExtraTamerIncomeMultiplier();
    }
    // The lower end keeps the game mode from taking coins away, and the upper end stops at four
    // times the amount.
    return std::clamp(percent, 100, 400);
}

int32_t Doubled(int32_t coins) {
    const float part = BagBonus::Of("special-double-coins");
    // Written this way round so that a value that is not a number also leaves the coins alone. The
    // part is added on top: 1 doubles the coins, 0.5 adds half.
    if (!(part > 0)) return coins;
    Log::Info("PREMIUM COINS MULTIPLIER BEFORE: {} with effect: {}", coins, part);
    coins = Amounts::Add(coins, ShareOf(coins, part));
    Log::Info("PREMIUM COINS MULTIPLIER AFTER: {}", coins);
    return coins;
}

}  // namespace

int32_t CoinReward::Compute(const BattleState& battle) {
    constexpr int32_t Poor = 1200;
    int32_t coins = PlainReward(battle);
    // Comes before the extras for a poor player and the early game, so these are not multiplied by
    // it.
    if (battle.profile.tamerData) coins = ShareOf(coins, battle.profile.tamerData->GetCoinsMultiplier());
    const SaveData& game = *battle.game;
    if (game.wallet.GetCoins() < Poor) coins = Amounts::Add(coins, Between(30, 60));
    if (game.IsEarlyGame()) coins = Amounts::Add(coins, Between(20, 40));
    coins = Amounts::Add(coins, ShareOf(coins, BagBonus::Of("special-greed-wallet", game.inventory)));
    // Each unit's extra is worked out from this fixed amount, so the cores of one unit don't raise
    // what the next one brings.
    const int32_t base = coins;
    for (const UnitPtr& unit : battle.profile.playerParty->units) {
        coins = Amounts::Add(coins, CoreUsage::ComputeExtraCoinsReceived(*unit, base));
    }
    if (game.custom.IsActive()) {
        coins = ShareOf(coins, static_cast<float>(CustomPercent(battle, game.custom)) / 100.0f);
    }
    // Stands last and so covers everything before it, the percentage of the game mode included.
    return game.IsUsingMultiplierCoins() ? Doubled(coins) : coins;
}
