#pragma once

// Draws the eye to the middle of a picture: the nearer to the corners, the darker.
class CornerShade {
  public:
    // Over all of the present target; `strength` from 0 to 1.
    static void Draw(float strength);
    static void Stop();  // before the context goes
};
