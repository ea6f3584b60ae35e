#include "tools/art/Shadows.h"

#include <algorithm>

namespace {

constexpr float Drop = 3.2f;  // how far what stands in front throws its shadow, in units
constexpr float Lead = 2.5f;  // how far it has to stand in front

}  // namespace

Shadows::Nearest::Nearest(const std::vector<ClaySight>& sights) {
    for (const ClaySight& sight : sights) {
        if (sight.IsEmpty()) continue;
        left = std::min(left, sight.left);
        bottom = std::min(bottom, sight.bottom);
        right = std::max(right, sight.left + sight.width);
        top = std::max(top, sight.bottom + sight.height);
    }
    depth.assign(static_cast<size_t>(std::max(right - left, 0)) * std::max(top - bottom, 0), ClaySight::Nowhere);
}

void Shadows::Nearest::Add(const ClaySight& sight) {
    for (int y = 0; y < sight.height; y++) {
        const float* own = sight.DepthsOf(y);
        float* nearest = &depth[static_cast<size_t>(y + sight.bottom - bottom) * (right - left) + (sight.left - left)];
        for (int x = 0; x < sight.width; x++) nearest[x] = std::max(nearest[x], own[x]);
    }
}

bool Shadows::Nearest::IsBefore(int x, int y, float z) const {
    if (x < left || y < bottom || x >= right || y >= top) return false;
    return depth[static_cast<size_t>(y - bottom) * (right - left) + (x - left)] > z;
}

Shadows::Shadows(const Sculpture& sculpture, const std::vector<ClaySight>& sights, const std::vector<int>& order,
                 float unit)
    : shaded_(sights.size()) {
    for (const ClaySight& sight : sights) widths_.push_back(sight.width);
    const int drop = static_cast<int>(Drop * unit);
    Nearest nearest(sights);
    for (auto next = order.rbegin(); next != order.rend(); ++next) {
        const int index = *next;
        const ClaySight& sight = sights[index];
        shaded_[index].resize(static_cast<size_t>(sight.width) * sight.height);
        for (int y = 0; y < sight.height; y++) {
            for (int x = 0; x < sight.width; x++) {
                shaded_[index][static_cast<size_t>(y) * sight.width + x] =
                    sight.IsSeen(x, y) && nearest.IsBefore(x + sight.left - drop / 2, y + sight.bottom + drop,
                                                           sight.DepthAt(x, y) + Lead * unit);
            }
        }
        const auto& clay = sculpture.clays[index];
        if (clay.opacity >= 1 && !clay.glows) nearest.Add(sight);
    }
}
