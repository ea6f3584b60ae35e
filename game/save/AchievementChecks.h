#pragma once

#include "game/core/UpwardLink.h"

// Whoever changes something that an achievement may depend on says so here, to the pump that checks them about once a
// second.
struct AchievementChecks {
    UpwardCall<void()> wantToCheckSwitches;
    UpwardCall<void()> wantToCheckVariables;
    static UpwardLink<AchievementChecks> link;
};
inline UpwardLink<AchievementChecks> AchievementChecks::link{"AchievementChecks"};
