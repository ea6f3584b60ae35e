/*
 * Finds creatures whose outlines look alike. Each is drawn from the front, scaled to one common
 * size and reduced to a set of covered pixels; two sets are then compared by how much of their
 * joint area they have in common. Pictures and creatures are matched by index, so both lists must
 * have the same order.
 */
#include "tools/art/Silhouette.h"

#include <algorithm>

#include "tools/art/Shrink.h"
#include "tools/art/Studio.h"
#include "tools/builder/Parallel.h"

namespace {

constexpr uint32_t Faint = 40;  // glass still has an outline
constexpr float TooClose = 0.85f;
constexpr float TooCloseForYoung = 0.80f;

std::vector<uint32_t> Draw(const CreatureArt::Creature& creature) {
    constexpr int Size = Silhouette::Size;
    constexpr float Rough = 1.4f * Size;
    const Sculpture sculpture = CreatureArt::Model(creature, false);
    const auto picture = Studio::Take(sculpture, Studio::Fit(sculpture, Studio::FromFront, Rough, Rough));
    const Bounds box = Studio::Around(picture);
    // The longer side fills the square and the shorter one is centred: a shape of 200 by 100 keeps
    // its proportions, while its size no longer matters.
    const float side = std::max(box.Size().x, box.Size().y);
    const int large = static_cast<int>(side);
    return Shrink(Studio::Flatten(picture, large, large, Vec2{side / 2, side / 2} - box.Center()), large, large, Size,
                  Size);
}

}  // namespace

std::vector<std::vector<uint32_t>> Silhouette::DrawAll(const CreatureArt& art) {
    std::vector<std::vector<uint32_t>> pictures(art.All().size());
    Parallel::ForEach(pictures.size(), [&](size_t i) { pictures[i] = Draw(art.All()[i]); });
    return pictures;
}

Silhouette::Silhouette(const std::vector<uint32_t>& picture) {
    for (size_t i = 0; i < picture.size(); i++) covered_[i] = picture[i] >> 24 > Faint;
}

// Common pixels divided by those covered in either: 600 of 800 give 0.75. Two empty shapes share
// 0, which avoids a division by zero.
float Silhouette::Shared(const Silhouette& other) const {
    const size_t all = (covered_ | other.covered_).count();
    return all > 0 ? static_cast<float>((covered_ & other.covered_).count()) / static_cast<float>(all) : 0;
}

std::vector<Silhouette::Pair> Silhouette::FindClose(const CreatureArt& art,
                                                    const std::vector<std::vector<uint32_t>>& pictures) {
    std::vector<Silhouette> shapes;
    for (const auto& picture : pictures) shapes.push_back(Silhouette(picture));
    std::vector<Pair> pairs;
    for (size_t a = 0; a < shapes.size(); a++) {
        // Stopping before a meets each pair once and never compares a creature with itself.
        for (size_t b = 0; b < a; b++) {
            const auto& one = art.All()[b];
            const auto& other = art.All()[a];
            if (one.family == other.family || !one.line || !other.line) continue;
            const bool areYoung = one.stage == 1 && other.stage == 1;
            const float shared = shapes[a].Shared(shapes[b]);
            // The stricter limit holds only when both are at stage 1: a share of 0.82 is reported
            // for two young ones, but not for a young and a grown one. The pair keeps pointers
            // into art.
            if (shared > (areYoung ? TooCloseForYoung : TooClose)) pairs.push_back({&one, &other, shared});
        }
    }
    std::ranges::sort(pairs, std::greater(), &Pair::shared);
    return pairs;
}
