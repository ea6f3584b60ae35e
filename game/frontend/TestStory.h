#pragma once

// A game for developers: somewhat ahead in its story, with a strong party, full pockets and two boxes.
struct TestStory {
    // As a player's own games are kept.
    static void WriteToSlot(int slot);
};
