#pragma once

// One frame after another, always in the same order. It needs no window, so tests run whole frames.
class FrameLoop {
  public:
    // `seconds`: how long the frame lasts.
    static void RunFrame(double seconds);
};
