#pragma once

#include "game/battle/menus/SideWindow.h"
#include "game/ui/widgets/WidgetContainerTeam.h"

// The window with the party's cards in a battle.
class TeamControllerBattle : public Registered<TeamControllerBattle, SideWindow> {
  public:
    static void Declare(Fields<TeamControllerBattle>& fields);

    void Show(const Party& party, Side from, float delay, float seconds, Action done, int32_t desiredCursorIndex = 0);
    void Hide(Side to, float seconds, Action done);
    void UpdateControl() { ui_team->UpdateControl(); }
    // On the card of the creature on the field; -1 for none.
    void MarkFighting(int32_t index);

    int32_t GetCursorIndex() const { return ui_team->GetCursorIndex(); }
    WidgetSlotUnit* GetCurrentSlotWidget() const { return ui_team->GetCurrentSlotWidget(); }
    WidgetContainerTeam& GetWidget() const { return *ui_team; }
    int32_t CheckMobileTappedSlotIndex() const { return ui_team->CheckMobileTappedSlot(); }

    Ref<Object> teamWindow, fightingMark;
    Ref<WidgetContainerTeam> ui_team;
};
