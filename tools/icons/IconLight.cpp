/*
 * Shades a flat picture as if its shapes were swollen. Fall copies the pixels into planes of
 * floats with an empty rim, and Surroundings weighs the neighbours of each pixel to find which way
 * the surface leans: once for the whole outline, once for the patch of like colour. LightOn turns
 * the sum of both into shade or shine, and PackSpot writes the pixel back with its cover
 * unchanged.
 */
#include "tools/icons/IconLight.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "tools/art/Four.h"
#include "tools/art/Rgb.h"

namespace {

// Left, up and toward the viewer, about one long, so Dot with a normal gives nearly the cosine of
// the angle between them.
constexpr Vec3 IconLamp{-0.42f, 0.70f, 0.58f};  // where it hangs for creatures

// The pixels around one, each with its weight.
class Surroundings {
  public:
    struct Pixel {
        int x, y;
        float weight;
    };

    explicit Surroundings(float spread) : spread_(spread) {
        // A spread of 9.6 gives a step of 1 and a reach of 19; 20.48 gives 3 and 39. The reach is
        // a multiple of the step, so the grid is even on both sides of the middle.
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

    // How far a surface leans at a pixel and the three to its right, if it swells from its edges to its middle:
    // `shares(x, y)` tells how much of the pixels over there belongs to it.
    template <class Shares>
    FourVec3 Lean(const Shares& shares) const {
        FourVec3 lean{};
        for (const Pixel& pixel : pixels_) {
            // In the middle of a shape opposite neighbours cancel out. At its left edge only those
            // to the right count, so x turns negative and the surface leans left. Picture rows run
            // down but the lamp's y points up, hence the other sign for y.
            const Four weight = pixel.weight * shares(pixel.x, pixel.y) / spread_;
            lean.x -= static_cast<float>(pixel.x) * weight;
            lean.y += static_cast<float>(pixel.y) * weight;
        }
        return lean;
    }
    int Reach() const { return -pixels_.front().x; }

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

// The picture with an empty rim, so that nobody has to look where it ends.
class Spots {
  public:
    // `Together` more columns let a load of four begin at the last pixel's farthest neighbour
    // without leaving the row.
    Spots(const std::vector<uint32_t>& pixels, int side, int rim) : width_(side + 2 * rim + Together), rim_(rim) {
        const size_t size = static_cast<size_t>(width_) * (side + 2 * rim);
        for (auto* plane : {&cover_, &red_, &green_, &blue_}) plane->resize(size);
        for (int y = 0; y < side; y++) {
            for (int x = 0; x < side; x++) {
                const uint32_t pixel = pixels[static_cast<size_t>(y) * side + x];
                // Empty pixels stay zero in each plane, and the division by alpha below never
                // meets a zero.
                if (pixel >> 24 == 0) continue;
                const auto alpha = static_cast<float>(pixel >> 24);
                const auto channel = [&](int shift) { return static_cast<float>(pixel >> shift & 255) / alpha; };
                const size_t at = IndexOf(x, y);
                red_[at] = channel(0), green_[at] = channel(8), blue_[at] = channel(16);
                cover_[at] = alpha / 255;
            }
        }
    }

    LitSpot At(int x, int y) const {
        const size_t at = IndexOf(x, y);
        return {{red_[at], green_[at], blue_[at]}, cover_[at]};
    }
    // Of a pixel and the three to its right.
    Four CoverAt(int x, int y) const { return LoadFour<Four>(&cover_[IndexOf(x, y)]); }
    struct Colors {
        Four red, green, blue;
    };
    Colors ColorsAt(int x, int y) const {
        const size_t at = IndexOf(x, y);
        return {LoadFour<Four>(&red_[at]), LoadFour<Four>(&green_[at]), LoadFour<Four>(&blue_[at])};
    }

  private:
    size_t IndexOf(int x, int y) const { return static_cast<size_t>(y + rim_) * width_ + x + rim_; }

    int width_, rim_;
    std::vector<float> cover_, red_, green_, blue_;
};

uint32_t PackSpot(const LitSpot& spot) {
    const auto channel = [&](float value) {
        return static_cast<uint32_t>(std::lround(std::clamp(value, 0.0f, 1.0f) * spot.cover * 255));
    };
    return channel(spot.color.r) | channel(spot.color.g) << 8 | channel(spot.color.b) << 16 | channel(1) << 24;
}

Four Likeness(const Spots::Colors& a, const Spots::Colors& b) {
    const auto gap = [](Four one, Four other) { return one > other ? one - other : other - one; };
    const Four away = gap(a.red, b.red) + gap(a.green, b.green) + gap(a.blue, b.blue);
    // Gaps that add up to 0.05 or less count as the same colour, 0.15 as half, 0.25 and more as
    // another.
    return Clamp(1.25f - away * 5, 0.0f, 1.0f);
}

Rgb LightOn(Rgb color, Vec3 lean) {
    const float light = Dot(Normalized(Vec3{lean.x, lean.y, 1}), IconLamp);
    // A level spot gets 0.58 from the lamp, between both ramps, and keeps its colour. Shade is
    // full up to 0.12 and gone from 0.34; shine starts at 0.80 and is full from 0.93.
    color = Mix(Shaded(color), color, SoftStep(0.12f, 0.34f, light));
    return Mix(color, Lit(color), SoftStep(0.80f, 0.93f, light));
}

}  // namespace

void IconLight::Fall(std::vector<uint32_t>& pixels, int side) {
    const Surroundings whole(0.075f * static_cast<float>(side)), part(0.04f * static_cast<float>(side));
    constexpr float WholeSwell = 2.0f, PartSwell = 1.5f;
    // A copy, so pixels already lit don't sway the lean of later ones. The wider reach sets the
    // rim for both.
    const Spots spots(pixels, side, std::max(whole.Reach(), part.Reach()));
    for (int y = 0; y < side; y++) {
        for (int x = 0; x < side; x += Together) {
            if (!IsAny(spots.CoverAt(x, y) > 0)) continue;
            const Spots::Colors own = spots.ColorsAt(x, y);
            const auto cover = [&](int dx, int dy) { return spots.CoverAt(x + dx, y + dy); };
            const auto same = [&](int dx, int dy) {
                return cover(dx, dy) * Likeness(own, spots.ColorsAt(x + dx, y + dy));
            };
            const FourVec3 lean = whole.Lean(cover) * WholeSwell + part.Lean(same) * PartSwell;
            // The last four may stand out past the row: with a side of 30 only two are written at
            // x = 28.
            for (int i = 0; i < std::min(Together, side - x); i++) {
                const LitSpot spot = spots.At(x + i, y);
                if (spot.cover == 0) continue;
                pixels[static_cast<size_t>(y) * side + x + i] = PackSpot({LightOn(spot.color, lean.At(i)), spot.cover});
            }
        }
    }
}
