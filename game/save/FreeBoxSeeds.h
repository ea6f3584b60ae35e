#pragma once

#include <cstdint>
#include <string>

#include "game/save/Algorithms.h"

// What the free loot boxes of this device hold follows from a seed for each kind, so that nobody gets another creature
// by opening a box again.
class FreeBoxSeeds {
  public:
    // At least 1. Derived from the device when it is first asked for, and stored.
    static int32_t GetFreeLumoBoxRNGSeed(Algorithms::LumoboxType type);
    static void ClearFreeLumoBoxRNGSeeds();
    static inline std::string deviceIdentifier;  // told by the program's start; may be empty
};
