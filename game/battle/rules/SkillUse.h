#pragma once

#include <string_view>

#include "game/battle/rules/BattleState.h"
#include "game/battle/rules/SkillExecutionOutcome.h"
#include "game/battle/rules/SpecialSkill.h"

// One use of a skill while its outcome is worked out: who uses what on whom, and what has come of it so far.
struct SkillUse {
    BattleState& battle;
    BattleSide side;  // the user's
    const DatabaseSkills::Entry& skill;
    const SpecialSkill& special;  // the skill's own rules
    Unit& user;
    Unit& target;
    SkillExecutionOutcome outcome;

    SkillUse(BattleState& battle, BattleSide side, const DatabaseSkills::Entry& skill);

    bool IsPlayers() const { return side == BattleSide::Player; }
    bool IsOf(std::string_view element) const { return skill.element == element; }
    bool UserHas(EffectType effect) const { return user.battleStatus.Has(effect); }
    bool TargetHas(EffectType effect) const { return target.battleStatus.Has(effect); }

    // The last one of these stands; they don't add up.
    void ChangeUserHP(int32_t by) {
        outcome.userHPChange = by;
        outcome.refreshUserStatusBox = true;
    }
};
