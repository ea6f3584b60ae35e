#pragma once

#include <functional>

#include "game/battle/scene/BattlePart.h"
#include "game/data/DatabaseItems.h"
#include "game/save/creature/Unit.h"

// The choice of an item from the bag, and then of who gets it.
class ItemsMenu : public Registered<ItemsMenu, BattlePart> {
  public:
    // The custom game mode may have a word to say first.
    void ItemsButtonPressed();
    void RequestInventoryClose(float seconds);
    void CloseInventoryMenu() {}  // the battle closes its own list
    void UpdateList();
    void UpdateTarget();
    void LeaveTarget();

  private:
    void Open();
    void ApplyTo(int32_t index);
    void ShowPreview(const Unit& unit);
    void CloseItemView(float seconds, std::function<void()> then);

    const DatabaseItems::Entry* itemToApply_ = nullptr;
};
