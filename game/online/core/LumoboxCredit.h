#pragma once

#include <cstdint>
#include <vector>

#include "Algorithms.h"

// Turns bought boxes into creatures, and keeps this device's seeds for the free ones.
class LumoboxCredit {
  public:
    // All boxes of one purchase or none. Their openings are queued while the save accepts some.
    static bool CreditLumoboxPurchase(SaveData* recipientData, const std::vector<Algorithms::LumoboxType>& types);

    // At least 1. Derived from the device when it is first asked for, and stored.
    static int32_t GetFreeLumoBoxRNGSeed(Algorithms::LumoboxType type);
    static void ClearFreeLumoBoxRNGSeeds();
    static inline std::string deviceIdentifier;  // told by the program's start; may be empty
};
