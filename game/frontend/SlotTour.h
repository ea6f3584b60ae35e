#pragma once

// Steps of tours that prepare save slots and the disk below them, so that the ways into a game can be walked with all
// they may hold.
struct SlotTour {
    static void AddSteps();
};
