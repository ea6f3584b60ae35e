#pragma once

// A step of tours that prepares save slots, so that the ways into a game can be walked with all they may hold.
struct SlotTour {
    static void AddSteps();
};
