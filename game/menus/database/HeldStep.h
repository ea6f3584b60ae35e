#pragma once

// Up and down for a list that is too long to be gone through press by press: a direction that is held repeats.
class HeldStep {
  public:
    // Once a frame. 1 for down, -1 for up, else 0.
    int Take();

  private:
    float secondsUntilRepeat_ = 0;
    int direction_ = 0;  // of the press that is still held
};
