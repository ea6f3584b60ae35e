#pragma once

#include <vector>

#include "engine/input/Input.h"

// Which keys and which parts of a controller press the game's buttons, on the present edition.
std::vector<Input::Binding> Controls();
