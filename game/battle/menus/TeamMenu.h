#pragma once

#include <functional>

#include "game/battle/menus/SideWindow.h"
#include "game/battle/scene/BattlePart.h"

class Unit;

// The choice of who comes to the field: freely, or because the creature there has fainted.
class TeamMenu : public Registered<TeamMenu, BattlePart> {
  public:
    using Action = std::function<void()>;

    void PartyButtonPressed();
    void OpenForced();
    void Close();
    void UpdateControl();
    void PartySlotPressed(int32_t index);

    // The window alone, which the items borrow too. `next` is the status when it has arrived.
    void OpenTeamView(SideWindow::Side side, BattleUIStatus next);
    void CloseTeamView(SideWindow::Side to, float seconds, Action done);
    // The place that the player has chosen in this frame; -1 for none.
    int32_t GetPressedSlot() const;

  private:
    void Open(BattleUIStatus next);
    int32_t FirstWhoCanFight() const;
    void SayWhyNot(Unit& unit);
};
