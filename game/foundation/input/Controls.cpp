#include "game/foundation/input/Controls.h"

#include "game/core/Configuration.h"

// The four buttons on a controller's right are called by their place: A right, B below, X above, Y left. Phones and the
// Switch confirm with the right one, so there K stands for it; on desktops the keys lie as the buttons do, and K
// confirms from below.
std::vector<Input::Binding> Controls() {
    const bool isPhone = Configuration::IsGameplayPlatformMobile();
    const bool liesAsButtons = !isPhone && Configuration::PLATFORM != "console-switch";
    using Keys = std::vector<std::string>;
    using Parts = std::vector<std::string>;
    const Keys confirm{"K", "Space", "Return"};
    // On phones Escape is the system's own back key.
    const Keys back = isPhone ? Keys{"Escape", "L", "Backspace"} : Keys{"L", "Backspace", "Escape"};
    // These consoles ask for nothing but their own buttons.
    const bool onlyButtons = liesAsButtons && !Configuration::IsGameplayPlatformStandalone();
    const Keys confirmButton = onlyButtons ? confirm : Keys{"K"}, backButton = onlyButtons ? back : Keys{"L"};
    // The Switch has a plus and a minus, where others press the sticks in.
    const bool hasSigns = Configuration::PLATFORM == "console-switch";
    const Parts right{"b"}, below{"a"};
    const Parts minus = hasSigns ? Parts{"back", "leftstick"} : Parts{"leftstick", "back"};
    const Parts plus = hasSigns ? Parts{"start", "rightstick"} : Parts{"rightstick"};
    return {
        {"ACTION", confirm, liesAsButtons ? below : right},
        {"BACK", back, liesAsButtons ? right : below},
        {"MENU", {"I", "Tab"}, {"y", "start"}},
        {"DPAD-UP", {"W", "Up"}, {"dpup"}},
        {"DPAD-DOWN", {"S", "Down"}, {"dpdown"}},
        {"DPAD-LEFT", {"A", "Left"}, {"dpleft"}},
        {"DPAD-RIGHT", {"D", "Right"}, {"dpright"}},
        {"RPAD-A", liesAsButtons ? backButton : confirmButton, right},
        {"RPAD-B", liesAsButtons ? confirmButton : backButton, below},
        {"RPAD-X", {"I"}, {"y"}},
        {"RPAD-Y", {"J"}, {"x"}},
        {"SHOULDER-LEFT", {"Q"}, {"leftshoulder"}},
        {"SHOULDER-RIGHT", {"E"}, {"rightshoulder"}},
        {"MINUS", {"U", "-"}, minus},
        {"PLUS", {"O", "="}, plus},
        {"L3", {"U", "-"}, {"leftstick"}},
        {"R3", {"O", "="}, {"rightstick"}},
        {"TRIGGER", {}, {"lefttrigger", "righttrigger"}},  // means nothing, but is any button as well
        {"DEVELOPER-CONSOLE", {"F1"}, {}},
    };
}
