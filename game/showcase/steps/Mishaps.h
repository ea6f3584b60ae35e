#pragma once

#include <optional>

#include "engine/core/Routine.h"
#include "tools/battle/Tactician.h"

// What may go wrong on a journey, brought about on purpose, to show that the story goes on after it. Each routine runs
// beside the tour until its end.
struct Mishaps {
    // The first battle against every tamer and boss is lost; before that the hero runs from those who allow it.
    static Routine LoseToEverybody();
    // How the present battle is to end for that; none when the pilot may do its best.
    static std::optional<Tactician::Aim> PresentAim();

    // Whenever the game has saved by itself, it is given up and its slot loaded.
    static Routine RestartFromEverySave();
};
