/*
 * Keeps a grid of covered cells for a map and tests pictures against it pixel by pixel. Cover
 * marks cells, and IsFree reads only what has been marked so far, so what stands in front has to
 * be covered before anything behind it is asked about. Both walk a picture through ForEachPixel,
 * which skips pixels that are almost transparent.
 */
#include "tools/places/Foreground.h"

#include <algorithm>

namespace {

constexpr float Cell = 1;  // units; whoever sees less than that covered takes it for an edge
constexpr uint32_t HardlySeen = 40;

}  // namespace

// Part of a cell at the far edges is dropped: a width of 10.7 gives 10 columns.
Foreground::Foreground(Vec2 size)
    : columns_(static_cast<int>(size.x / Cell)),
      rows_(static_cast<int>(size.y / Cell)),
      covered_(static_cast<size_t>(columns_) * rows_) {}

// Until a visit says false.
template <class Visit>
bool Foreground::ForEachPixel(const Laid& laid, float from, float until, Visit visit) {
    const auto& picture = laid.picture;
    // Turns a height on the map into a row of the picture. With the corner at 10 and a density of
    // 2, height 13 is row 6. Heights outside the picture end at its first or last row, so the loop
    // may have nothing to do.
    const auto rowAt = [&laid](float height) {
        const auto rows = static_cast<float>(laid.picture.height);
        return static_cast<int>(std::clamp((height - laid.corner.y) * laid.density, 0.0f, rows));
    };
    for (int row = rowAt(from); row < rowAt(until); row++) {
        const uint32_t* pixels = &picture.pixels[static_cast<size_t>(row) * picture.width];
        for (int column = 0; column < picture.width; column++) {
            if (pixels[column] >> 24 <= HardlySeen) continue;
            const Vec2 pixel = {static_cast<float>(column), static_cast<float>(row)};
            if (!visit(laid.corner + pixel / laid.density)) return false;
        }
    }
    return true;
}

void Foreground::Cover(const Laid& laid, float from) {
    ForEachPixel(laid, from, static_cast<float>(rows_) * Cell, [this](Vec2 place) {
        const int column = static_cast<int>(place.x / Cell), row = static_cast<int>(place.y / Cell);
        // The place itself is tested for being negative, because the cast rounds towards zero:
        // -0.5 would land in column 0.
        if (place.x >= 0 && place.y >= 0 && column < columns_ && row < rows_)
            covered_[static_cast<size_t>(row) * columns_ + column] = true;
        return true;
    });
}

// Besides each pixel's own place it looks to the left, to the right and below, but not above. Only
// these points are tested, not what lies between them.
bool Foreground::IsFree(const Laid& laid, float until, float distance) const {
    return ForEachPixel(laid, 0, until, [this, distance](Vec2 place) {
        return !IsCovered(place) && !IsCovered(place + Vec2{distance, 0}) && !IsCovered(place - Vec2{distance, 0}) &&
               !IsCovered(place + Vec2{0, distance});
    });
}

// Places outside the map count as not covered, so a picture may reach over its edge.
bool Foreground::IsCovered(Vec2 place) const {
    const int column = static_cast<int>(place.x / Cell), row = static_cast<int>(place.y / Cell);
    return place.x >= 0 && place.y >= 0 && column < columns_ && row < rows_ &&
           covered_[static_cast<size_t>(row) * columns_ + column];
}
