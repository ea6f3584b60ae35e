#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Bytes.h"

// A decoded picture in memory: rows from top to bottom, four bytes a pixel, colours multiplied by alpha.
struct Bitmap {
    int width = 0;
    int height = 0;
    std::vector<uint32_t> pixels;

    explicit operator bool() const { return width > 0; }
    uint32_t At(int x, int y) const { return pixels[static_cast<size_t>(y) * width + x]; }

    // Decodes a PNG, or the builder's own quick form. Callable from any thread; damaged bytes give an empty bitmap and
    // one log line that names `source`. The size is checked before memory is taken.
    static Bitmap Decode(const Blob& bytes, std::string_view source);
    std::string ToPng() const;

    // Whether a picture can have this size. Larger ones are refused: no real one comes near, and damaged headers ask
    // for anything.
    static bool IsSound(int64_t width, int64_t height);
    static constexpr int LargestSide = 16384;
    static constexpr int64_t MostPixels = int64_t{1} << 26;
};
