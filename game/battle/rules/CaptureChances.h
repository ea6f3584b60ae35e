#pragma once

#include <cstdint>

#include "game/battle/rules/BattleState.h"

// How likely a wild creature is to be caught, by what speaks for it, in percentage points.
struct CaptureChances {
    int32_t fromFood = 0;
    int32_t fromTrap = 0;
    int32_t fromWeary = 0;
    int32_t fromEffect = 0;
    int32_t fromOther = 0;  // whistles and charms
    int32_t limitFromFood = 0;
    int32_t limitFromTrap = 0;
    int32_t limitFromWeary = 0;
    int32_t limitFromEffect = 0;
    int32_t limitFromOther = 0;

    int32_t Sum() const;  // 0 to 100

    // For the creature on the field with all the food it got. `trap` and `extraFood`, which the player looks at in the
    // menu, may each be none.
    static CaptureChances Compute(const BattleState& battle, const DatabaseItems::Entry* trap,
                                  const DatabaseItems::Entry* extraFood);
};
