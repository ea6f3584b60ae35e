/*
 * Declares the class that resolves one turn for a battle and an event list owned by others.
 * Resolve is the way in; behind it stands a private method for each kind of action that does
 * something, and helpers that carry a skill from its checks to its outcome.
 */
#pragma once

#include "game/battle/rules/BattleAction.h"
#include "game/battle/rules/BattleEvent.h"
#include "game/battle/rules/BattleState.h"

// One turn: both actions in their order, then what lasting effects do. Everything happens at once; the events tell it.
class Showdown {
  public:
    enum class Result { TurnIsOver, PlayerEscaped, EnemyEscaped };

    // Keeps references to both, so they must outlive this object.
    Showdown(BattleState& battle, BattleEvents& events) : battle_(battle), events_(events) {}

    Result Resolve(BattleAction player, BattleAction enemy);

  private:
    using Kind = BattleEvent::Kind;

    void DropActionsAgainstTheFallen(BattleAction& player, BattleAction& enemy) const;
    BattleSide FirstOf(const BattleAction& player, const BattleAction& enemy) const;
    float SpeedOf(BattleSide side, const DatabaseSkills::Entry& skill) const;
    // False when nobody may act any more in this turn.
    bool Act(BattleSide side, const BattleAction& action);

    void UseSkill(BattleSide side, const DatabaseSkills::Entry* skill);
    const DatabaseSkills::Entry* Redirect(BattleSide side, const DatabaseSkills::Entry* skill);
    bool IsHeldBack(BattleSide side, const DatabaseSkills::Entry& skill);
    EffectType WhatHoldsBack(BattleSide side, const DatabaseSkills::Entry& skill);
    bool HurtsItself(BattleSide side);
    void Execute(BattleSide side, const DatabaseSkills::Entry& skill);
    void Apply(const DatabaseSkills::Entry& skill, SkillExecutionOutcome& outcome) const;

    void Summon(BattleSide side, int32_t index);
    void UseItem(BattleSide side, const BattleAction& action);
    void Escape(BattleSide side);
    void Rest(BattleSide side);

    BattleState& battle_;
    BattleEvents& events_;
    // Nothing sets it back after an escape, so make a new object for each turn.
    Result result_ = Result::TurnIsOver;
};
