#pragma once

#include "Background.h"

// What the foundation itself does during start-up: the texts of the device's language, sounds, buttons, fonts.
struct FoundationSteps {
    static void AddToStartup();
    // The first read from a pack takes as long as several frames. A worker does it for each, while the title comes up.
    static Background::Batch WarmUpPacks();
};
