#pragma once

#include "game/menus/older/OlderScreen.h"

// The older list of a quest's rewards, which it also pays out. The map is switched off meanwhile.
class ManagerRewardsPopup : public Registered<ManagerRewardsPopup, OlderScreen> {
  public:
    static void Declare(Fields<ManagerRewardsPopup>& fields);

    void Open(const std::string& questID) override;
    bool StopsPlaytime() const override { return true; }
    void OKButtonPressed() { Close(); }

    Ref<Object> windowRT, slotsContainerRT, templateSlot;
};
