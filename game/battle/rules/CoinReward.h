#pragma once

#include <cstdint>

#include "BattleState.h"

// The coins of a victory.
class CoinReward {
  public:
    static int32_t Compute(const BattleState& battle);
};
