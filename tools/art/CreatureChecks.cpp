/*
 * Reports pairs of creatures that look too much alike. One set of drawn pictures feeds two tests:
 * Silhouette compares the outlines, and the code here compares thumbnails that mix shape and
 * brightness. Pictures, thumbnails and the creatures of the art are matched by index alone, so all
 * three must keep the same order.
 */
#include "tools/art/CreatureChecks.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>

#include "tools/art/CreatureArt.h"
#include "tools/art/Silhouette.h"

namespace {

constexpr int Fine = 4;
constexpr int Size = Silhouette::Size / Fine;
constexpr float TooAlike = 0.13f;

// Shape and brightness of a creature, each cell 0 where there is nothing.
using Thumbnail = std::array<float, Size * Size>;

// Each cell is the mean of Fine x Fine pixels. Silhouette::Size must be a multiple of Fine, or the
// last rows and columns would fall outside the thumbnail.
Thumbnail MakeThumbnail(const std::vector<uint32_t>& picture) {
    constexpr int Wide = Silhouette::Size;
    Thumbnail small{};
    for (int y = 0; y < Wide; y++) {
        for (int x = 0; x < Wide; x++) {
            const uint32_t pixel = picture[static_cast<size_t>(y) * Wide + x];
            const float grey =
                static_cast<float>((pixel & 255) * 3 + (pixel >> 8 & 255) * 6 + (pixel >> 16 & 255)) / 2550;
            const float alpha = static_cast<float>(pixel >> 24) / 255;
            // An opaque black pixel counts 0.55 and an opaque white one 1, so even a black
            // creature differs from empty ground.
            small[static_cast<size_t>(y / Fine) * Size + x / Fine] += (0.55f * alpha + 0.45f * grey) / (Fine * Fine);
        }
    }
    return small;
}

// Gives 0 for equal thumbnails and 1 for those that share no filled cell; single cells of 0.8 and
// 0.6 give 0.2 / 0.8 = 0.25. Two empty ones give 0 instead of a division by zero.
float Difference(const Thumbnail& a, const Thumbnail& b) {
    float sum = 0;
    float all = 0;
    for (size_t i = 0; i < a.size(); i++) {
        sum += std::abs(a[i] - b[i]);
        all += std::max(a[i], b[i]);
    }
    return all > 0 ? sum / all : 0;
}

}  // namespace

std::vector<JobOutput::Finding> CreatureChecks::FindAlike(const std::filesystem::path& content) {
    const CreatureArt art(content);
    const std::vector<std::vector<uint32_t>> pictures = Silhouette::DrawAll(art);
    std::vector<Thumbnail> thumbnails;
    for (const auto& picture : pictures) thumbnails.push_back(MakeThumbnail(picture));
    std::vector<JobOutput::Finding> findings;
    for (const auto& pair : Silhouette::FindClose(art, pictures)) {
        findings.push_back({"content/art/creatures", 0,
                            fmt::format("{} and {} share {:.0f} % of their outlines", pair.one->name, pair.other->name,
                                        pair.shared * 100)});
    }
    for (size_t a = 0; a < thumbnails.size(); a++) {
        // As b stays below a, each pair is tested once and no creature against itself.
        for (size_t b = 0; b < a; b++) {
            const auto& one = art.All()[b];
            const auto& other = art.All()[a];
            if (one.family == other.family || !one.line || !other.line) continue;
            const float difference = Difference(thumbnails[a], thumbnails[b]);
            if (difference >= TooAlike) continue;
            findings.push_back({"content/art/creatures", 0,
                                fmt::format("{} and {} look alike ({:.3f})", one.name, other.name, difference)});
        }
    }
    return findings;
}
