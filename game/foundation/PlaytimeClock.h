#pragma once

// Counts the seconds that are played, on maps as in battles. It stands still while the window is minimized.
class PlaytimeClock {
  public:
    // Once a frame. Whether another second of the game that is played is over; at most one is.
    bool Tick();

  private:
    float timer_ = 0;
};
