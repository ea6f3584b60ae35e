#pragma once

#include "engine/core/Routine.h"
#include "tools/battle/Tactician.h"

// Plays a battle and the screens after it through their real menus: by touch on phones, with buttons elsewhere. What to
// do is the Tactician's choice. It looks at the screen anew for every move, so it can take over at any moment.
struct BattlePilot {
    using Aim = Tactician::Aim;
    // What becomes of a catch when the party is full.
    enum class Newcomer { IntoTheBoxes, ReplacesWeakest };

    // From the first shutter until the map is back.
    static bool IsNeeded();
    // One press or tap, or a moment of waiting.
    static Routine Move(Aim aim = Aim::Win, Newcomer newcomer = Newcomer::IntoTheBoxes);
};
