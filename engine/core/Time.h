#pragma once

#include <cstdint>

// The game's clock. It only moves between frames, so everything in one frame reads the same time.
class Time {
  public:
    // The frame's duration in seconds, at most 0.1.
    static float Delta() { return delta_; }
    // Game time since the start, in seconds.
    static double Now() { return now_; }
    static int64_t Frame() { return frame_; }
    // Counts thirtieths of a second. What moves gently by itself, trees in the wind or a glow, is drawn with this:
    // often nothing else has changed in the frames between, and they cost nothing.
    static int64_t GentleStep() { return static_cast<int64_t>(now_ * GentleRate + 0.25); }
    static constexpr int GentleRate = 30;
    // For how many fixed steps this frame stands. There are 50 a second.
    static int FixedSteps() { return fixedSteps_; }

    // Frames a second that the edition aims at. Motions that count frames follow TargetTicks(): how many ticks of that
    // rate this frame stands for.
    static int TargetRate() { return targetRate_; }
    static void SetTargetRate(int framesPerSecond) { targetRate_ = framesPerSecond; }
    static int TargetTicks() { return targetTicks_; }

    // Begins a frame. Called by the frame loop and by tests that drive time themselves.
    static void Advance(double seconds);
    // The next frame counts as one ordinary frame, so that no animation skips its beginning after a long load.
    static void ForgiveNextFrame() { forgive_ = true; }
    static void Reset();

  private:
    static int TakeWhole(double& rest, double more);

    static float delta_;
    static double now_;
    static int64_t frame_;
    static int targetRate_;
    static int targetTicks_;
    static int fixedSteps_;
    static double tickRest_;
    static double fixedRest_;
    static bool forgive_;
};
