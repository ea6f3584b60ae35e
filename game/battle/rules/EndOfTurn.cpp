/*
 * Resolve plays out the end of a turn in a fixed order: both sides suffer or enjoy their effects,
 * then tiredness strikes, then durations are counted down. Work takes one side through illness,
 * the other effects and the seeds, and most changes of HP pass through Hurt or Heal. Every change
 * of HP is made before its event is told, so the box in the event shows the state after it. The
 * events therefore retell the turn in the order in which it was worked out.
 */
#include "game/battle/rules/EndOfTurn.h"

#include <algorithm>

#include "game/battle/rules/Dice.h"
#include "game/battle/rules/Vitals.h"
#include "game/data/BattleEffects.h"

namespace {

using namespace BattleEffects;

// Percent of the maximum that an effect takes every turn, or gives when it is below 0.
struct SteadyEffect {
    EffectType effect;
    int32_t percent;
};
// The sign picks the direction in WorkOthers: Hex with 12 goes to Hurt as 12 percent, Recover with
// -8 goes to Heal as 8. An effect without a row does nothing steady at the end of a turn.
constexpr SteadyEffect SteadyEffects[] = {{Leech, 10}, {Bind, 8}, {Hex, 12}, {Recover, -8}, {Planted, -10}};
constexpr int32_t OfPoison = 10;
constexpr int32_t OfBurn = 8;
constexpr int32_t OfInception = 15;
constexpr int32_t OfSeeds = 30;

// The first turn that costs anything is number 101, with 1 percent; number 110 costs 10.
constexpr int32_t TurnsUntilTired = 100;

}  // namespace

// The countdown comes last, so an effect still acts with the duration it had during the turn.
void EndOfTurn::Resolve() {
    TellBoxes(Kind::ActionsDone);
    Work(BattleSide::Player);
    Work(BattleSide::Enemy);
    TireBoth();
    for (const BattleState::Side& side : battle_.sides) side.party->DecreaseEffectDurationsForAllUnits();
    TellBoxes(Kind::CountedDown);
}

// Illness may bring the creature down, so WorkOthers and WorkSeeds check again whether it lives.
// Whoever has fallen by the end loses its battle status here.
void EndOfTurn::Work(BattleSide side) {
    Unit& unit = battle_.Fielded(side);
    if (!Vitals::IsAlive(unit)) return;
    WorkIllness(side);
    WorkOthers(side);
    if (side == BattleSide::Enemy) battle_.RefreshBoss();
    WorkSeeds(side);
    if (!Vitals::IsAlive(unit)) unit.ClearBattleStatus();
}

// Two who can't hurt each other would go on for ever. So they get tired, a little more with every turn, and whoever is
// worse off falls first.
void EndOfTurn::TireBoth() {
    const SceneInfo& scene = battle_.infoScene;
    const bool isStory = scene.is_tutorial_capture || scene.is_tutorial_dragon || scene.is_zurov_airship_durez ||
                         battle_.GetsUpAgain(BattleSide::Player) || battle_.GetsUpAgain(BattleSide::Enemy);
    // Counted before the return, so the number also grows in story battles, where nobody gets
    // tired.
    const int32_t percent = ++battle_.turnsWithoutNews - TurnsUntilTired;
    if (isStory || percent <= 0) return;
    // The enemy is hurt even when the player's creature has just fallen, so both may fall in the
    // same turn.
    for (const BattleSide side : {BattleSide::Player, BattleSide::Enemy}) {
        if (Vitals::IsAlive(battle_.Fielded(side))) Hurt(side, Resting, percent);
        if (!Vitals::IsAlive(battle_.Fielded(side))) battle_.Fielded(side).ClearBattleStatus();
    }
}

void EndOfTurn::WorkIllness(BattleSide side) {
    BattleStatus& status = battle_.Fielded(side).battleStatus;
    if (status.Has(Poison)) Hurt(side, Poison, OfPoison);
    if (status.Has(Burn)) Hurt(side, Burn, OfBurn);
    const BattleStatus::Effect* freeze = status.Find(Freeze);
    // The dice come last, so a roll is spent only on a freeze that is there and no longer recent.
    if (freeze == nullptr || freeze->recent || !Dice::Chance(30)) return;
    status.RemovePrimaryEffect();
    Tell(Kind::ThawedByItself, side, Freeze);
}

void EndOfTurn::WorkOthers(BattleSide side) {
    Unit& unit = battle_.Fielded(side);
    for (const BattleStatus::EffectPtr& effect : unit.battleStatus.GetSecondaryEffects()) {
        // Asked before each effect, since the one before may have been the last blow; a Recover
        // further down the list then comes too late.
        if (!Vitals::IsAlive(unit)) return;
        if (effect->type == Inception) {
            // Hurts only a creature that sleeps, and ends when it wakes up.
            if (unit.battleStatus.Has(Sleep)) {
                Hurt(side, Inception, OfInception);
            } else {
                // Only marked, so the list doesn't change while the loop goes over it.
                effect->toDestroy = true;
            }
            continue;
        }
        const auto steady = std::ranges::find(SteadyEffects, effect->type, &SteadyEffect::effect);
        if (steady == std::end(SteadyEffects)) continue;
        const int32_t percent = steady->percent;
        percent > 0 ? Hurt(side, effect->type, percent) : Heal(side, effect->type, -percent);
    }
}

void EndOfTurn::WorkSeeds(BattleSide side) {
    Unit& unit = battle_.Fielded(side);
    BattleStatus::Effect* seeds = unit.battleStatus.Find(SeedFocus);
    if (seeds == nullptr || !Vitals::IsAlive(unit)) return;
    // The first end of turn only takes away the mark, and the next one heals HP and STA by 30
    // percent and uses up the seeds.
    if (seeds->recent) {
        seeds->recent = false;
        return;
    }
    seeds->toDestroy = true;
    const int32_t healed = Vitals::ChangeHP(unit, Vitals::Percent(unit.GetMaxHP(), OfSeeds));
    Vitals::ChangeSTA(unit, Vitals::Percent(unit.GetMaxSTA(), OfSeeds));
    Tell(Kind::HealedByEffect, side, SeedFocus).amount = healed;
}

// The curse doubles after the minimum of 1, so even the smallest damage becomes 2. With 200 HP at
// most, Leech takes 20, or 40 under the curse, and the opponent is given that same doubled amount.
void EndOfTurn::Hurt(BattleSide side, EffectType effect, int32_t percent) {
    Unit& unit = battle_.Fielded(side);
    Unit& opponent = battle_.Fielded(Other(side));
    int32_t damage = std::max(Vitals::Percent(unit.GetMaxHP(), percent), 1);
    if (unit.battleStatus.Has(ArcaneCurse)) damage *= 2;
    Vitals::ChangeHP(unit, -damage);
    BattleEvent& event = Tell(Kind::HurtByEffect, side, effect);
    event.amount = damage;
    if (effect != Leech || !Vitals::IsAlive(opponent)) return;
    event.otherAmount = Vitals::ChangeHP(opponent, damage);
    // Tell was called before the opponent was healed, so its box has to be put in afterwards.
    event.boxes[static_cast<size_t>(Other(side))] = battle_.Box(Other(side));
}

void EndOfTurn::Heal(BattleSide side, EffectType effect, int32_t percent) {
    Unit& unit = battle_.Fielded(side);
    const int32_t healed = Vitals::ChangeHP(unit, std::max(Vitals::Percent(unit.GetMaxHP(), percent), 1));
    Tell(Kind::HealedByEffect, side, effect).amount = healed;
}

BattleEvent& EndOfTurn::Tell(Kind kind, BattleSide side, EffectType effect) {
    BattleEvent& event = battle_.TellWithBox(events_, kind, side);
    event.effect = effect;
    return event;
}

// Filed under the player's side, but it carries the boxes of both.
void EndOfTurn::TellBoxes(Kind kind) {
    battle_.Tell(events_, kind, BattleSide::Player).boxes = battle_.Boxes();
}
