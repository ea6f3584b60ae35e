#pragma once

// What the foundation itself does during start-up: the texts of the device's language, sounds, buttons, fonts.
struct FoundationSteps {
    static void AddToStartup();
};
