/*
 * Gives smooth noise by hashing the corners of a grid of unit cubes and blending the eight around
 * a point. Nothing is stored, so equal arguments give equal values in every frame. Only the third
 * axis can wrap, which is why callers put their motion there.
 */
#include "tools/effects/EffectNoise.h"

#include <cmath>
#include <cstdint>

namespace {

float Corner(int x, int y, int z, int seed) {
    // Unsigned arithmetic may overflow freely, and negative corners convert in a defined way. The
    // top 24 bits fit a float exactly, so the result is from 0 up to just below 1.
    uint32_t h = static_cast<uint32_t>(x) * 0x8da6b343u ^ static_cast<uint32_t>(y) * 0xd8163841u ^
                 static_cast<uint32_t>(z) * 0xcb1ab31fu ^ static_cast<uint32_t>(seed) * 0x9e3779b9u;
    h = (h ^ h >> 15) * 0x2c1b3c6du;
    h = (h ^ h >> 12) * 0x297a2d39u;
    return static_cast<float>((h ^ h >> 15) >> 8) / 16777216.0f;
}

// Flat at both ends, so no creases show where two cells meet.
float Smooth(float t) {
    return t * t * (3 - 2 * t);
}

float Mix(float a, float b, float t) {
    return a + (b - a) * t;
}

int Wrap(int value, int period) {
    // The remainder of a negative value is negative in C++, hence the second step: -1 with period
    // 4 gives 3.
    return period == 0 ? value : ((value % period) + period) % period;
}

}  // namespace

float EffectNoise::At(float x, float y, float z, int period, int seed) {
    const float fx = std::floor(x), fy = std::floor(y), fz = std::floor(z);
    const int ix = static_cast<int>(fx), iy = static_cast<int>(fy), iz = static_cast<int>(fz);
    const float tx = Smooth(x - fx), ty = Smooth(y - fy), tz = Smooth(z - fz);
    const auto plane = [&](int k) {
        return Mix(Mix(Corner(ix, iy, k, seed), Corner(ix + 1, iy, k, seed), tx),
                   Mix(Corner(ix, iy + 1, k, seed), Corner(ix + 1, iy + 1, k, seed), tx), ty);
    };
    // Both planes are wrapped. With period 3, z = 2.5 blends plane 2 with plane 0, which closes
    // the loop.
    return Mix(plane(Wrap(iz, period)), plane(Wrap(iz + 1, period)), tz);
}

float EffectNoise::Rough(float x, float y, float z, int period, int seed) {
    // The weights add up to 1, which keeps the range. The finer layer leaves z unscaled, since
    // otherwise the period would no longer fit it.
    return At(x, y, z, period, seed) * 0.65f + At(x * 2.1f, y * 2.1f, z, period, seed + 7) * 0.35f;
}
