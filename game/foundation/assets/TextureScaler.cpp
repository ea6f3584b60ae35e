/*
 * Resizes a bitmap on the processor: for each target pixel it works out which point of the source
 * lies under its middle, then takes the pixel there or blends the four around it. Sizes are
 * checked before the target is made.
 */
#include "game/foundation/assets/TextureScaler.h"

#include <algorithm>
#include <cmath>

namespace {

// Blends each 8-bit channel by itself, so their order doesn't matter. Halfway between 0 and 255 is
// 127.5, rounded to 128.
uint32_t Mix(uint32_t first, uint32_t second, float share) {
    uint32_t mixed = 0;
    for (int shift = 0; shift < 32; shift += 8) {
        const float channel = std::lerp(float(first >> shift & 0xFF), float(second >> shift & 0xFF), share);
        mixed |= static_cast<uint32_t>(std::lround(channel)) << shift;
    }
    return mixed;
}

uint32_t Between(const Bitmap& source, float x, float y) {
    // Pixel middles lie at .5, so half a pixel is taken off first: x = 2.25 becomes 1.75, which is
    // pixel 1 with a 0.75 share of pixel 2.
    x = std::max(x - 0.5f, 0.0f);
    y = std::max(y - 0.5f, 0.0f);
    const int left = static_cast<int>(x), right = std::min(left + 1, source.width - 1);
    const int top = static_cast<int>(y), bottom = std::min(top + 1, source.height - 1);
    return Mix(Mix(source.At(left, top), source.At(right, top), x - left),
               Mix(source.At(left, bottom), source.At(right, bottom), x - left), y - top);
}

}  // namespace

Bitmap Loader::TextureScaler::scaled(const Bitmap& source, int width, int height, FilterMode mode) {
    if (!source || !Bitmap::IsSound(width, height)) return {};
    Bitmap target{width, height, {}};
    gpu_scale(source, target, mode);
    return target;
}

void Loader::TextureScaler::gpu_scale(const Bitmap& source, Bitmap& target, FilterMode mode) {
    // Pixels are appended row by row, so the target has to arrive without any.
    target.pixels.reserve(static_cast<size_t>(target.width) * target.height);
    for (int row = 0; row < target.height; ++row) {
        for (int column = 0; column < target.width; ++column) {
            const float x = (column + 0.5f) / target.width * source.width;
            const float y = (row + 0.5f) / target.height * source.height;
            target.pixels.push_back(mode == FilterMode::Point ? source.At(int(x), int(y)) : Between(source, x, y));
        }
    }
}
