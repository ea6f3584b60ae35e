#pragma once

#include <deque>
#include <optional>

#include "game/battle/rules/BattleEvent.h"
#include "game/battle/scene/BattlePart.h"
#include "game/foundation/assets/ReadAhead.h"

// Plays the events that the rules report, one after the other, with the waits and words of their EventStep. When the
// last one is shown and the battle is over, it leads to the exit.
class TurnPlayer : public Registered<TurnPlayer, BattlePart> {
  public:
    // After those that are still to be shown.
    void Play(BattleEvents events);
    bool IsPlaying() const { return isPlaying_; }
    // Keeps assets that were read ahead until the next events have been shown.
    void Hold(ReadAhead assets) { held_.push_back(std::move(assets)); }

  private:
    // How long to wait beyond the step's own time. None: until the handler calls Advance.
    using Wait = std::optional<double>;
    using Handler = Wait (TurnPlayer::*)(const BattleEvent& event);
    static Handler HandlerOf(BattleEvent::Kind kind);

    void Advance();
    bool Present();
    void Announce(const BattleEvent& event);
    void RefreshBoxes(const BattleEvent& event);
    void Finish();

    Wait ShowEntrance(const BattleEvent& event);
    Wait ShowSkill(const BattleEvent& event);
    Wait ShowDamage(const BattleEvent& event);
    Wait ShowHeal(const BattleEvent& event);
    Wait ShowEscape(const BattleEvent& event);
    Wait ShowFaint(const BattleEvent& event);
    Wait AskPlayer(const BattleEvent& event);
    Wait ShowThrow(const BattleEvent& event);
    Wait ShowTaste(const BattleEvent& event);
    Wait ShowCapture(const BattleEvent& event);
    Wait ShowStory(const BattleEvent& event);

    std::deque<BattleEvent> queue_;
    std::vector<ReadAhead> held_;
    bool isPlaying_ = false;
};
