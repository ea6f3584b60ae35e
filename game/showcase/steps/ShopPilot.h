#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/Routine.h"
#include "game/data/DatabaseItems.h"

// Does the shopping at a merchant's counter that is open, and leaves it.
struct ShopPilot {
    struct Wish {
        const DatabaseItems::Entry* item = nullptr;
        int32_t stock = 0;  // what the bag should hold afterwards
    };
    // In their order, as far as the coins go.
    static Routine Buy(std::vector<Wish> wishes);
};
