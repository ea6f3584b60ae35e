/*
 * Shrinks a picture by averaging areas. The shares of old pixels are worked out once for the
 * columns and once for the rows; the weight of a pixel is the product of the two, and each of the
 * four channels is summed with it on its own.
 */
#include "tools/art/Shrink.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {

// How much of each old pixel belongs to one new pixel, along one side.
struct Share {
    int from = 0;
    std::vector<float> parts;  // together 1
};

// From 5 pixels to 2 the step is 2.5: the first new pixel takes 0.4, 0.4 and 0.2 of pixels 0 to 2,
// the second 0.2, 0.4 and 0.4 of pixels 2 to 4.
std::vector<Share> FindShares(int size, int newSize) {
    std::vector<Share> shares(static_cast<size_t>(newSize));
    const double step = static_cast<double>(size) / newSize;
    for (int i = 0; i < newSize; i++) {
        const double begin = i * step;
        const double end = begin + step;
        shares[i].from = static_cast<int>(begin);
        // The limit at size keeps a rounding error in the last end from reaching past the edge.
        for (int k = shares[i].from; k < std::min(size, static_cast<int>(std::ceil(end))); k++) {
            shares[i].parts.push_back(static_cast<float>((std::min(end, k + 1.0) - std::max(begin, 1.0 * k)) / step));
        }
    }
    return shares;
}

}  // namespace

std::vector<uint32_t> Shrink(const std::vector<uint32_t>& pixels, int width, int height, int newWidth, int newHeight) {
    const auto columns = FindShares(width, newWidth);
    const auto rows = FindShares(height, newHeight);
    std::vector<uint32_t> small;
    small.reserve(static_cast<size_t>(newWidth) * newHeight);
    for (const Share& row : rows) {
        for (const Share& column : columns) {
            std::array<float, 4> sum{};
            for (size_t y = 0; y < row.parts.size(); y++) {
                const uint32_t* line = &pixels[(row.from + y) * static_cast<size_t>(width) + column.from];
                for (size_t x = 0; x < column.parts.size(); x++) {
                    const float part = row.parts[y] * column.parts[x];
                    for (int i = 0; i < 4; i++) sum[i] += part * static_cast<float>(line[x] >> (i * 8) & 255);
                }
            }
            uint32_t pixel = 0;
            // Adding 0.5 rounds to the nearest value, and the cap keeps a channel from spilling
            // into the next one.
            for (int i = 0; i < 4; i++) pixel |= static_cast<uint32_t>(std::min(sum[i] + 0.5f, 255.0f)) << (i * 8);
            small.push_back(pixel);
        }
    }
    return small;
}
