#pragma once

#include <cstdint>

// Which numbers story switches can have. Saved games keep those from the first to the last. The free ones are for
// additions: neither the game nor its own story uses them.
struct SwitchNumbers {
    static constexpr int32_t First = -200, Last = 2000;
    static constexpr int32_t FirstFree = 1100, LastFree = 1299;
};
