#pragma once

#include <string>

#include "game/data/DatabaseItems.h"

// Phones sell a trap that never runs out. Whoever owns it has no number of golden traps but an endless one.
struct ItemAmount {
    static constexpr std::string_view Endless = "∞";
    static bool IsEndless(const DatabaseItems::Entry& item);
};
