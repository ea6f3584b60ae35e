#pragma once

#include <cstdint>

// What the custom game mode still allows in one battle.
struct CustomBattleState {
    int32_t remainingItemsAllowed = -1;  // -1: no limit
    bool isFleeDisabled = false;
};
