#pragma once

#include <deque>
#include <functional>

#include "game/battle/rules/BattleEnd.h"
#include "game/battle/scene/BattlePart.h"
#include "game/ui/parts/FaderLayer.h"

// The ways out of a battle: through the screens that follow a victory or a capture, or through a fade, to the host.
class BattleExits : public Registered<BattleExits, BattlePart> {
  public:
    static void Declare(Fields<BattleExits>& fields) { fields("screenFader", &BattleExits::screenFader); }

    // When its last event has been shown. Only the first call counts.
    void Leave(const BattleEnd& end);

    Ref<FaderLayer> screenFader;

  private:
    struct Fade {
        Color color{0, 0, 0, 1};
        double before = 0, seconds = 0, after = 0;
    };
    void FadeOut(const Fade& fade, std::function<void()> then);

    void ShowPostBattle();
    void ShowNextEvolution();
    void EscapeFromBattle();
    void ShowDefeat(const BattleEnd& end);
    void EndStory();
    void StartCaptureScene(const Unit& captured);

    // A battle without a track of its own may be fought to that of the battle before it.
    enum class Music { Stops, StopsIfItsOwn, GoesOn };
    void Exit(Music music);

    bool isLeaving_ = false;
    std::deque<UnitPtr> evolving_;
};
