#include "PersonPicture.h"

#include <cmath>

#include "PersonBody.h"
#include "Studio.h"

namespace {

constexpr float UnitsOnMap = 1.16f;  // of a person's own
constexpr float Pitch = 14;          // how far one looks down at people

float YawFor(std::string_view direction) {
    return direction == "up" ? 180.0f : direction == "right" ? 78.0f : direction == "left" ? -78.0f : 0.0f;
}

// A soft patch on the ground.
void DrawShadow(std::vector<uint32_t>& pixels, int width, int height, Vec2 center, Vec2 radius) {
    constexpr float Strength = 0.30f;
    for (int y = 0; y < height; y++) {
        for (int x = 0; x < width; x++) {
            const float dx = (static_cast<float>(x) + 0.5f - center.x) / radius.x;
            const float dy = (static_cast<float>(height - y) - 0.5f - center.y) / radius.y;
            const float inside = std::clamp((1 - std::sqrt(dx * dx + dy * dy)) * radius.y, 0.0f, 1.0f);
            if (inside <= 0) continue;
            const auto alpha = static_cast<uint32_t>(inside * Strength * 255);
            pixels[static_cast<size_t>(y) * width + x] =
                alpha << 24 | (alpha * 60 / 255) << 16 | (alpha * 34 / 255) << 8 | (alpha * 26 / 255);
        }
    }
}

}  // namespace

std::vector<uint32_t> PersonPicture::Take(const Recipe& recipe, const PersonPose& pose, std::string_view direction,
                                          float density) {
    const int width = static_cast<int>(std::lround(Width * density));
    const int height = static_cast<int>(std::lround(Height * density));
    const Studio::View view{YawFor(direction), Pitch, UnitsOnMap * density * recipe.Measure("size")};
    const Studio::Picture picture = Studio::Take(PersonBody::Model(recipe, pose), view);
    const Vec2 ground{static_cast<float>(width) / 2, GroundLine * density};
    std::vector<uint32_t> pixels = Studio::Flatten(picture, width, height, ground);
    std::vector<uint32_t> all(pixels.size());
    const float shrink = 1 - std::min(pose.lift, 20.0f) * 0.012f;
    DrawShadow(all, width, height, ground + Vec2{1, 1} * density,
               Vec2{25, 10} * (density * shrink * recipe.Measure("size")));
    for (size_t i = 0; i < pixels.size(); i++) {
        const uint32_t rest = 255 - (pixels[i] >> 24);
        uint32_t mixed = 0;
        for (int shift = 0; shift < 32; shift += 8) {
            mixed |= ((pixels[i] >> shift & 255) + (all[i] >> shift & 255) * rest / 255) << shift;
        }
        all[i] = mixed;
    }
    return all;
}
