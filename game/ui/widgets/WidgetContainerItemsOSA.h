#pragma once

#include <functional>

#include "game/save/Inventory.h"
#include "game/ui/lists/OSAUIMenuInventory.h"
#include "game/ui/widgets/UIWidget.h"

// The items of one category as a grid, three in a line. On phones a first tap moves the cursor, a second one on the
// same item chooses it.
class WidgetContainerItemsOSA : public Registered<WidgetContainerItemsOSA, UIWidget> {
  public:
    static void Declare(Fields<WidgetContainerItemsOSA>& fields);

    struct Options {
        bool retainIndex = false;     // the cursor stays, even beyond the end
        bool showEmptyFirst = false;  // "none of them" as the first choice
    };
    void Refresh(const Inventory& inventory, std::string_view category, const Options& options);
    void RefreshCursor();
    void UpdateControl();
    // Whether an item was chosen by a tap; true once.
    bool ConsumeMobileTriggerAction() { return std::exchange(WasMobileActionTriggeredLastFrame, false); }
    const DatabaseItems::Entry* GetCurrentItem() const;  // none for the empty choice
    OSAUIMenuInventory& GetOSA() const { return *osa_list; }

    std::function<void()> action_cursorMoved, action_itemChosen;
    bool WasMobileActionTriggeredLastFrame = false;

    Ref<OSAUIMenuInventory> osa_list;
    SpritePtr emptySprite;  // of the empty choice; may be missing

    void Created() override;
    void Enabled() override { WasMobileActionTriggeredLastFrame = false; }
    void Disabled() override { WasMobileActionTriggeredLastFrame = false; }

  private:
    int32_t FindTapped() const;  // -1 for none
    int32_t index_ = 0;
};
