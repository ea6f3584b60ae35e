#pragma once

#include "game/core/UpwardLink.h"

// Tells the player what came of each attempt to write a slot.
struct SaveReport {
    UpwardCall<void(bool succeeded)> show;
    static UpwardLink<SaveReport> link;
};
inline UpwardLink<SaveReport> SaveReport::link{"SaveReport"};
