#pragma once

#include "game/data/DatabaseItems.h"
#include "game/menus/older/OlderScreen.h"

// The older bag: items by category, and medicine that is given to a creature of the party.
class ManagerInventory : public Registered<ManagerInventory, OlderScreen> {
  public:
    static void Declare(Fields<ManagerInventory>& fields);

    void Open(const std::string& subject) override;
    void CategoryButtonPressed(const std::string& name);
    void ItemButtonPressed(const DatabaseItems::Entry& item);
    void PartyUnitSlotPressed(int32_t index);
    void ExitButtonPressed();

    const DatabaseItems::Entry* itemToApply = nullptr;  // while the usage window is open

    Ref<ListView> itemScrollView;
    Ref<Object> categoryButtons, itemUsageWindow, noItemsWindow;
    std::vector<Ref<PartyUnitSlot>> partySlots;
    Ref<FaderLayer> fader;

  private:
    void RequestClose(MapScreens& screens) override { screens.InventoryRequestsClose(*this); }
    void LoadCategory();
    void CloseUsageWindow();

    std::string category_ = "consumable";
};
