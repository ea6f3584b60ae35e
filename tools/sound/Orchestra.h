#pragma once

#include "tools/sound/Loudness.h"
#include "tools/sound/Score.h"

// Plays scores with the sound font.
class Orchestra {
  public:
    static constexpr int Rate = 32000;

    struct Music {
        Recording intro;  // empty without one
        Recording body;
    };
    // A body that loops goes over into its beginning, and an introduction into its body, without a seam.
    static Music Play(const Score& score);
};
