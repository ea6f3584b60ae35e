/*
 * Replaces the ordinary outcome of a skill in the scripted battles. Adjust looks for the scene
 * that is on and hands the outcome to its function; without such a scene nothing changes. Each
 * function works through a Script, which reads the damage worked out so far and overwrites damage,
 * messages and effects. Some also move the counters and steps in SceneInfo, which StoryScript
 * reads to choose the next line or the opponent's next skill.
 */
#include "game/battle/rules/StoryResults.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Numbers.h"
#include "game/battle/rules/Dice.h"
#include "game/battle/rules/StoryScript.h"
#include "game/save/SaveData.h"

namespace {

// How a scripted hit is called.
enum class Call { Plain, Critical, Effective, NotEffective, Missed };

// One outcome in the hands of the story.
class Script {
  public:
    explicit Script(SkillUse& use) : use(use), outcome(use.outcome), scene(use.battle.infoScene) {}

    SkillUse& use;
    SkillExecutionOutcome& outcome;
    // A reference into the battle, so whatever is counted here is still there for the next skill.
    SceneInfo& scene;

    bool IsPlayers() const { return use.IsPlayers(); }
    bool IsCustomGame() const { return use.battle.game->custom.IsActive(); }
    bool IsHurting() const { return outcome.oppositeHPChange < 0; }
    int32_t TargetHP() const { return outcome.oppositeBeginningUnit.hp; }
    int32_t TargetMaxHP() const { return outcome.oppositeBeginningUnit.maxHP; }
    int32_t Part(float part) const { return Numbers::Truncate(static_cast<float>(TargetMaxHP()) * part); }
    // So many such hits would be needed.
    int32_t OneOf(float from, float to) const {
        // A maximum of 300 divided by a roll of 15 gives 20, so about fifteen such hits empty full
        // health.
        return Numbers::Truncate(static_cast<float>(TargetMaxHP()) / Random::Rules().Float(from, to));
    }

    void Hurt(int32_t damage) {
        // Damage is kept as a negative change. After Hurt(0), IsHurting() is false.
        outcome.oppositeHPChange = -damage;
        outcome.refreshOppositeStatusBox = true;
    }
    void CallIt(Call call) {
        // All four flags are set each time, so at most one stands and whatever the ordinary rules
        // had called is gone. Whoever wants two of them has to set the second one afterwards.
        outcome.oppositeEvades = call == Call::Missed;
        outcome.oppositeCritical = call == Call::Critical;
        outcome.oppositeEffectiveMessage = call == Call::Effective;
        outcome.oppositeNotEffectiveMessage = call == Call::NotEffective;
    }
    void Miss() {
        Hurt(0);
        CallIt(Call::Missed);
        outcome.oppositeForceHurtAnimation = false;
        outcome.oppositeShowZeroDamage = false;
    }
    void ClearTargetEffects() { outcome.oppositeEffectsToApply.clear(); }
    // He is above such things, and one sees that they have failed.
    void RefuseTargetEffects() {
        // Has to be asked before the list is cleared. An earlier failure message stays, because of
        // the |=.
        outcome.oppositeFailedMessage |= use.skill.targetEffectDependent && !outcome.oppositeEffectsToApply.empty();
        ClearTargetEffects();
    }
    void ClearEffects() {
        outcome.userEffectsToApply.clear();
        ClearTargetEffects();
    }
    // With the skill that restores the user's own health.
    bool HealsItself() const { return use.skill.id == BattleAction::SelfHeal && outcome.userHPChange > 0; }
    void HealFully() { outcome.userHPChange = outcome.userBeginningUnit.maxHP; }
};

// Three attacks: a heavy one, one that misses, and the last.
void TeachDragon(Script& script) {
    script.ClearEffects();
    if (script.IsPlayers()) {
        // In the custom game the player's attack keeps its ordinary damage and loses only its
        // effects.
        if (script.IsCustomGame()) return;
        script.Hurt(Dice::Roll(6, 14));
        script.CallIt(Call::Plain);
        script.outcome.oppositeForceHurtAnimation = true;
        script.outcome.oppositeShowZeroDamage = false;
        return;
    }
    if (!script.IsHurting()) return;
    // Counts only attacks that would have hurt, before any of them is turned into a miss: 0 is the
    // heavy one, 1 misses, and 2 and later are the last. StoryScript::EnemyAction reads the same
    // counter to pick the skill.
    const int32_t attack = script.scene.tutorial_dragon_attacks++;
    if (StoryScript::IsDragonRandomized(*script.use.battle.game)) return;
    if (attack == 1) return script.Miss();
    // With a maximum of 200 the first attack takes 120. The last takes 240, more than full health.
    script.Hurt(script.Part(attack == 0 ? 0.6f : 1.2f));
    script.outcome.oppositeEvades = false;
    script.outcome.oppositeCritical = false;
}

void TeachCapture(Script& script) {
    script.ClearEffects();
    int32_t damage = script.Part(script.IsPlayers() ? 0.85f : 0.2f);
    if (script.IsPlayers() && script.IsCustomGame()) {
        // The smallest of three counts: the scripted share, the ordinary damage, and what leaves
        // the target one hit point.
        damage = std::min({damage, std::abs(script.outcome.oppositeHPChange), script.TargetHP() - 1});
    }
    // Nobody may fall in this lesson. An opponent with 100 hit points loses 85 to the first
    // attack; a second one would leave less than 1, so it does nothing.
    script.Hurt(script.TargetHP() - damage < 1 ? 0 : damage);
    script.outcome.oppositeEvades = false;
    script.outcome.oppositeCritical = script.IsPlayers();
}

// Every time he heals himself he has something to say.
void FightZurov(Script& script) {
    if (script.IsPlayers()) return script.RefuseTargetEffects();
    // Counts each use of the skill, even one that restores nothing, while the step below moves
    // only with a real heal.
    if (script.use.skill.id == BattleAction::SelfHeal) ++script.scene.zurov_final_showdown_heal_count;
    if (!script.HealsItself()) return;
    script.HealFully();
    int32_t& step = script.scene.zurov_final_showdown_step;
    // At these steps the FinalZurov table has no row, so the script rests. A heal moves it to 1,
    // 7, 11 or 16, where a row waits for the next turn to begin.
    if (step == 0 || step == 6 || step == 10 || step == 15) ++step;
}

void FightDurez(Script& script) {
    if (script.HealsItself() && !script.IsPlayers()) return script.HealFully();
    if (!script.IsHurting()) return;
    const int32_t damage = -script.outcome.oppositeHPChange;
    if (script.IsPlayers()) return script.Hurt(std::min(damage, script.Part(0.125f)));
    // With a maximum of 300 the damage stays between 75 and 200, so one hit can't fell a creature
    // with full health.
    script.Hurt(std::clamp(damage, script.Part(0.25f), script.OneOf(1.5f, 1.5f)));
}

// At the end only the player's first creature counts.
void FinishVezizev(Script& script) {
    if (!script.IsHurting()) {
        if (script.IsPlayers() && script.HealsItself()) script.HealFully();
        return;
    }
    // The place in the party counts, not the creature: 0 is the one that the last change of phase
    // brings back.
    const bool isFirst = script.use.battle.Of(BattleSide::Player).current == 0;
    script.outcome.oppositeShowZeroDamage = false;
    if (script.IsPlayers() && isFirst) {
        script.Hurt(script.Part(0.09f));
        script.CallIt(Call::Critical);
        // Set after CallIt, which would clear it; this hit is both critical and effective.
        script.outcome.oppositeEffectiveMessage = true;
    } else if (script.IsPlayers()) {
        script.Hurt(0);
        script.CallIt(Call::Plain);
        script.outcome.oppositeShowZeroDamage = true;
        script.outcome.oppositeForceHurtAnimation = true;
    } else {
        const int32_t damage = script.Part(isFirst ? 0.45f : 1.0f);
        // The first creature can't fall: with a maximum of 200 it loses 90 per hit, and at 90 or
        // less the attack misses instead. Others lose their whole maximum at once.
        if (isFirst && script.TargetHP() - damage < 1) return script.Miss();
        script.Hurt(damage);
        script.CallIt(Call::Critical);
    }
}

// His element changes, and only what is strong against it hurts him.
void FightVezizevByElement(Script& script) {
    // Read first, because CallIt overwrites the flag.
    const bool isEffective = script.outcome.oppositeEffectiveMessage;
    if (script.IsPlayers()) {
        // The player's skills do nothing unless they are effective, while his own always hurt,
        // only less: of 300 hit points about 100 when effective, otherwise about 45.
        script.Hurt(isEffective ? script.OneOf(14.5f, 15.4f) : 0);
    } else {
        script.Hurt(isEffective ? script.OneOf(3.0f, 3.5f) : script.OneOf(6.3f, 7.0f));
    }
    script.CallIt(isEffective ? Call::Effective : Call::NotEffective);
    script.outcome.oppositeShowZeroDamage = true;
}

void FightVezizev(Script& script) {
    script.RefuseTargetEffects();
    const int32_t step = script.scene.zurov_final_showdown_vezizev_step;
    // Comes before the check for damage, since the ending also has to see the player's heals. The
    // steps above 25 are the last fight.
    if (step > 25) return FinishVezizev(script);
    if (!script.IsHurting()) return;
    // The first change of element leads from step 3 to 5, so up to step 3 the element doesn't
    // matter.
    if (step >= 4) return FightVezizevByElement(script);
    script.Hurt(script.IsPlayers() ? script.OneOf(14.6f, 15.3f) : script.OneOf(6.2f, 7.2f));
}

void FightDurezOnTheAirship(Script& script) {
    if (script.IsPlayers()) {
        if (script.IsHurting()) script.Hurt(script.Part(Random::Rules().Float(0.2f, 0.3f)));
        return;
    }
    script.ClearTargetEffects();
    if (!script.IsHurting()) return;
    const int32_t damage = script.Part(0.08f);
    // Never fells the player's creature: with a maximum of 100 each hit takes 8, and at 8 hit
    // points or fewer it misses.
    damage < script.TargetHP() ? script.Hurt(damage) : script.Miss();
}

// The first scene that is on decides; there is never more than one.
struct Rule {
    bool SceneInfo::*scene;
    void (*adjust)(Script& script);
};
constexpr Rule Rules[] = {
    {&SceneInfo::is_tutorial_dragon, TeachDragon},
    {&SceneInfo::is_tutorial_capture, TeachCapture},
    {&SceneInfo::is_zurov_final_showdown, FightZurov},
    {&SceneInfo::is_zurov_final_showdown_durez, FightDurez},
    {&SceneInfo::is_zurov_final_showdown_vezizev, FightVezizev},
    {&SceneInfo::is_zurov_airship_durez, FightDurezOnTheAirship},
};

}  // namespace

void StoryResults::Adjust(SkillUse& use) {
    Script script(use);
    for (const Rule& rule : Rules) {
        if (script.scene.*rule.scene) return rule.adjust(script);
    }
}
