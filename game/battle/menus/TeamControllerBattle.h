#pragma once

#include "SideWindow.h"
#include "WidgetContainerTeam.h"

// The window with the party's cards in a battle.
class TeamControllerBattle : public Registered<TeamControllerBattle, SideWindow> {
  public:
    static void Declare(Fields<TeamControllerBattle>& fields);

    // When it has arrived, the cursor is on the first creature.
    void Show(const Party& party, Side from, float delay, float seconds, Action done, int32_t desiredCursorIndex = 0);
    void Hide(Side to, float seconds, Action done);
    void UpdateControl() { ui_team->UpdateControl(); }

    int32_t GetCursorIndex() const { return ui_team->GetCursorIndex(); }
    WidgetSlotUnit* GetCurrentSlotWidget() const { return ui_team->GetCurrentSlotWidget(); }
    WidgetContainerTeam& GetWidget() const { return *ui_team; }
    int32_t CheckMobileTappedSlotIndex() const { return ui_team->CheckMobileTappedSlot(); }

    Ref<Object> teamWindow;
    Ref<WidgetContainerTeam> ui_team;
};
