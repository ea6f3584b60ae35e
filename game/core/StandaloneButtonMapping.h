#pragma once

#include <string>
#include <string_view>

// The keyboard of the desktop editions: which key stands for each button of a controller, and how hints call it.
// Players can't change it. Keys go by the names that Input knows, and by their place; hints name what is printed there.
class StandaloneButtonMapping {
  public:
    enum class ButtonType {
        D_PAD_UP,
        D_PAD_DOWN,
        D_PAD_RIGHT,
        D_PAD_LEFT,
        R_PAD_UP,
        R_PAD_DOWN,
        R_PAD_RIGHT,
        R_PAD_LEFT,
        SHOULDER_L,
        SHOULDER_R,
        L3,
        R3,
        L3_ALT,
        R3_ALT,
    };
    static constexpr int updateCode = 0;

    // Nothing, with an error line, for a value outside the table.
    static std::string_view GetKeyboardCodeForJoystickButton(ButtonType button);
    static std::string GetTextForKeyboardCode(std::string_view key);
    static std::string GetTextForButtonType(ButtonType button) {
        return GetTextForKeyboardCode(GetKeyboardCodeForJoystickButton(button));
    }
};
