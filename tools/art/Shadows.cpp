/*
 * Marks, for each clay, the pixels that lie in the shadow of something painted over it. The clays
 * are taken from the foremost to the hindmost, while one depth map gathers the nearest surface met
 * so far; a greater depth is nearer. Each clay is compared with that map before it is added to it,
 * so it throws no shadow on itself.
 */
#include "tools/art/Shadows.h"

#include <algorithm>

namespace {

constexpr float Drop = 3.2f;  // how far what stands in front throws its shadow, in units
constexpr float Lead = 2.5f;  // how far it has to stand in front

}  // namespace

// The map spans the box around all sights that are not empty. If there are none, left stays
// greater than right, and the 0 keeps the size from turning negative.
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

Shadows::Shadows(const Sculpture& sculpture, const std::vector<ClaySight>& sights, const std::vector<int>& order,
                 float unit)
    : shaded_(sights.size()) {
    for (const ClaySight& sight : sights) widths_.push_back(sight.width);
    const int drop = static_cast<int>(Drop * unit);
    const float lead = Lead * unit;
    Nearest nearest(sights);
    for (auto next = order.rbegin(); next != order.rend(); ++next) {
        const int index = *next;
        const ClaySight& sight = sights[index];
        // A pixel looks for its shadow's source half a drop to the left and a whole drop up. With
        // a unit of 10 that is 16 and 32 pixels, and what is there must be nearer by more than 25.
        shaded_[index].resize(static_cast<size_t>(sight.width) * sight.height);
        // From where the shadow would come, as far as anything lies there.
        const int right = sight.left - drop / 2 - nearest.left, up = sight.bottom + drop - nearest.bottom;
        // Limits the loops to pixels whose source lies within the map; the rest keep their 0,
        // without shadow.
        const int fromX = std::max(0, -right), toX = std::min(sight.width, nearest.right - nearest.left - right);
        const int toY = std::min(sight.height, nearest.top - nearest.bottom - up);
        for (int y = std::max(0, -up); y < toY; y++) {
            const float* own = sight.DepthsOf(y);
            const float* before = &nearest.depth[static_cast<size_t>(y + up) * (nearest.right - nearest.left)] + right;
            uint8_t* shaded = &shaded_[index][static_cast<size_t>(y) * sight.width];
            for (int x = fromX; x < toX; x++) shaded[x] = before[x] > own[x] + lead;
        }
        const auto& clay = sculpture.clays[index];
        // Clays that are glassy or glow throw no shadow, though one can fall on them.
        if (clay.opacity >= 1 && !clay.glows) nearest.Add(sight);
    }
}
