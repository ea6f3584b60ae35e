#pragma once

#include "game/battle/rules/BattleState.h"
#include "game/battle/rules/SkillExecutionOutcome.h"

// Decides everything that one use of a skill does. The creatures keep their hit points, stamina and effects until the
// turn applies the outcome; only what the skill uses up on the way is gone or marked at once.
class SkillOutcome {
  public:
    static SkillExecutionOutcome ComputeSkillOutcome(BattleState& battle, BattleSide side,
                                                     const DatabaseSkills::Entry& skill);
};
