#pragma once

#include "game/menus/older/OlderScreen.h"

// The older choice of a first companion. It asks for an element, and gives the same creature for each.
class ManagerStarterSelection : public Registered<ManagerStarterSelection, OlderScreen> {
  public:
    static void Declare(Fields<ManagerStarterSelection>& fields);

    void Open(const std::string& subject) override;
    void StarterButtonPressed(const std::string& element);
    void YesButtonPressed();
    void NoButtonPressed();

    std::string unitSystemNameToReceive;  // the chosen element

    Ref<Object> buttonsContainer, headerWindowRT, platformRT, finalButtonsRT;
    std::vector<Ref<Object>> mainButtons;

  private:
    void ShowButtons(double firstSeconds, double furtherSeconds);
};
