#pragma once

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

// Buttons for testing on a phone, where there is no keyboard. `lumoran --show ui-mobile-debug-buttons` starts a game
// with them.
class MobileDebugButtons : public Registered<MobileDebugButtons> {
  public:
    static void Declare(Fields<MobileDebugButtons>& fields);

    void Toggle() { menu->SetActive(!menu->IsActive()); }
    void Button1();  // map tour
    void Button2();  // unload assets
    void Button3();  // frame counter
    void Button4();  // unlink account
    void Button5();  // corrupt cloud
    void Button6();  // saves 3 and 4
    void Button7();  // print purchases
    void Button8();  // clear purchases
    void Button9();  // delete cloud

    Ref<Object> menu;

    void Created() override;
};
