#include "Controls.h"

#include "Configuration.h"

namespace {

using Keys = std::vector<std::string>;

}  // namespace

// The four buttons on a controller's right are called by their place: A right, B below, X above, Y left. Phones confirm
// with the right one, so there K stands for it; on desktops the keys lie as the buttons do, and K confirms from below.
std::vector<Input::Binding> Controls() {
    const bool liesAsButtons = !Configuration::IsGameplayPlatformMobile();
    return {
        {"ACTION", {"K", "Space"}, {}},
        {"BACK", {"L", "Backspace"}, {}},
        {"MENU", {"I", "Return"}, {"y", "start"}},
        {"DPAD-UP", {"W", "Up"}, {"dpup"}},
        {"DPAD-DOWN", {"S", "Down"}, {"dpdown"}},
        {"DPAD-LEFT", {"A", "Left"}, {"dpleft"}},
        {"DPAD-RIGHT", {"D", "Right"}, {"dpright"}},
        {"RPAD-A", liesAsButtons ? Keys{"L"} : Keys{"K"}, {"b"}},
        {"RPAD-B", liesAsButtons ? Keys{"K"} : Keys{"L"}, {"a"}},
        {"RPAD-X", {"I"}, {"y"}},
        {"RPAD-Y", {"J"}, {"x"}},
        {"SHOULDER-LEFT", {"Q"}, {"leftshoulder"}},
        {"SHOULDER-RIGHT", {"E"}, {"rightshoulder"}},
        {"MINUS", {"U", "-"}, {"back", "leftstick"}},
        {"PLUS", {"O", "="}, {"rightstick"}},
        {"L3", {"U", "-"}, {"leftstick"}},
        {"R3", {"O", "="}, {"rightstick"}},
        {"DEVELOPER-CONSOLE", {"F1"}, {}},
    };
}
