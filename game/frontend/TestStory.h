#pragma once

// A game for developers: somewhat ahead in its story, with a strong party, full pockets and two boxes.
struct TestStory {
    // In the text form, which can be read and changed by hand.
    static void WriteToSlot(int slot);
};
