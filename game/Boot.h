#pragma once

#include "engine/app/Options.h"

// The way from the command line to the first scene.
struct Boot {
    // False, with the names that there are, when nobody knows the wanted edition.
    static bool ChooseEdition(const Options& options);
    // The title's road, one scene of its own, or straight into a new or saved game.
    // Without the game's base files there is none: false, and the program ends with a message of the system's own.
    static bool EnterFirstScene(const Options& options);
};
