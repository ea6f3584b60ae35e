#pragma once

#include <string_view>

// Names of story variables that more than one place works with.
namespace VariableKeys {

// Above 0 once everybody has fallen under permadeath, until the player has been told that the rule is gone.
constexpr std::string_view LostChallenge = "lost_challenge";

}  // namespace VariableKeys
