#include "tools/places/Foreground.h"

namespace {

constexpr float CoarseCell = 4;

}  // namespace

Foreground::Foreground(Vec2 size)
    : columns_(static_cast<int>(size.x / CoarseCell)),
      rows_(static_cast<int>(size.y / CoarseCell)),
      covered_(static_cast<size_t>(columns_) * rows_) {}

bool Foreground::Add(const ThingBook::Picture& picture, float density, Vec2 corner, float height) {
    const auto isSolid = [&](float x, float y) {
        const size_t row = static_cast<size_t>(y * density), column = static_cast<size_t>(x * density);
        return picture.pixels[row * picture.width + column] >> 24 > 127;
    };
    const Vec2 size = Vec2{static_cast<float>(picture.width), static_cast<float>(picture.height)} / density;
    bool isFree = true;
    for (float y = CoarseCell / 2; y < size.y; y += CoarseCell) {
        for (float x = CoarseCell / 2; x < size.x; x += CoarseCell) {
            const int column = static_cast<int>((corner.x + x) / CoarseCell);
            const int row = static_cast<int>((corner.y + y) / CoarseCell);
            if (column < 0 || row < 0 || column >= columns_ || row >= rows_ || !isSolid(x, y)) continue;
            std::vector<bool>::reference cell = covered_[static_cast<size_t>(row) * columns_ + column];
            isFree = isFree && (!cell || corner.y + y >= height);
            cell = true;
        }
    }
    return isFree;
}
