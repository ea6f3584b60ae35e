#pragma once

#include "engine/core/Routine.h"

// Chooses who goes first, on the team's page of the pause menu. The hero must be free to open it.
struct TeamPilot {
    enum class Leader {
        Strongest,
        // Who goes first gets most of the experience, so this raises the best few of the party evenly.
        Learner,
    };
    static Routine PutFirst(Leader leader);
};
