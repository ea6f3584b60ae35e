#pragma once

#include <stdexcept>

// Thrown inside the reading of a saved game by whoever finds something that can't be right, and caught by the game
// state, which then refuses the whole save. Half a game would be worse than none: it would be written over the good
// one.
struct DamagedSave : std::runtime_error {
    using std::runtime_error::runtime_error;
};
