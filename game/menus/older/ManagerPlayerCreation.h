#pragma once

#include "engine/interface/TextField.h"
#include "game/menus/older/OlderScreen.h"

// The older prompt for the hero's name, which either of two buttons confirms.
class ManagerPlayerCreation : public Registered<ManagerPlayerCreation, OlderScreen> {
  public:
    static void Declare(Fields<ManagerPlayerCreation>& fields);

    void Open(const std::string& subject) override;
    void GenderButtonPressed(const std::string& gender);

    Ref<Object> genderButtons;  // its children are named "MALE" and "FEMALE"
    Ref<TextField> nameField;
    Ref<FaderLayer> fader;
};
