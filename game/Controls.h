#pragma once

#include <vector>

#include "Input.h"

// Which keys and which parts of a controller press the game's buttons.
std::vector<Input::Binding> Controls();
