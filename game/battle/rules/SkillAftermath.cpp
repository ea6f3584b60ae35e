/*
 * Decides which effects of a skill come through and puts them into the outcome, without touching
 * the creatures. Apply rolls for the user's effects, then for the target's, notes a failure if a
 * skill that depends on them got none, and runs the skill's own rule. Last it cancels healing for
 * the sick.
 */
#include "game/battle/rules/SkillAftermath.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "game/battle/rules/Dice.h"
#include "game/data/BattleEffects.h"
#include "game/save/creature/CoreUsage.h"

namespace {

using namespace BattleEffects;
using EffectInfo = DatabaseSkills::Entry::EffectInfo;

void LandOnUser(SkillUse& use) {
    for (const auto& [id, effect] : use.skill.userEffects) {
        if (!Dice::Chance(effect.chance)) continue;
        // Points into the skill's own entry, so nothing is copied.
        use.outcome.userEffectsToApply.push_back(&effect);
        use.outcome.refreshUserStatusBox = true;
    }
}

int32_t WithImmunityCores(SkillUse& use, int32_t chance) {
    const int32_t immunity = CoreUsage::ComputeStatusEffectImmunity(use.target);
    if (immunity <= 0) return chance;
    Log::Info("Unit {} got reduced status effect chance from {}% to {}% thanks to Immunity Cores.",
              use.target.GetNickname(), chance, chance - immunity);
    return chance - immunity;
}

// The order of the steps counts. An ailment with 50% against PsychicArmor and Spores is halved to
// 25 and then raised to 60; the other way round it would be 42. Immunity is subtracted after that
// and can push the value below 0. A special effectChance replaces the result, even a 0.
int32_t ChanceOnTarget(SkillUse& use, const EffectInfo& effect) {
    const bool isAilment = effect.id.IsAilment();
    int32_t chance = effect.chance;
    if (isAilment && use.TargetHas(PsychicArmor)) chance /= 2;
    if (effect.id == Paralyze && use.UserHas(Static)) chance += 25;
    if (isAilment && use.TargetHas(Spores)) chance += 35;
    if (isAilment && (use.UserHas(Provoked) || use.TargetHas(HollowSuit) || use.TargetHas(Invincible))) chance = 0;
    chance = WithImmunityCores(use, chance);
    if (isAilment && use.TargetHas(MysticAroma)) chance = 0;
    return use.special.effectChance > 0 ? use.special.effectChance : chance;
}

void LandOnTarget(SkillUse& use, bool isHit) {
    for (const auto& [id, effect] : use.skill.targetEffects) {
        // After a miss, effects that don't need to hurt can still land.
        if (!isHit && effect.needsToHurtTarget) continue;
        if (!Dice::Chance(ChanceOnTarget(use, effect))) continue;
        if (effect.id == Inception && !use.TargetHas(Sleep)) continue;
        use.outcome.oppositeEffectsToApply.push_back(&effect);
        use.outcome.refreshOppositeStatusBox = true;
    }
}

// A skill that consists of its effects has failed when none of them landed.
void ReportFailure(SkillUse& use) {
    SkillExecutionOutcome& outcome = use.outcome;
    if (use.skill.userEffectDependent && outcome.userEffectsToApply.empty()) outcome.userFailedMessage = true;
    if (!use.skill.targetEffectDependent) return;
    const bool hasEffects = !outcome.oppositeEffectsToApply.empty();
    (hasEffects ? outcome.oppositeForceHurtAnimation : outcome.oppositeFailedMessage) = true;
}

}  // namespace

void SkillAftermath::Apply(SkillUse& use, bool isHit) {
    SkillExecutionOutcome& outcome = use.outcome;
    if (isHit) outcome.oppositeForceHurtAnimation = true;
    LandOnUser(use);
    LandOnTarget(use, isHit);
    ReportFailure(use);
    if (use.special.afterwards) use.special.afterwards(use);
    // Must follow the skill's own rule, which can still change the HP. Sick stops gains alone; a
    // loss stays.
    outcome.isUserTooSick = use.UserHas(Sick) && outcome.userHPChange > 0;
    outcome.isOppositeTooSick = use.TargetHas(Sick) && outcome.oppositeHPChange > 0;
    if (outcome.isUserTooSick) outcome.userHPChange = 0;
    if (outcome.isOppositeTooSick) outcome.oppositeHPChange = 0;
}
