#pragma once

#include "game/battle/rules/SkillUse.h"

// Whether a skill reaches its target.
class SkillHit {
  public:
    // Also says so when the target evades. A skill that isn't aimed at anyone neither hits nor misses.
    static bool Lands(SkillUse& use);
};
