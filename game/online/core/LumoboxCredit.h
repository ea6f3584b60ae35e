#pragma once

#include <cstdint>
#include <vector>

#include "game/save/Algorithms.h"

// Turns bought boxes into creatures.
class LumoboxCredit {
  public:
    // All boxes of one purchase or none. Their openings are queued while the save accepts some.
    static bool CreditLumoboxPurchase(SaveData* recipientData, const std::vector<Algorithms::LumoboxType>& types);
};
