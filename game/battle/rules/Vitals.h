#pragma once

#include <algorithm>
#include <cstdint>

#include "game/save/Amounts.h"
#include "game/save/creature/Unit.h"

// Hit points and stamina as battles change them: never below nothing, nor above what the creature can have.
namespace Vitals {

// How many hit points there are more than before.
inline int32_t ChangeHP(Unit& unit, int32_t by) {
    const int32_t before = unit.GetHP();
    unit.hp = std::clamp(Amounts::Add(before, by), 0, std::max(unit.GetMaxHP(), 0));
    return unit.GetHP() - before;
}

inline void ChangeSTA(Unit& unit, int32_t by) {
    unit.sta = std::clamp(Amounts::Add(unit.GetSTA(), by), 0, std::max(unit.GetMaxSTA(), 0));
}

inline bool IsAlive(Unit& unit) {
    return unit.GetHP() > 0;
}

// Cut toward zero.
inline int32_t Percent(int32_t whole, int32_t percent) {
    return static_cast<int32_t>(int64_t{whole} * percent / 100);
}

// At most this many percent of its hit points are left.
inline bool IsDownTo(Unit& unit, float percent) {
    return 100.0f / static_cast<float>(unit.GetMaxHP()) * static_cast<float>(unit.GetHP()) <= percent;
}

}  // namespace Vitals
