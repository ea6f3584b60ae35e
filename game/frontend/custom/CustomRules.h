#pragma once

#include <vector>

#include "game/ui/lists/CustomSettingSlot.h"

// All rules that a player can pick for a game of the custom mode, in the order in which they are offered.
class CustomRules {
  public:
    using Slots = std::vector<CustomSettingSlot>;

    // Before a game begins in its slot: with what it may bring along from other games, and with the lock.
    static Slots AtSetup(int32_t ownSlot);
    // While it is played: with a report of what it has brought along.
    static Slots InGame(const Custom& rules);
};
