/*
 * Makes a dye that looks only at a colour's brightness and its place. The brightness is deepened,
 * shifted by a slow wave and used to pick a blend of two neighbouring sky colours, unless a star
 * covers the place. Nothing is stored between calls, so the same seed and place give the same
 * star.
 */
#include "tools/art/CosmicDye.h"

#include <cmath>

namespace {

// From the darkest to the lightest places of the coat.
struct Sky {
    Rgb colors[4];
    Rgb star;
};
constexpr Sky Skies[] = {
    {{Rgb::Of(0x1c1446), Rgb::Of(0x4a2f9a), Rgb::Of(0xc05ad0), Rgb::Of(0xffc4ec)}, Rgb::Of(0xfff6c8)},
    {{Rgb::Of(0x0f1c4a), Rgb::Of(0x1f55a8), Rgb::Of(0x3fb8d8), Rgb::Of(0xc8fff2)}, Rgb::Of(0xffffff)},
    {{Rgb::Of(0x241040), Rgb::Of(0x8a2a6e), Rgb::Of(0xf0705a), Rgb::Of(0xffe0a0)}, Rgb::Of(0xfffbe0)},
    {{Rgb::Of(0x0e2438), Rgb::Of(0x17636b), Rgb::Of(0x55c98f), Rgb::Of(0xf2ffb8)}, Rgb::Of(0xffffff)},
};

// Pale coats become dark enough for their stars. Only the gleam of an eye stays white, and has none.
constexpr float Gleam = 0.94f;

float Depth(float brightness) {
    constexpr float Deepest = 0.28f;
    // Darkens more toward the gleam, then eases off to leave pure white alone: 0.5 becomes 0.465,
    // 0.9 about 0.70, and 1 stays 1.
    const float shade = brightness < Gleam ? brightness * brightness : Gleam * (1 - brightness) / (1 - Gleam);
    return brightness * (1 - Deepest * shade);
}

float StarHash(int x, int y, int seed) {
    uint32_t h = static_cast<uint32_t>(x) * 374761393u + static_cast<uint32_t>(y) * 668265263u +
                 static_cast<uint32_t>(seed) * 2246822519u;
    h = (h ^ h >> 13) * 1274126177u;
    return static_cast<float>((h ^ h >> 16) & 0xffff) / 65535.0f;
}

// A four-pointed star in some of the cells of a grid.
bool IsStar(Vec2 place, int seed) {
    constexpr float Cell = 8.5f;
    const int x = static_cast<int>(std::floor(place.x / Cell));
    const int y = static_cast<int>(std::floor(place.y / Cell));
    const float chance = StarHash(x, y, seed);
    if (chance > 0.62f) return false;
    // The rarer high chances below the limit give the big stars, from 0.6 up to about 2.7.
    const float size = 0.6f + 2.1f * chance * chance * 2.6f;
    const float dx = std::abs(place.x - (static_cast<float>(x) + 0.3f + 0.4f * StarHash(x, y, seed + 1)) * Cell);
    const float dy = std::abs(place.y - (static_cast<float>(y) + 0.3f + 0.4f * StarHash(x, y, seed + 2)) * Cell);
    // The roots pull the outline inward between the points: it reaches `size` along the axes but
    // only a quarter of it each way on the diagonal.
    return std::sqrt(dx) + std::sqrt(dy) < std::sqrt(size);
}

}  // namespace

Studio::Dye CosmicDye(int seed) {
    return [seed, &sky = Skies[seed % std::size(Skies)]](Rgb color, Vec2 place) {
        const float brightness = color.Brightness();
        const float depth = Depth(brightness);
        const float drift = 0.05f * std::sin(place.x * 0.11f + place.y * 0.07f);  // clouds of a nebula
        // Staying below 3 keeps step + 1 within the four colours. A depth of 0.465 without drift
        // gives 1.51, halfway between the second and third.
        const float at = std::min(std::max(depth * 1.08f + drift, 0.0f), 0.999f) * 3;
        const int step = static_cast<int>(at);
        const Rgb dyed = Mix(sky.colors[step], sky.colors[step + 1], at - static_cast<float>(step));
        return brightness < Gleam && IsStar(place, seed) ? sky.star : dyed;
    };
}
