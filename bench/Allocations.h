#pragma once

#include <cstdint>

// How often the program has asked for memory with `new`. A steady frame shouldn't at all.
class Allocations {
  public:
    static int64_t Count();
};
