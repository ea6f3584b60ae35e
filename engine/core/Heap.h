#pragma once

#include <cstdint>

// The memory that the program has taken. The game is linked with jemalloc, which gives back what was freed; everything
// else uses the C library's heap.
class Heap {
  public:
    static int64_t BytesInUse();
    // What the system has given the program, files and libraries included.
    static int64_t ResidentBytes();
    // From here on it grows in small steps. Large pages halve the work of starting, but in the long run they hold on to
    // much that was freed.
    static void UseSmallPages();
};
