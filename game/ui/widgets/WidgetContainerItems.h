/*
 * Declares an item grid that reports to its owner through two callbacks. The owner fills it with
 * Refresh, opens it to input with ActivateControl and then calls UpdateControl. Inside a callback
 * it reads the entry under the cursor with GetCurrentItem.
 */
#pragma once

#include <functional>
#include <vector>

#include "engine/scene/Canvas.h"
#include "game/save/Inventory.h"
#include "game/ui/widgets/UIWidget.h"
#include "game/ui/widgets/WidgetSlotItem.h"

// The older grid of items, with as many cells as its layout has. It shows what fits.
class WidgetContainerItems : public Registered<WidgetContainerItems, UIWidget> {
  public:
    static void Declare(Fields<WidgetContainerItems>& fields);

    // With retainIndex the cursor keeps its index, even past the new end.
    void Refresh(const Inventory& inventory, std::string_view category, bool retainIndex, bool showEmptyFirst);
    void RefreshCursor();
    void ActivateControl() { SetControllable(true); }
    void DeactivateControl() { SetControllable(false); }
    void UpdateControl();
    const DatabaseItems::Entry* GetCurrentItem() const;

    std::function<void()> action_cursorMoved, action_itemChosen;

    Ref<Object> cursor;
    std::vector<Ref<WidgetSlotItem>> slots;
    Ref<Group> group;

  private:
    void SetControllable(bool isControllable);
    bool IsShown(int32_t index) const {
        return index >= 0 && index < static_cast<int32_t>(currentItemsBeingShown_.size());
    }

    int32_t index_ = 0;
    bool controllable_ = false;
    // Indexed by index_ and rebuilt by each Refresh; null is the empty choice.
    std::vector<const DatabaseItems::Entry*> currentItemsBeingShown_;
};
