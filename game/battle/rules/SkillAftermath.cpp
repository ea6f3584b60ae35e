#include "game/battle/rules/SkillAftermath.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "game/battle/rules/BattleBuffs.h"
#include "game/battle/rules/Dice.h"
#include "game/battle/rules/Vitals.h"
#include "game/save/creature/BattleEffects.h"
#include "game/save/creature/CoreUsage.h"

namespace {

using namespace BattleEffects;
using EffectInfo = DatabaseSkills::Entry::EffectInfo;

constexpr int32_t Sacrifice = 137;
constexpr int32_t Finisher = 125;

void LandOnUser(SkillUse& use) {
    for (const auto& [id, effect] : use.skill.userEffects) {
        if (!Dice::Chance(effect.chance)) continue;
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

int32_t ChanceOnTarget(SkillUse& use, const EffectInfo& effect) {
    const bool isAilment = effect.id.IsAilment();
    int32_t chance = effect.chance;
    if (isAilment && use.TargetHas(PsychicArmor)) chance /= 2;
    if (effect.id == Paralyze && use.UserHas(Static)) chance += 25;
    if (isAilment && use.TargetHas(Spores)) chance += 35;
    if (isAilment && (use.UserHas(Provoked) || use.TargetHas(HollowSuit) || use.TargetHas(Invincible))) chance = 0;
    chance = WithImmunityCores(use, chance);
    if (isAilment && use.TargetHas(MysticAroma)) chance = 0;
    return use.skill.id == Finisher ? 200 : chance;
}

void LandOnTarget(SkillUse& use, bool isHit) {
    for (const auto& [id, effect] : use.skill.targetEffects) {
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

void CureUser(SkillUse& use) {
    BattleStatus& status = use.user.battleStatus;
    if (status.primaryEffect) status.primaryEffect->toDestroy = true;
    for (const BattleStatus::EffectPtr& effect : status.secondaryEffects) {
        if (effect->type.IsAilment()) effect->toDestroy = true;
    }
    use.outcome.refreshUserStatusBox = true;
}

void StripAllBuffs(SkillUse& use) {
    BattleBuffs::Strip(use.target, BattleBuffs::speedBuffers);
    BattleBuffs::Strip(use.target, BattleBuffs::attackBuffers);
    BattleBuffs::Strip(use.target, BattleBuffs::defenseBuffers);
}

void HealPercent(SkillUse& use, int32_t percent) {
    use.ChangeUserHP(Vitals::Percent(use.user.GetMaxHP(), percent));
}

void DrainStamina(SkillUse& use) {
    const int32_t drained = std::min(Vitals::Percent(use.target.GetMaxSTA(), 8), use.target.GetSTA());
    use.outcome.userMPChange = drained;
    use.outcome.oppositeMPChange = -drained;
    use.outcome.refreshUserStatusBox = true;
    use.outcome.refreshOppositeStatusBox = true;
}

struct OwnRule {
    int32_t skill;
    void (*apply)(SkillUse& use);
};
constexpr OwnRule OwnRules[] = {
    {31, [](SkillUse& use) { use.ChangeUserHP(100); }},
    {32,
     [](SkillUse& use) {
         use.outcome.userMPChange = 50;
         use.outcome.refreshUserStatusBox = true;
     }},
    {34, [](SkillUse& use) { HealPercent(use, 30); }},
    {78, [](SkillUse& use) { HealPercent(use, Vitals::IsDownTo(use.user, 20) ? 50 : 25); }},
    {87, [](SkillUse& use) { HealPercent(use, 100); }},
    {113,
     [](SkillUse& use) {
         use.outcome.userEffectsToApply.clear();
         CureUser(use);
     }},
    {129, StripAllBuffs},
    {130,
     [](SkillUse& use) {
         use.ChangeUserHP(use.user.GetMaxHP() - use.user.GetHP());
         CureUser(use);
     }},
    {150, DrainStamina},
};

}  // namespace

void SkillAftermath::Apply(SkillUse& use, bool isHit) {
    SkillExecutionOutcome& outcome = use.outcome;
    if (use.skill.id == Sacrifice) use.ChangeUserHP(-std::max(use.user.GetMaxHP(), 999));
    if (isHit) outcome.oppositeForceHurtAnimation = true;
    LandOnUser(use);
    LandOnTarget(use, isHit);
    ReportFailure(use);
    for (const OwnRule& rule : OwnRules) {
        if (rule.skill == use.skill.id) rule.apply(use);
    }
    if (use.UserHas(Sick)) outcome.userHPChange = std::min(outcome.userHPChange, 0);
    if (use.TargetHas(Sick)) outcome.oppositeHPChange = std::min(outcome.oppositeHPChange, 0);
}
