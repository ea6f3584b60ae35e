#include "tools/art/Shadows.h"

#include <algorithm>
#include <ranges>

namespace {

constexpr float Drop = 3.2f;  // how far what stands in front throws its shadow, in units
constexpr float Lead = 2.5f;  // how far it has to stand in front

}  // namespace

Shadows::Nearest::Nearest(const std::vector<ClaySight>& sights) {
    for (const ClaySight& sight : sights) {
        if (sight.points.empty()) continue;
        left = std::min(left, sight.left);
        bottom = std::min(bottom, sight.bottom);
        right = std::max(right, sight.left + sight.width);
        top = std::max(top, sight.bottom + sight.height);
    }
    depth.assign(static_cast<size_t>(std::max(right - left, 0)) * std::max(top - bottom, 0), -1e9f);
    owner.assign(depth.size(), -1);
}

void Shadows::Nearest::Add(const ClaySight& sight, int index) {
    for (int y = 0; y < sight.height; y++) {
        for (int x = 0; x < sight.width; x++) {
            const ClaySight::Point& point = sight.At(x, y);
            if (point.piece < 0) continue;
            const size_t at = static_cast<size_t>(y + sight.bottom - bottom) * (right - left) + (x + sight.left - left);
            if (point.z <= depth[at]) continue;
            depth[at] = point.z;
            owner[at] = static_cast<int16_t>(index);
        }
    }
}

// Whether another clay than `index` is nearer than `z` at a place of the picture.
bool Shadows::Nearest::Hides(int x, int y, int index, float z) const {
    if (x < left || y < bottom || x >= right || y >= top) return false;
    const size_t at = static_cast<size_t>(y - bottom) * (right - left) + (x - left);
    return owner[at] >= 0 && owner[at] != index && depth[at] > z;
}

Shadows::Shadows(const Sculpture& sculpture, const std::vector<ClaySight>& sights, const std::vector<int>& order,
                 float unit)
    : shaded_(sights.size()) {
    for (const ClaySight& sight : sights) widths_.push_back(sight.width);
    const int drop = static_cast<int>(Drop * unit);
    Nearest nearest(sights);
    for (const int index : order | std::views::reverse) {
        const ClaySight& sight = sights[index];
        const auto& clay = sculpture.clays[index];
        if (clay.opacity >= 1 && !clay.glows) nearest.Add(sight, index);
        shaded_[index].resize(sight.points.size());
        for (int y = 0; y < sight.height; y++) {
            for (int x = 0; x < sight.width; x++) {
                const ClaySight::Point& point = sight.At(x, y);
                if (point.piece >= 0 &&
                    nearest.Hides(x + sight.left - drop / 2, y + sight.bottom + drop, index, point.z + Lead * unit)) {
                    shaded_[index][static_cast<size_t>(y) * sight.width + x] = true;
                }
            }
        }
    }
}
