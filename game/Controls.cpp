#include "Controls.h"

// The four buttons on a controller's right are called by their place: A right, B below, X above, Y left. K confirms and
// L goes back, so they stand for A and B.
std::vector<Input::Binding> Controls() {
    return {
        {"ACTION", {"K", "Space"}, {}},
        {"BACK", {"L", "Backspace"}, {}},
        {"MENU", {"I", "Return"}, {"y", "start"}},
        {"DPAD-UP", {"W", "Up"}, {"dpup"}},
        {"DPAD-DOWN", {"S", "Down"}, {"dpdown"}},
        {"DPAD-LEFT", {"A", "Left"}, {"dpleft"}},
        {"DPAD-RIGHT", {"D", "Right"}, {"dpright"}},
        {"RPAD-A", {"K"}, {"b"}},
        {"RPAD-B", {"L"}, {"a"}},
        {"RPAD-X", {"I"}, {"y"}},
        {"RPAD-Y", {"J"}, {"x"}},
        {"SHOULDER-LEFT", {"Q"}, {"leftshoulder"}},
        {"SHOULDER-RIGHT", {"E"}, {"rightshoulder"}},
        {"MINUS", {"U", "-"}, {"back", "leftstick"}},
        {"PLUS", {"O", "="}, {"rightstick"}},
        {"L3", {}, {"leftstick"}},
        {"R3", {}, {"rightstick"}},
        {"DEVELOPER-CONSOLE", {"F1"}, {}},
    };
}
