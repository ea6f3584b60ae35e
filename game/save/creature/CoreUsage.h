#pragma once

#include <cstdint>

#include "game/data/DatabaseItems.h"

class Unit;

// What the cores that a creature wears do for it.
class CoreUsage {
  public:
    struct StatChanges {
        int32_t HP = 0;
        int32_t STA = 0;
        int32_t ATK = 0;
        int32_t DEF = 0;
        float SPD = 0;

        void Combine(const StatChanges& other);
    };

    // Nothing for an empty slot.
    static StatChanges GetStatChanges(const Unit& unit, const DatabaseItems::Entry* core);
    // Percent of the experience of others that it gets as well.
    static int32_t GetSynergyValue(const Unit& unit);
    static int32_t ComputeExperienceReceived(const Unit& unit, int32_t baseExperience);
    static int32_t ComputeExtraCoinsReceived(const Unit& unit, int32_t baseCoins);
    // Percentage points off the chance that an effect lands on it.
    static int32_t ComputeStatusEffectImmunity(const Unit& unit);
};
