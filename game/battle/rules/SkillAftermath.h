#pragma once

#include "game/battle/rules/SkillUse.h"

// What a skill does beside its damage: the effects that land on user and target, and the rules of single skills that
// heal, cure, drain or strip.
class SkillAftermath {
  public:
    static void Apply(SkillUse& use, bool isHit);
};
