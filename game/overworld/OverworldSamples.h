#pragma once

// How the screens above the map are shown with sample data.
struct OverworldSamples {
    static void Add();
};
