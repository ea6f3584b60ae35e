#pragma once

#include <string_view>
#include <vector>

#include "game/battle/menus/SideWindow.h"
#include "game/ui/widgets/WidgetContainerItemsOSA.h"
#include "game/ui/widgets/WidgetInfoItem.h"

// The window with the items of one category in a battle, and the card of the one under the cursor. On the right it lies
// low, so that the opponent can still be seen.
class ItemsControllerBattle : public Registered<ItemsControllerBattle, SideWindow> {
  public:
    static void Declare(Fields<ItemsControllerBattle>& fields);

    void Show(std::string_view category, Side from, float delay, float seconds, Action done);
    void Hide(Side to, float seconds, Action done);
    // From the next Show on, list and card stand on the right above the box in which the lesson speaks.
    void SetRoomForSpeech(bool isNeeded) { leavesRoom_ = isNeeded; }
    void UpdateControl();
    // By the action button, or by a second tap on the cell under the cursor.
    bool IsConfirmed();
    bool ConsumeMobileTriggerAction() { return osa_inventory->ConsumeMobileTriggerAction(); }
    const DatabaseItems::Entry* GetCurrentItem() const { return osa_inventory->GetCurrentItem(); }
    // It is pale while another window has the input.
    void ActivateWindow();
    void DeactivateWindow();

    // The cursor may have moved. Whoever follows it clears this.
    bool dirtySelection = false;

    Ref<WidgetInfoItem> info;
    Ref<WidgetContainerItemsOSA> osa_inventory;
    Ref<Object> empty, itemsWindow, grid;
    std::vector<Vec2> gridPlaces, infoPlaces;  // on the left, on the right, and above speech

  private:
    void CursorChanged();
    void RefreshInfo();

    bool leavesRoom_ = false;
};
