#pragma once

#include <string_view>

#include "engine/graphics/Sprite.h"
#include "engine/input/Input.h"

// The one place that knows which device the player used last, and what the game's buttons are called on it. Whoever
// shows a button names what it does, as Controls lists it ("ACTION", "RPAD-X", "PLUS"), and gets what answers to that
// on the present edition. Layouts do so with the part "sign", texts with a picture such as "<sprite=button-back>"; both
// change by themselves as soon as he takes up another device.
class PlayerDevice {
  public:
    using Kind = Input::Device;

    // What he touched last, fingers and the mouse included, on any edition.
    static Kind LastUsed() { return Input::LastDevice(); }
    // Whose buttons the screens name: on desktops the keyboard's until he uses a controller, on consoles always their
    // own. Phones name none.
    static Kind Shown();

    // While a text is typed, "SUBMIT" and "CANCEL" end it. Nothing for what the device has no button for.
    static SpritePtr PictureOf(std::string_view button);
    static std::string_view WordOf(std::string_view button);

    // Notices that he has taken up another device. Once a frame, before anybody asks.
    static void Update();
    // The edition or its controls are others: the next update makes all signs anew.
    static void Reset();
};
