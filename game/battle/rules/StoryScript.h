#pragma once

#include <optional>

#include "game/battle/rules/BattleAction.h"
#include "game/battle/rules/BattleEvent.h"
#include "game/battle/rules/BattleState.h"
#include "game/battle/rules/StoryStep.h"

// Leads through the battles of the story: what is said between the turns, what changes then, and what the opponent does
// instead of thinking for itself.
class StoryScript {
  public:
    explicit StoryScript(BattleState& battle) : battle_(battle) {}

    // Tells the story of a moment and what follows from it. Without one, turns simply go on.
    StoryStep::Then At(StoryMoment moment, BattleEvents& events);
    // Something is said that has to be confirmed first.
    bool IsLineWaiting() const { return Find(StoryMoment::LineConfirmed) != nullptr; }
    // None when the opponent decides for itself.
    std::optional<BattleAction> EnemyAction() const;

    // In the custom game mode the dragon of the beginning can be anyone, who then fights like everyone.
    static bool IsDragonRandomized(const SaveData& game);

  private:
    const StoryStep* Find(StoryMoment moment) const;
    StoryStep::Then TakeAirshipTurn(BattleEvents& events);
    void DisableInputs();
    void EnableInputs();
    void ChangePhase(const StoryStep::Phase& phase);

    BattleState& battle_;
};
