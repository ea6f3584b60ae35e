#pragma once

// For a screen that can't attend to its player for a moment, as while a list glides to its cursor.
class BusyMoment {
  public:
    // Once a frame, for as long as it takes: what has been pressed in this frame counts as pressed in the next one.
    static void PostponePresses();
};
