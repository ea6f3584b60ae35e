/*
 * Turns the outcome of one skill into a timed show. ExecuteSkill sets the user's box and pose at
 * once, then has the Add methods lay calls and waits on line_, and answers how long it takes.
 * Their order is the order on the screen, since each wait puts off whatever is added after it.
 * Boxes and gains come from the outcome's snapshots of both creatures before and after the skill.
 * The moving of the field and the comment on an evasion run on timers of their own beside the
 * line.
 */
#include "game/battle/scene/SkillShow.h"

#include <algorithm>

#include "game/battle/rules/EventStep.h"
#include "game/battle/rules/SpecialSkill.h"
#include "game/battle/scene/Battlefield.h"
#include "game/battle/scene/Fighter.h"
#include "game/battle/scene/FloatingLabels.h"
#include "game/battle/scene/ManagerBattle.h"
#include "game/data/BattleEffects.h"

// The time line belongs to the manager, so its callbacks can hold it and its parts by plain reference.

namespace {

constexpr double WindUp = 0.35;
constexpr double TimeToRead = 0.9;  // which skill it is, before other words take the place
constexpr double BetweenRemarks = 0.35;
constexpr double BeforeFainting = 0.5;
// Added to how long an effect may live, but not to what ExecuteSkill answers, so an effect can
// fade out while the next event is already played.
constexpr double EffectAfterglow = 4.5;
// How these words leap out of a creature.
constexpr FloatingLabels::Style FailureWord{.size = 45}, MatchupWord{.size = 40, .height = -25};
// In the order of Style: it stands for 1.2 seconds, in size 50, 210 toward the middle and 20 up.
constexpr FloatingLabels::Style ReasonWord{1.2f, 50, 210, 20};

// Lines of "ui/battle".
enum Line {
    Critical = 7,
    Effective = 8,
    NotEffective = 9,
    Evades = 10,
    Healed = 13,
    Faints = 20,
    WordFailed = 87,
    WordTooSick = 88,
    WordEffective = 91,
    WordNotEffective = 92,
};

// What moves beside a skill's own effect.
struct FieldEffect {
    SpecialSkill::Show show;
    // Counted from the end of the wind-up: the flash with 1.7 comes 0.35 + 1.7 = 2.05 seconds
    // after the skill begins.
    double delay;
    // Left out when the target evades; the others are shown either way.
    bool needsHit;
    void (*play)(Battlefield& field, Fighter& user, Fighter& target);
};
using Show = SpecialSkill::Show;
constexpr FieldEffect FieldEffects[] = {
    {Show::Quake, 0, false, [](Battlefield& field, Fighter&, Fighter&) { field.ShakeBattlefield(); }},
    {Show::Mirage, 0, false, [](Battlefield&, Fighter& user, Fighter&) { user.MirageEffect(); }},
    {Show::Specter, 0, false, [](Battlefield& field, Fighter& user, Fighter&) { field.SpecterEffect(user); }},
    {Show::Flash, 1.7, false,
     [](Battlefield& field, Fighter&, Fighter&) {
         field.PerformFlash({.in = 0.03, .hold = 0.05, .out = 0.4, .peak = 0.6f});
     }},
    {Show::SuperSlam, 0, false, [](Battlefield&, Fighter&, Fighter& target) { target.SuperSlamEffect(); }},
    {Show::MindShake, 0.9, true, [](Battlefield&, Fighter&, Fighter& target) { target.MindShakeEffect(); }},
};

// Who steps aside isn't hit by what goes on around his place.
Vec2 FallsShort(const Fighter& target) {
    // Always toward the middle of the field: +160 for the player's creature, whose way out is -1,
    // and -160 for the enemy's.
    return {-160 * target.Outward(), 0};
}

}  // namespace

// The event must carry both a skill and an outcome, since both are dereferenced here.
SkillShow::SkillShow(ManagerBattle& manager, const BattleEvent& event)
    : manager_(manager),
      event_(event),
      skill_(*event.skill),
      outcome_(*event.outcome),
      user_(event.side),
      target_(Other(event.side)),
      line_(manager) {}

double SkillShow::ExecuteSkill() {
    Fighter& user = manager_.FighterOf(user_);
    // The rules are done with the skill by now, so the box is set to how the user was before it.
    user.Refresh(outcome_.userBeginningUnit);
    user.SetMonsterAnimation(Fighter::Animation::Attack);
    line_.Wait(WindUp);
    AddFieldEffect();
    AddEffect(skill_.userFX, user_);
    AddEffect(skill_.targetFX, target_);
    AddHit();
    AddRemarks();
    AddHealth();
    AddEnd();
    // Nothing of it may come after the next event, which could be about another creature.
    return std::max<double>(skill_.executionDuration, line_.Duration());
}

void SkillShow::AddFieldEffect() {
    const auto found = std::ranges::find(FieldEffects, SpecialSkill::Of(skill_.id).show, &FieldEffect::show);
    if (found == std::end(FieldEffects) || (found->needsHit && outcome_.oppositeEvades)) return;
    // A timer and not a step of line_, so that a long delay doesn't push back the hit and the
    // remarks.
    Tween::After(manager_, WindUp + found->delay,
                 [play = found->play, &field = *manager_.battlefield, &user = manager_.FighterOf(user_),
                  &target = manager_.FighterOf(target_)] { play(field, user, target); });
}

void SkillShow::AddEffect(const std::string& name, BattleSide on) {
    if (name.empty()) return;
    // Only an effect on the target can miss. What the skill shows on its user stays in place.
    const bool misses = on == target_ && outcome_.oppositeEvades;
    // It is mirrored when the enemy is the user, whichever of the two creatures it is played on.
    const Battlefield::Effect effect{.name = name,
                                     .on = on,
                                     .scale = {user_ == BattleSide::Player ? 1.0f : -1.0f, 1},
                                     .offset = misses ? FallsShort(manager_.FighterOf(on)) : Vec2{},
                                     .seconds = skill_.executionDuration + EffectAfterglow};
    line_.Call([&field = *manager_.battlefield, effect] { field.Play(effect); });
}

// Sound, number and bar come in the same frame.
void SkillShow::AddHit() {
    Fighter& target = manager_.FighterOf(target_);
    if (outcome_.oppositeEvades) {
        // The call comes when the wind-up is over, so the wind-up is taken off: for a skill of 2
        // seconds the target is back 1.65 seconds after the call, just as the skill ends.
        line_.Call([&target, seconds = skill_.executionDuration - WindUp] { target.JumpEvade(seconds); });
        Tween::After(manager_, TimeToRead, [&manager = manager_, text = EventStep::Fill(Evades, event_, user_)] {
            manager.SetComment(text);
        });
    }
    // What would heal one who lacks nothing is a hit of 0.
    const bool isInVain = outcome_.oppositeHPChange > 0 && Gain(target_) <= 0;
    if (outcome_.oppositeHPChange < 0 || outcome_.oppositeShowZeroDamage || isInVain) {
        WaitForTheHit();
        // A change of -30 shows 30. A heal in vain, say +12, would become -12 and is raised to 0.
        line_.Call([&target, amount = std::max(-outcome_.oppositeHPChange, 0)] { target.ShowDamage(amount); });
        AddBox(target_);
    } else if (outcome_.oppositeForceHurtAnimation) {
        WaitForTheHit();
        line_.Call([&target] { target.DoHurtAnimation(Fighter::Impact::Hidden); });
    }
}

void SkillShow::AddRemarks() {
    const std::pair<bool, BattleSide> failures[] = {{outcome_.oppositeFailedMessage, target_},
                                                    {outcome_.userFailedMessage, user_}};
    for (const auto& [hasFailed, side] : failures) {
        const bool isSaidAlready = side == target_ && outcome_.oppositeEvades;  // the words would lie on each other
        if (!hasFailed || isSaidAlready) continue;
        // Each failure waits for itself, so when both sides fail, the second word comes 0.35
        // seconds after the first.
        line_.Wait(BetweenRemarks);
        AddWord(side, WordFailed, FailureWord);
    }
    // What is swallowed or does good was no hit to speak of. Only Vezizev shrugs off what is weak against him.
    const bool isShruggedOff =
        outcome_.oppositeHPChange == 0 && manager_.GetBattle()->GetState().infoScene.is_zurov_final_showdown_vezizev;
    if (outcome_.oppositeHPChange >= 0 && !isShruggedOff) return;
    // If the hit was critical and the matchup matters too, the second comment takes the place of
    // the first after 0.35 seconds. The words on the creature come from different templates.
    if (outcome_.oppositeCritical) {
        line_.Wait(BetweenRemarks);
        AddComment(Critical, user_);
        line_.Call([&labels = *manager_.labels, side = target_] { labels.ShowCritical(side); });
    }
    if (outcome_.oppositeEffectiveMessage || outcome_.oppositeNotEffectiveMessage) {
        const bool isEffective = outcome_.oppositeEffectiveMessage;
        line_.Wait(BetweenRemarks);
        AddComment(isEffective ? Effective : NotEffective, user_);
        AddWord(target_, isEffective ? WordEffective : WordNotEffective, MatchupWord);
    }
}

void SkillShow::AddHealth() {
    if (outcome_.isOppositeTooSick) AddSickness(target_);
    if (outcome_.isUserTooSick) AddSickness(user_);
    // The counterpart of the heal in vain in AddHit: a positive change is shown either there as 0
    // or here as a gain, never as both.
    if (outcome_.oppositeHPChange > 0 && Gain(target_) > 0) {
        WaitForTheHit();
        AddComment(Healed, target_);
        AddHeal(target_);
    }
    if (outcome_.userHPChange == 0) return;
    WaitForTheHit();
    if (outcome_.userHPChange < 0) {
        // The number is what the snapshots differ by: from 30 to 18 HP the gain is -12, and 12 is
        // shown.
        line_.Call([&user = manager_.FighterOf(user_), lost = -Gain(user_)] { user.ShowDamage(lost); });
        return;
    }
    AddHeal(user_);
    // From the beginning, in place of the words that it uses the skill.
    if (Gain(user_) > 0) manager_.SetComment(EventStep::Fill(Healed, event_));
}

void SkillShow::AddHeal(BattleSide side) {
    // The gain can be 0 when the user had nothing to recover; ShowHeal then shows no number.
    line_.Call([&labels = *manager_.labels, side, gain = Gain(side)] { labels.ShowHeal(side, gain); });
}

// In place of the HP, or else nobody knows why there are none.
void SkillShow::AddSickness(BattleSide side) {
    WaitForTheHit();
    line_.Call(
        [&field = *manager_.battlefield, side] { field.PerformStatusEffectAnimation(side, BattleEffects::Sick); });
    AddWord(side, WordTooSick, ReasonWord);
}

void SkillShow::AddEnd() {
    // Laid after the hit and the heals, so that a box doesn't give the result away before the
    // numbers are seen.
    if (outcome_.refreshOppositeStatusBox) AddBox(target_);
    if (outcome_.refreshUserStatusBox) AddBox(user_);
    if (!outcome_.isUserFainting && !outcome_.isOppositeFainting) return;
    line_.Wait(BeforeFainting);
    // The player's creature goes first, whoever used the skill. If both faint, the second follows
    // after 0.7 seconds, and this part takes 0.5 + 0.7 + 0.7 = 1.9 seconds.
    for (const BattleSide side : {BattleSide::Player, BattleSide::Enemy}) {
        if (side == user_ ? outcome_.isUserFainting : outcome_.isOppositeFainting) AddFaint(side);
    }
}

void SkillShow::WaitForTheHit() {
    // Only the first caller adds the delay. Damage, sickness, heal and recoil all ask for it, and
    // the later ones go on from where the line stands and don't wait for a second hit.
    if (!std::exchange(hasWaitedForTheHit_, true)) line_.Wait(skill_.target_hurt_animation_delay);
}

void SkillShow::AddComment(int line, BattleSide subject) {
    // The text is filled in while the line is laid and travels inside the callback, so nothing is
    // looked up in the event when it is shown.
    line_.Call([&manager = manager_, text = EventStep::Fill(line, event_, subject)] { manager.SetComment(text); });
}

void SkillShow::AddWord(BattleSide side, int line, const FloatingLabels::Style& style) {
    line_.Call([&labels = *manager_.labels, side, text = EventStep::Fill(line, event_), style] {
        labels.ShowGeneric(side, text, style);
    });
}

void SkillShow::AddBox(BattleSide side) {
    // The capture copies the snapshot, although Conclusion returns a reference, so the callback
    // doesn't depend on the outcome still being there.
    line_.Call([&fighter = manager_.FighterOf(side), unit = Conclusion(side)] { fighter.Refresh(unit); });
}

void SkillShow::AddFaint(BattleSide side) {
    AddComment(Faints, side);
    line_.Call([&fighter = manager_.FighterOf(side)] { fighter.PerformFaintAnimation(); });
    // PerformFaintAnimation answers its length only when the line reaches it, which is too late
    // for laying out the line, so a fixed time is waited instead.
    line_.Wait(Fighter::AfterFainting);
}

const UnitSnapshot& SkillShow::Conclusion(BattleSide side) const {
    return side == user_ ? outcome_.userConclusionSnapshot : outcome_.oppositeConclusionSnapshot;
}

int32_t SkillShow::Gain(BattleSide side) const {
    // Below 0 for a loss. It can differ from the change named in the outcome, as with a heal on a
    // creature that lacks nothing, where this is 0.
    return Conclusion(side).hp - (side == user_ ? outcome_.userBeginningUnit : outcome_.oppositeBeginningUnit).hp;
}
