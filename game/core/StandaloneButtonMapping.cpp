/*
 * Finds the key for a controller button by its place in a table, then the text for that key.
 */
#include "game/core/StandaloneButtonMapping.h"

#include <iterator>

#include "engine/core/Log.h"
#include "game/core/GameWindow.h"

namespace {

// Same order as ButtonType: R_PAD_LEFT has the value 7 and so gets "J".
constexpr std::string_view defaultKeyboardMapping[] = {"W", "S", "D", "A", "I", "K", "L",
                                                       "J", "Q", "E", "-", "=", "U", "O"};

}  // namespace

std::string_view StandaloneButtonMapping::GetKeyboardCodeForJoystickButton(ButtonType button) {
    const auto index = static_cast<size_t>(button);
    if (index < std::size(defaultKeyboardMapping)) return defaultKeyboardMapping[index];
    Log::Error("No KeyCode mapping for button {} found!", index);
    return "";
}

std::string StandaloneButtonMapping::GetTextForKeyboardCode(std::string_view key) {
    // An empty answer falls back to the key's own name.
    const std::string printed = GameWindow::link->nameOfKey(key);
    return printed.empty() ? std::string(key) : printed;
}
