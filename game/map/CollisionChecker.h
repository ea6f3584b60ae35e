#pragma once

#include <cstdint>
#include <string_view>

// Which tiles can be entered on foot. Some are open only on certain sides, such as ledges that one can jump down but
// not climb.
class CollisionChecker {
  public:
    // By the tile's own number alone.
    static bool IsOpen(std::string_view headingDirection, int32_t tileCode);
    // Also counts water of the present game's map that is frozen at the moment.
    static bool Verify(std::string_view headingDirection, int32_t tileCode, int32_t x, int32_t y);
};
