#pragma once

#include <cstdint>

#include "game/battle/rules/SkillUse.h"

// How much a blow that has landed takes from its target: the rolls, the boosts of the user, the shields of the target,
// and what goes back to the user.
class SkillDamage {
  public:
    explicit SkillDamage(SkillUse& use) : use_(use), outcome_(use.outcome) {}

    // Writes it into the outcome.
    void Deal();

    // For single skills: see SpecialSkill.
    void StripSpeed();
    void StripAttack();
    void StripDefence();
    void HitSeveralTimes();
    void FinishTheWeak();

  private:
    // In the order in which they apply.
    void RollPower();
    void WeighElements();
    void WeighStats();
    void Strike();
    void ApplyCondition();
    void RollCritical();
    void ApplyBoosts();
    void ApplyResistances();
    void ApplyShields();
    void ShockTheAttacker();
    void ApplySiphons();
    void SendBack();

    // Cuts toward zero; at least `least`.
    void Scale(float factor, int32_t least = INT32_MIN);
    int32_t Part(float part) const;
    // Nothing is left of the blow, and that is shown.
    void Cancel();

    SkillUse& use_;
    SkillExecutionOutcome& outcome_;
    float power_ = 0;
    float matchup_ = 1;
    float attack_ = 0;
    float defence_ = 0;
    int32_t damage_ = 0;
};
