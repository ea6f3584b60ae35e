#include "tools/art/CreatureChecks.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>

#include "tools/art/CreatureArt.h"
#include "tools/art/Studio.h"
#include "tools/builder/Parallel.h"

namespace {

constexpr int Size = 26;
constexpr float TooAlike = 0.13f;

// Shape and brightness of a creature, each cell 0 where there is nothing.
using Thumbnail = std::array<float, Size * Size>;

Thumbnail Shrink(const CreatureArt::Creature& creature) {
    constexpr int Fine = 4;
    constexpr int Wide = Size * Fine;
    const Sculpture sculpture = CreatureArt::Model(creature, false);
    const auto picture = Studio::Take(sculpture, Studio::Fit(sculpture, Studio::FromFront, Wide, Wide));
    const Bounds box = Studio::Around(picture);
    const Vec2 ground{Wide / 2.0f - box.Center().x, Wide / 2.0f - box.Center().y};
    const auto pixels = Studio::Flatten(picture, Wide, Wide, ground);
    Thumbnail small{};
    for (int y = 0; y < Wide; y++) {
        for (int x = 0; x < Wide; x++) {
            const uint32_t pixel = pixels[static_cast<size_t>(y) * Wide + x];
            const float grey =
                static_cast<float>((pixel & 255) * 3 + (pixel >> 8 & 255) * 6 + (pixel >> 16 & 255)) / 2550;
            const float alpha = static_cast<float>(pixel >> 24) / 255;
            small[static_cast<size_t>(y / Fine) * Size + x / Fine] += (0.55f * alpha + 0.45f * grey) / (Fine * Fine);
        }
    }
    return small;
}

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
    std::vector<Thumbnail> thumbnails(art.All().size());
    Parallel::ForEach(thumbnails.size(), [&](size_t i) { thumbnails[i] = Shrink(art.All()[i]); });
    std::vector<JobOutput::Finding> findings;
    for (size_t a = 0; a < thumbnails.size(); a++) {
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
