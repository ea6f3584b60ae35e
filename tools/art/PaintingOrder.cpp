/*
 * Finds the order in which clays are painted over each other, from back to front. Every pair is
 * compared where their sights overlap, which fills a table of how strongly one belongs over the
 * other. Clays are then placed one by one, preferring those with the least left to go beneath
 * them.
 */
#include "tools/art/PaintingOrder.h"

#include <algorithm>
#include <limits>

namespace {

// Whether `a` is to be drawn over `b`: above 0 yes, below 0 no, 0 when they don't touch.
float Compare(const ClaySight& a, const ClaySight& b, bool aGrowsFromB, float unit) {
    // Sights that don't overlap give an empty range, so the loops find nothing and the result is
    // 0.
    const int left = std::max(a.left, b.left);
    const int right = std::min(a.left + a.width, b.left + b.width);
    const int bottom = std::max(a.bottom, b.bottom);
    const int top = std::min(a.bottom + a.height, b.bottom + b.height);
    double sum = 0;
    int count = 0;
    int before = 0;
    for (int y = bottom; y < top; y += 3) {
        for (int x = left; x < right; x += 3) {
            const float depthA = a.DepthAt(x - a.left, y - a.bottom), depthB = b.DepthAt(x - b.left, y - b.bottom);
            if (depthA == ClaySight::Nowhere || depthB == ClaySight::Nowhere) continue;
            sum += depthA - depthB;
            before += depthA > depthB + unit;
            count++;
        }
    }
    if (count == 0) return 0;
    // What grows out of a body hides its root inside: it counts as in front as soon as a good part of it is.
    if (aGrowsFromB) return before > count * 0.12f ? 1.0f : -1.0f;
    return static_cast<float>(sum / count) / unit;
}

}  // namespace

std::vector<int> FindPaintingOrder(const Sculpture& sculpture, const std::vector<ClaySight>& sights, float unit) {
    const int count = static_cast<int>(sights.size());
    std::vector<std::vector<float>> over(count, std::vector<float>(count));
    for (int a = 0; a < count; a++) {
        for (int b = 0; b < a; b++) {
            const auto& clayA = sculpture.clays[a];
            const auto& clayB = sculpture.clays[b];
            float lead = clayA.root == b   ? Compare(sights[a], sights[b], true, unit)
                         : clayB.root == a ? -Compare(sights[b], sights[a], true, unit)
                                           : Compare(sights[a], sights[b], false, unit);
            // The forward values only shift pairs that touch.
            if (lead != 0) lead += clayA.forward - clayB.forward;
            over[a][b] = lead;
            // The table mirrors itself with the sign turned, so each pair is compared once.
            over[b][a] = -lead;
        }
    }
    std::vector<float> depths;
    for (const ClaySight& sight : sights) depths.push_back(sight.MeanDepth() / unit);
    std::vector<int> order;
    std::vector<bool> isPlaced(count);
    while (static_cast<int>(order.size()) < count) {
        int best = -1;
        float bestScore = std::numeric_limits<float>::max();
        for (int a = 0; a < count; a++) {
            if (isPlaced[a]) continue;
            float blocked = 0;
            for (int b = 0; b < count; b++) {
                // Adds up what should be under this clay but isn't placed yet.
                if (!isPlaced[b] && over[a][b] > 0) blocked += over[a][b];
            }
            // The large factor lets the blocking decide first; mean depth settles the rest,
            // farther clays before nearer ones. If three clays lie over each other in a circle,
            // the least blocked goes first and the loop moves on.
            const float score = blocked * 1e4f + depths[a];
            if (score < bestScore) {
                bestScore = score;
                best = a;
            }
        }
        isPlaced[best] = true;
        order.push_back(best);
    }
    return order;
}
