/*
 * Goes through the given skills in their order and uses the first that is due and can be paid for.
 * Where stamina is short, the thrift decides between resting and going on. When nothing is left to
 * renew, the `Tactician` chooses, and its attack may still be held back to save stamina for the
 * upkeep.
 */
#include "tools/battle/Upkeep.h"

#include <algorithm>

#include "game/battle/rules/SkillCost.h"
#include "game/data/BattleEffects.h"
#include "tools/battle/Tactician.h"

namespace {

using Skill = DatabaseSkills::Entry;

constexpr float HurtShare = 0.7f;
constexpr EffectType Mending[] = {BattleEffects::Recover, BattleEffects::Planted, BattleEffects::SeedFocus};

// False for an empty list, so a side that the skill doesn't touch can't make it due.
bool LacksAny(const Unit& unit, const Skill::Effects& effects) {
    return std::ranges::any_of(effects, [&unit](const auto& row) { return !unit.battleStatus.Has(row.second.id); });
}

// Some heal at once and leave no effect at all.
bool IsMending(const Skill& skill) {
    if (skill.userEffects.empty() && skill.targetEffects.empty()) return true;
    return std::ranges::any_of(skill.userEffects,
                               [](const auto& row) { return std::ranges::count(Mending, row.second.id) > 0; });
}

bool IsDue(const Skill& skill, Unit& user, const Unit& target) {
    const bool hasEffects = !skill.userEffects.empty() || !skill.targetEffects.empty();
    if (hasEffects && !LacksAny(user, skill.userEffects) && !LacksAny(target, skill.targetEffects)) return false;
    // One that mends also waits for a wound: with 100 HP at most, it is due below 70.
    return !IsMending(skill) || static_cast<float>(user.GetHP()) < HurtShare * static_cast<float>(user.GetMaxHP());
}

}  // namespace

BattleAction Upkeep::Decide(const Battle& battle) const {
    Unit& user = battle.GetState().Fielded(BattleSide::Player);
    const Unit& target = battle.GetState().Fielded(BattleSide::Enemy);
    const bool isSaving = thrift_ == Thrift::UpkeepFirst;
    int32_t reserve = 0;
    for (const Skill* skill : skills_) {
        const int32_t cost = SkillCost::For(user, *skill);
        // Ends up as the dearest skill's cost, since the loop is left early only by returning.
        reserve = std::max(reserve, cost);
        if (!IsDue(*skill, user, target)) continue;
        if (cost <= user.GetSTA()) return BattleAction::Skill(skill->id);
        if (isSaving) return BattleAction::Rest();
    }
    const BattleAction attack = Tactician(battle).Decide(Tactician::Aim::Win).action;
    // Changes and medicine cost no stamina here and pass unhindered.
    if (!isSaving || attack.kind != BattleAction::Kind::Skill) return attack;
    const int32_t left = user.GetSTA() - SkillCost::For(user, *DatabaseSkills::GetEntry(attack.skill));
    // With 50 stamina, an attack for 20 leaves 30; if the dearest skill costs 35, it rests
    // instead.
    return left >= reserve ? attack : BattleAction::Rest();
}
