#pragma once

// Steps of tours that only the map knows: walking so many tiles, and saved games.
struct MapTour {
    static void AddSteps();
};
