#pragma once

#include "game/battle/rules/BattleEvent.h"
#include "game/battle/rules/BattleState.h"

// What lasting effects do to both creatures on the field at the end of a turn, and how they run out.
class EndOfTurn {
  public:
    EndOfTurn(BattleState& battle, BattleEvents& events) : battle_(battle), events_(events) {}

    void Resolve();

  private:
    using Kind = BattleEvent::Kind;

    void Work(BattleSide side);
    void TireBoth();
    void WorkIllness(BattleSide side);
    void WorkOthers(BattleSide side);
    void WorkSeeds(BattleSide side);
    void Hurt(BattleSide side, EffectType effect, int32_t percent);
    void Heal(BattleSide side, EffectType effect, int32_t percent);
    BattleEvent& Tell(Kind kind, BattleSide side, EffectType effect);
    void TellBoxes(Kind kind);

    BattleState& battle_;
    BattleEvents& events_;
};
