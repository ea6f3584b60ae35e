/*
 * Works out one use of a skill in stages that share a single SkillUse. The constructor collects
 * both fielded units, the skill's special row and how both sides stand at the start; the hit
 * check, the damage, the aftermath and the story then write into its outcome in turn.
 */
#include "game/battle/rules/SkillOutcome.h"

#include "game/battle/rules/SkillAftermath.h"
#include "game/battle/rules/SkillDamage.h"
#include "game/battle/rules/SkillHit.h"
#include "game/battle/rules/SkillUse.h"
#include "game/battle/rules/StoryResults.h"

SkillUse::SkillUse(BattleState& battle, BattleSide side, const DatabaseSkills::Entry& skill)
    : battle(battle),
      side(side),
      skill(skill),
      special(SpecialSkill::Of(skill.id)),
      user(battle.Fielded(side)),
      target(battle.Fielded(Other(side))) {
    outcome.isUserThePlayer = IsPlayers();
    outcome.userTrueReference = &user;
    outcome.oppositeTrueReference = &target;
    outcome.userBeginningUnit = battle.Box(side);
    outcome.oppositeBeginningUnit = battle.Box(Other(side));
}

SkillExecutionOutcome SkillOutcome::ComputeSkillOutcome(BattleState& battle, BattleSide side,
                                                        const DatabaseSkills::Entry& skill) {
    SkillUse use(battle, side, skill);
    const bool isHit = SkillHit::Lands(use);
    if (isHit && skill.damageTarget) SkillDamage(use).Deal();
    SkillAftermath::Apply(use, isHit);
    // Has to come last: the story reads the finished damage and effects and overwrites them.
    StoryResults::Adjust(use);
    return std::move(use.outcome);
}
