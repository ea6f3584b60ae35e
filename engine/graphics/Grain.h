#pragma once

#include <cstdint>
#include <vector>

// A small picture of noise, from which the looks make frost, clouds, flames and grains. It repeats without a seam and
// is always the same. Red: clouds; green: single grains; blue: wide clouds; alpha: threads.
class Grain {
  public:
    static constexpr int Side = 128;
    static std::vector<uint32_t> Make();
    // Puts it into graphics memory, bound to a texture unit for good.
    static uint32_t MakeTexture(int unit);
};
