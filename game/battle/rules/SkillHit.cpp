/*
 * Decides whether a skill reaches its target and notes an evasion in the outcome. Lands sends
 * damaging skills through DamageLands, with its modifiers and second chances, and others with a
 * hurt animation through a plain accuracy roll. Asking has side effects on charges and the count
 * of misses, so ask once per use.
 */
#include "game/battle/rules/SkillHit.h"

#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "game/battle/rules/Dice.h"
#include "game/battle/rules/Vitals.h"
#include "game/data/BattleEffects.h"

namespace {

using namespace BattleEffects;

constexpr int32_t AlwaysHits = -1;

struct Shift {
    EffectType effect;
    int32_t points;
};
constexpr Shift OfTheUser[] = {{KeenEyes, 45}, {InTheDark, -15}};
constexpr Shift OfTheTarget[] = {{Telepathy, -15}, {SkyBlessing, -30}};

int32_t ChanceOf(SkillUse& use) {
    int32_t chance = use.skill.accuracy + (use.IsPlayers() ? 15 : 0);
    for (const Shift& shift : OfTheUser) chance += use.UserHas(shift.effect) ? shift.points : 0;
    for (const Shift& shift : OfTheTarget) chance += use.TargetHas(shift.effect) ? shift.points : 0;
    if (Vitals::IsDownTo(use.target, 20)) chance += use.special.accuracyOnTheWeak;
    // Replaces the sum so far; SureHits below in turn replaces this and pays one charge for it,
    // whatever the roll brings.
    if (use.TargetHas(Mirage)) chance = 25;
    if (BattleStatus::Effect* charges = use.user.battleStatus.Find(SureHits)) {
        chance = 100;
        if (--charges->value <= 0) charges->toDestroy = true;
    }
    return chance;
}

// Every second miss of the player gets another chance.
bool IsProtectedFromMiss(SkillUse& use) {
    // Counts from 0, so the first miss stands, the second may be saved, the third stands again.
    if (!use.IsPlayers() || use.battle.timesThePlayerMissed++ % 2 == 0) return false;
    const bool isProtected = Dice::Chance(90);
    Log::Info("Player protected from miss: {}", Numbers::ToText(isProtected));
    return isProtected;
}

bool DamageLands(SkillUse& use) {
    const int32_t chance = ChanceOf(use);
    bool isHit = Dice::Chance(chance) || use.TargetHas(Sleep);
    // Can also spoil a hit on a sleeping target.
    if (isHit && use.TargetHas(SmokeScreen)) isHit = !Dice::Chance(75);
    return isHit || IsProtectedFromMiss(use) || use.battle.infoScene.IsAlwaysHitting();
}

bool HelplessOrRolled(SkillUse& use) {
    const int32_t accuracy = use.skill.accuracy;
    return use.TargetHas(Sleep) || accuracy == AlwaysHits || Dice::Roll(0, 100) <= accuracy;
}

}  // namespace

bool SkillHit::Lands(SkillUse& use) {
    // Returns without marking an evasion, because such a skill has no blow to evade.
    if (!use.skill.damageTarget && !use.skill.targetHurtAnimation) return false;
    const bool isHit = use.skill.damageTarget ? DamageLands(use) : HelplessOrRolled(use);
    use.outcome.oppositeEvades = !isHit;
    return isHit;
}
