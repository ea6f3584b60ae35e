#pragma once

#include <algorithm>
#include <cstdint>

// The heart of all damage, in single precision and in exactly this order, so that every machine agrees.
struct DamageFormula {
    float attack = 0;
    float defence = 0;
    int32_t userLevel = 1;
    int32_t targetLevel = 1;
    int32_t luck = 2;  // 1 or 2 in the early game, 2 to 4 later

    // What a blow between these two weighs before the skill is looked at.
    float Base() const {
        const float level = 0.55f * static_cast<float>(userLevel);
        const float otherLevel = 0.27f * static_cast<float>(targetLevel);
        return 0.5f * std::max(attack, 0.0f) + level + static_cast<float>(luck + 1) - otherLevel -
               0.3f * std::max(defence, 0.0f);
    }

    // 0.8 % more or less for each level between user and target. Without a level cap only more, up to 99 levels.
    float BaseForLevels(bool isCapped) const {
        const float base = Base();
        const int32_t difference = userLevel - targetLevel;
        if (!isCapped && difference < 1) return base;
        return base + base * 0.008f * static_cast<float>(isCapped ? difference : std::min(difference, 99));
    }

    float Damage(float power, float matchup, bool isCapped = true) const {
        return matchup * (power / 100.0f * BaseForLevels(isCapped));
    }
};
