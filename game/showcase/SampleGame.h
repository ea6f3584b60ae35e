#pragma once

// A game in the middle of its story, for pictures and tests of screens: a party in all conditions, boxes, a full bag.
struct SampleGame {
    // Becomes the current game. Always the same one.
    static void Begin();
    // In the place of those that are stored: so many creatures of all species, whom the hero has seen then.
    static void FillStorage(int count);
};
