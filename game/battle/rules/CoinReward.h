#pragma once

#include <cstdint>

#include "game/battle/rules/BattleState.h"

// The coins of a victory.
class CoinReward {
  public:
    static int32_t Compute(const BattleState& battle);
};
