#pragma once

#include <string>

#include "Options.h"

// The way from the command line to the first scene.
struct Boot {
    static void ChooseEdition(const Options& options);
    // `scene`: another one than the game's own.
    static void EnterFirstScene(const std::string& scene);
};
