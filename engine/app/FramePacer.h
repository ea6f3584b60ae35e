#pragma once

#include <chrono>

// Keeps the frames evenly apart, at the rate that the edition aims at or, when the display can't show that evenly, at
// the display's own.
class FramePacer {
  public:
    // The frames a second to aim at: a whole number of the display's pictures for each, at most 60 or, when that is all
    // that the display shows, a quarter more than the target.
    static double RateFor(int target, double display);

    // Between drawing and presenting: waits until the frame's turn. A picture that will be presented is held back by
    // the display itself for the last bit of the way.
    void WaitForTurn(bool willPresent);
    // How long the frame took, in seconds, free of the small differences between real frames.
    double EndFrame();
    // What a frame may take, in seconds.
    double Wanted() const { return 1 / rate_; }

  private:
    using Clock = std::chrono::steady_clock;
    Clock::time_point last_ = Clock::now();  // when the last frame ended
    Clock::time_point deadline_ = last_;     // when it was due
    double rate_ = 60;
    int tooSoon_ = 0;  // presented frames in a row that the display did not hold back
};
