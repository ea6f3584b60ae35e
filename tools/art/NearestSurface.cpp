/*
 * Keeps, for each place of the picture, the greatest z and the clay it belongs to. The constructor
 * only sizes the grid to hold all sights; Add then has to be called for each of them, with its
 * index, before Shades is asked.
 */
#include "tools/art/NearestSurface.h"

#include <algorithm>

NearestSurface::NearestSurface(const std::vector<ClaySight>& sights) {
    int right = -100000;
    int top = -100000;
    left_ = bottom_ = 100000;
    for (const ClaySight& sight : sights) {
        if (sight.points.empty()) continue;
        left_ = std::min(left_, sight.left);
        bottom_ = std::min(bottom_, sight.bottom);
        right = std::max(right, sight.left + sight.width);
        top = std::max(top, sight.bottom + sight.height);
    }
    // Without a sight that has points, the box stays inverted; its size becomes 0 and Shades
    // answers false everywhere.
    width_ = std::max(right - left_, 0);
    height_ = std::max(top - bottom_, 0);
    depth_.assign(static_cast<size_t>(width_) * height_, -1e9f);
    owner_.assign(depth_.size(), -1);
}

void NearestSurface::Add(const ClaySight& sight, int index) {
    for (int y = 0; y < sight.height; y++) {
        for (int x = 0; x < sight.width; x++) {
            const ClaySight::Point& point = sight.At(x, y);
            if (point.piece < 0) continue;
            const size_t at = static_cast<size_t>(y + sight.bottom - bottom_) * width_ + (x + sight.left - left_);
            // At equal depth the clay that was added first stays.
            if (point.z <= depth_[at]) continue;
            depth_[at] = point.z;
            owner_[at] = static_cast<int16_t>(index);
        }
    }
}

bool NearestSurface::Shades(int x, int y, int index, float z) const {
    x -= left_;
    y -= bottom_;
    if (x < 0 || y < 0 || x >= width_ || y >= height_) return false;
    const size_t at = static_cast<size_t>(y) * width_ + x;
    return owner_[at] >= 0 && owner_[at] != index && depth_[at] > z;
}
