#pragma once

#include "engine/graphics/Program.h"

// The programs that change a view's picture as a whole, each built when it is first used.
class PassPrograms {
  public:
    // Makes a picture four times as small, every pixel the mean of sixteen.
    static const Program& Shrink();
    // Keeps of a picture what is bright. Wants "limits": threshold, knee, most, 0.
    static const Program& Brighten();
    // Blurs along one line. Wants "way": the distance of the samples, in parts of the picture.
    static const Program& Blur();
    static const Program& Copy();

    // The last pass, which puts everything together; only what is asked for costs time.
    enum Part : uint32_t {
        Blurred = 1,   // wants "blur": strength
        Blooming = 2,  // wants "bloom": colour and strength
        Shifted = 4,   // wants "aberration": strength
        Graded = 8,    // wants "red", "green", "blue": rows that give a new colour from the old one and 1
        Framed = 16,   // darker towards the edges; wants "frame": strength
        PartCount = 32
    };
    static const Program& Finish(uint32_t parts);

    static void Stop();  // before the context goes
};
