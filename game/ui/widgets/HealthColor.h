#pragma once

#include <cstdint>

#include "engine/core/Color.h"

// The colour of a health bar: green, orange or red.
inline Color HealthColor(int32_t hp, int32_t maxHP) {
    const float part = maxHP > 0 ? static_cast<float>(hp) / static_cast<float>(maxHP) : 0;
    if (part >= 0.6f) return {0, 1, 0, 1};
    if (part >= 0.25f) return {1, 0.7f, 0, 1};
    return {1, 0, 0, 1};
}
