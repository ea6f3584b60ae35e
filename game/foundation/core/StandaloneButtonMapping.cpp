/*
 * Looks up a button's key with its enum value as the index, so the table must keep the order of
 * ButtonType.
 */
#include "StandaloneButtonMapping.h"

#include <iterator>

#include "Log.h"

namespace {

constexpr std::string_view keys[] = {"W", "S", "D", "A", "I", "K", "L", "J", "Q", "E", "-", "=", "U", "O"};

}  // namespace

std::string_view StandaloneButtonMapping::GetKeyboardCodeForJoystickButton(ButtonType button) {
    const auto index = static_cast<size_t>(button);
    if (index < std::size(keys)) return keys[index];
    Log::Error("No KeyCode mapping for button {} found!", index);
    return "";
}
