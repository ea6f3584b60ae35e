/*
 * Mixes whole-number places and a seed into repeatable numbers, keeping no state between calls. At
 * scales a hash, Soft blends the four corners around a point, and Wide adds three layers of Soft.
 */
#include "tools/places/Noise.h"

#include <cmath>

uint32_t Noise::Hash(int x, int y, int seed) {
    uint32_t h = static_cast<uint32_t>(x) * 0x9e3779b1u ^ static_cast<uint32_t>(y) * 0x85ebca6bu ^
                 static_cast<uint32_t>(seed) * 0xc2b2ae35u;
    h = (h ^ h >> 15) * 0x2c1b3c6du;
    h = (h ^ h >> 12) * 0x297a2d39u;
    return h ^ h >> 15;
}

float Noise::At(int x, int y, int seed) {
    // Dropping 8 bits leaves 24, which a float holds exactly, so the result stays below 1.
    return static_cast<float>(Hash(x, y, seed) >> 8) / 16777216.0f;
}

float Noise::Soft(float x, float y, int seed) {
    const float left = std::floor(x), top = std::floor(y);
    const int column = static_cast<int>(left), row = static_cast<int>(top);
    const auto ease = [](float t) { return t * t * (3 - 2 * t); };
    const float across = ease(x - left), down = ease(y - top);
    const float above = At(column, row, seed) * (1 - across) + At(column + 1, row, seed) * across;
    const float below = At(column, row + 1, seed) * (1 - across) + At(column + 1, row + 1, seed) * across;
    return above * (1 - down) + below * down;
}

float Noise::Wide(float x, float y, int seed) {
    // The weights 4, 2 and 1 add up to 7.
    return (Soft(x, y, seed) * 4 + Soft(x * 2.1f, y * 2.1f, seed + 1) * 2 + Soft(x * 4.3f, y * 4.3f, seed + 2)) / 7;
}
