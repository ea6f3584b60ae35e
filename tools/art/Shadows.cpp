#include "tools/art/Shadows.h"

#include <algorithm>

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
}

void Shadows::Nearest::Add(const ClaySight& sight) {
    for (int y = 0; y < sight.height; y++) {
        for (int x = 0; x < sight.width; x++) {
            const ClaySight::Point& point = sight.At(x, y);
            if (point.piece < 0) continue;
            float& nearest =
                depth[static_cast<size_t>(y + sight.bottom - bottom) * (right - left) + (x + sight.left - left)];
            nearest = std::max(nearest, point.z);
        }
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
        shaded_[index].resize(sight.points.size());
        for (int y = 0; y < sight.height; y++) {
            for (int x = 0; x < sight.width; x++) {
                const ClaySight::Point& point = sight.At(x, y);
                shaded_[index][static_cast<size_t>(y) * sight.width + x] =
                    point.piece >= 0 &&
                    nearest.IsBefore(x + sight.left - drop / 2, y + sight.bottom + drop, point.z + Lead * unit);
            }
        }
        const auto& clay = sculpture.clays[index];
        if (clay.opacity >= 1 && !clay.glows) nearest.Add(sight);
    }
}
