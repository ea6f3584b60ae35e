#pragma once

#include <cstdint>

// What the custom game mode still allows in one battle. Known to the game as `ManagerBattle::CustomBattleState`.
struct CustomBattleState {
    int32_t remainingItemsAllowed = -1;  // -1: no limit
    bool isFleeDisabled = false;
};
