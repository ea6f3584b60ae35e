#pragma once

#include <algorithm>
#include <cstdint>

#include "game/data/BattleEffects.h"
#include "game/save/creature/Unit.h"

// What a skill costs a creature in stamina, in the menu as on the field.
struct SkillCost {
    static int32_t For(const Unit& unit, const DatabaseSkills::Entry& skill) {
        int32_t cost = skill.cost;
        if (unit.battleStatus.Has(BattleEffects::Possessed)) cost += skill.cost / 4;
        if (unit.battleStatus.Has(BattleEffects::Thrifty)) cost = std::max(cost - 10, 1);
        if (unit.battleStatus.Has(BattleEffects::Drowsy)) cost += 10;
        return cost;
    }
};
