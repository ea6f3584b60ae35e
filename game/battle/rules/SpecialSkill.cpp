/*
 * Keeps the special rules of single skills in one table and finds the row for a skill number. A
 * row can hold a function for the blow itself, one for afterwards, plain figures, a show and a
 * hint; the functions here write into the outcome of a SkillUse or mark effects for removal.
 * PlaceOfSkill is worked out from the rows at compile time, so Of() needs no search.
 */
#include "game/battle/rules/SpecialSkill.h"

#include <algorithm>
#include <array>
#include <iterator>

#include "game/battle/rules/BattleAction.h"
#include "game/battle/rules/BattleBuffs.h"
#include "game/battle/rules/SkillDamage.h"
#include "game/battle/rules/SkillUse.h"
#include "game/battle/rules/Vitals.h"

namespace {

void HealPercent(SkillUse& use, int32_t percent) {
    use.ChangeUserHP(Vitals::Percent(use.user.GetMaxHP(), percent));
}

void GiveStamina(SkillUse& use) {
    use.outcome.userMPChange = 50;
    use.outcome.refreshUserStatusBox = true;
}

void DrainStamina(SkillUse& use) {
    // The target can't lose more than it has: if the share comes to 16 but only 10 is left, 10
    // changes hands.
    const int32_t drained = std::min(Vitals::Percent(use.target.GetMaxSTA(), 8), use.target.GetSTA());
    use.outcome.userMPChange = drained;
    use.outcome.oppositeMPChange = -drained;
    use.outcome.refreshUserStatusBox = true;
    use.outcome.refreshOppositeStatusBox = true;
}

void CureUser(SkillUse& use) {
    BattleStatus& status = use.user.battleStatus;
    // Effects are only marked here, not erased. The primary one goes whatever it is, the secondary
    // ones only if they are ailments.
    if (status.primaryEffect) status.primaryEffect->toDestroy = true;
    for (const BattleStatus::EffectPtr& effect : status.secondaryEffects) {
        if (effect->type.IsAilment()) effect->toDestroy = true;
    }
    use.outcome.refreshUserStatusBox = true;
}

void CureUserInstead(SkillUse& use) {
    // Drops what the skill was about to put on its user; the cure below reaches only effects that
    // are there already.
    use.outcome.userEffectsToApply.clear();
    CureUser(use);
}

void SleepItOff(SkillUse& use) {
    use.ChangeUserHP(use.user.GetMaxHP() - use.user.GetHP());
    CureUser(use);
}

// That alone is a success, whatever else the skill tries.
void StripAllBuffs(SkillUse& use) {
    bool hadAny = BattleBuffs::Strip(use.target, BattleBuffs::speedBuffers);
    // With |= each call is made even when a buff was found before; a short-circuiting || would
    // leave the later kinds in place.
    hadAny |= BattleBuffs::Strip(use.target, BattleBuffs::attackBuffers);
    hadAny |= BattleBuffs::Strip(use.target, BattleBuffs::defenseBuffers);
    if (hadAny) use.outcome.oppositeFailedMessage = false;
}

void DieOfIt(SkillUse& use) {
    // At least 999 is taken: a user with at most 120 loses 999, one with 1500 loses 1500.
    use.ChangeUserHP(-std::max(use.user.GetMaxHP(), 999));
}

using Show = SpecialSkill::Show;
using Hint = SpecialSkill::Hint;

constexpr SpecialSkill Rows[] = {
    {},
    {.skill = 19, .onHit = &SkillDamage::StripSpeed},
    {.skill = BattleAction::SelfHeal,
     .afterwards = [](SkillUse& use) { use.ChangeUserHP(100); },
     .hint = Hint::HealsTheUser},
    {.skill = 32, .afterwards = GiveStamina},
    {.skill = 34, .afterwards = [](SkillUse& use) { HealPercent(use, 30); }},
    {.skill = 47, .show = Show::Quake},
    {.skill = 58, .onHit = &SkillDamage::StripAttack},
    {.skill = 64, .onHit = &SkillDamage::FinishTheWeak},
    {.skill = 78, .afterwards = [](SkillUse& use) { HealPercent(use, Vitals::IsDownTo(use.user, 20) ? 50 : 25); }},
    {.skill = 87, .afterwards = [](SkillUse& use) { HealPercent(use, 100); }},
    {.skill = 90, .onHit = &SkillDamage::StripDefence},
    {.skill = 94, .show = Show::Mirage},
    {.skill = 101, .show = Show::Specter},
    {.skill = 113, .afterwards = CureUserInstead},
    {.skill = 116, .onHit = &SkillDamage::HitSeveralTimes},
    {.skill = 125, .accuracyOnTheWeak = 25, .effectChance = 200},
    {.skill = 129, .afterwards = StripAllBuffs},
    {.skill = 130, .afterwards = SleepItOff},
    {.skill = 133, .powerPerCharge = 20},
    {.skill = 137, .afterwards = DieOfIt, .show = Show::Flash, .hint = Hint::KillsTheUser},
    {.skill = 141, .recoil = 0.25f},
    {.skill = 146, .show = Show::SuperSlam},
    {.skill = 150, .afterwards = DrainStamina},
    {.skill = 156, .show = Show::MindShake},
};

// Opponents ask for each skill of theirs in each turn.
constexpr auto PlaceOfSkill = [] {
    // The last row sets the size, here 157, so the row with the highest number has to stay at the
    // end; a higher one before it would be written out of range and wouldn't compile. Numbers
    // without a row keep place 0, the empty row.
    std::array<uint8_t, std::rbegin(Rows)->skill + 1> places{};
    for (size_t i = 0; i < std::size(Rows); ++i) places[static_cast<size_t>(Rows[i].skill)] = static_cast<uint8_t>(i);
    return places;
}();

}  // namespace

const SpecialSkill& SpecialSkill::Of(int32_t skill) {
    const bool isListed = skill > 0 && skill < static_cast<int32_t>(PlaceOfSkill.size());
    // Anything out of range, such as 0, a negative number or 157, gets the empty row, so callers
    // can always use the result.
    return Rows[isListed ? PlaceOfSkill[static_cast<size_t>(skill)] : 0];
}
