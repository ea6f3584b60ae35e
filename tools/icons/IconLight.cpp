#include "tools/icons/IconLight.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "tools/art/Rgb.h"
#include "tools/art/Vec3.h"

namespace {

constexpr Vec3 IconLamp{-0.42f, 0.70f, 0.58f};  // where it hangs for creatures

// The pixels around one, each with its weight.
class Surroundings {
  public:
    struct Pixel {
        int x, y;
        float weight;
    };

    explicit Surroundings(float spread) : spread_(spread) {
        const int step = 1 + static_cast<int>(spread / 10);  // large pictures do with fewer
        const int reach = static_cast<int>(spread * 2) / step * step;
        float sum = 0;
        for (int y = -reach; y <= reach; y += step) {
            for (int x = -reach; x <= reach; x += step) {
                const auto away = static_cast<float>(x * x + y * y);
                pixels_.push_back({x, y, std::exp(-away / (2 * spread * spread))});
                sum += pixels_.back().weight;
            }
        }
        for (Pixel& pixel : pixels_) pixel.weight /= sum;
    }

    // How far a surface leans at a place, if it swells from its edges to its middle: `shares(x, y)` tells how much of a
    // pixel belongs to it.
    template <class Shares>
    Vec3 Lean(const Shares& shares) const {
        Vec3 lean;
        for (const Pixel& pixel : pixels_) {
            const float weight = pixel.weight * shares(pixel.x, pixel.y) / spread_;
            lean.x -= static_cast<float>(pixel.x) * weight;
            lean.y += static_cast<float>(pixel.y) * weight;
        }
        return lean;
    }

  private:
    float spread_;
    std::vector<Pixel> pixels_;
};

float SoftStep(float from, float to, float value) {
    const float t = std::clamp((value - from) / (to - from), 0.0f, 1.0f);
    return t * t * (3 - 2 * t);
}

struct LitSpot {
    Rgb color;
    float cover = 0;
};

std::vector<LitSpot> UnpackSpots(const std::vector<uint32_t>& pixels) {
    std::vector<LitSpot> spots(pixels.size());
    for (size_t i = 0; i < pixels.size(); i++) {
        const uint32_t pixel = pixels[i];
        if (pixel >> 24 == 0) continue;
        const auto alpha = static_cast<float>(pixel >> 24);
        const auto channel = [&](int shift) { return static_cast<float>(pixel >> shift & 255) / alpha; };
        spots[i] = {{channel(0), channel(8), channel(16)}, alpha / 255};
    }
    return spots;
}

uint32_t PackSpot(const LitSpot& spot) {
    const auto channel = [&](float value) {
        return static_cast<uint32_t>(std::lround(std::clamp(value, 0.0f, 1.0f) * spot.cover * 255));
    };
    return channel(spot.color.r) | channel(spot.color.g) << 8 | channel(spot.color.b) << 16 | channel(1) << 24;
}

float Likeness(Rgb a, Rgb b) {
    const float away = std::abs(a.r - b.r) + std::abs(a.g - b.g) + std::abs(a.b - b.b);
    return std::clamp(1.25f - away * 5, 0.0f, 1.0f);
}

Rgb LightOn(Rgb color, Vec3 lean) {
    const float light = Dot(Normalized({lean.x, lean.y, 1}), IconLamp);
    color = Mix(Shaded(color), color, SoftStep(0.12f, 0.34f, light));
    return Mix(color, Lit(color), SoftStep(0.80f, 0.93f, light));
}

}  // namespace

void IconLight::Fall(std::vector<uint32_t>& pixels, int side) {
    const Surroundings whole(0.075f * static_cast<float>(side)), part(0.04f * static_cast<float>(side));
    constexpr float WholeSwell = 2.0f, PartSwell = 1.5f;
    const std::vector<LitSpot> spots = UnpackSpots(pixels);
    for (int y = 0; y < side; y++) {
        for (int x = 0; x < side; x++) {
            const LitSpot& spot = spots[static_cast<size_t>(y) * side + x];
            if (spot.cover == 0) continue;
            const auto cover = [&](int dx, int dy) {
                const int tx = x + dx, ty = y + dy;
                return tx < 0 || ty < 0 || tx >= side || ty >= side ? 0
                                                                    : spots[static_cast<size_t>(ty) * side + tx].cover;
            };
            const auto same = [&](int dx, int dy) {
                const float there = cover(dx, dy);
                return there == 0
                           ? 0
                           : there * Likeness(spot.color, spots[static_cast<size_t>(y + dy) * side + x + dx].color);
            };
            const Vec3 lean = whole.Lean(cover) * WholeSwell + part.Lean(same) * PartSwell;
            pixels[static_cast<size_t>(y) * side + x] = PackSpot({LightOn(spot.color, lean), spot.cover});
        }
    }
}
