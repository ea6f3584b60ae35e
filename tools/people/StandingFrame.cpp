/*
 * Holds the pixels of one figure on the map. The shadow is drawn first and the figure laid over
 * it; the top row then tells whether the figure was cut off.
 */
#include "tools/people/StandingFrame.h"

#include <algorithm>
#include <cmath>

// Pixels start out transparent. Their number depends on width_ and height_, which must stay
// declared before pixels_.
StandingFrame::StandingFrame(float width, float height, float density)
    : width_(static_cast<int>(std::lround(width * density))),
      height_(static_cast<int>(std::lround(height * density))),
      density_(density),
      pixels_(static_cast<size_t>(width_) * height_) {}

bool StandingFrame::ReachesTop() const {
    return std::any_of(pixels_.begin(), pixels_.begin() + width_, [](uint32_t pixel) { return pixel != 0; });
}

void StandingFrame::DrawShadow(Vec2 radius) {
    constexpr float Strength = 0.28f;
    const Vec2 center = Ground() + Vec2{1, 1} * density_;
    const Vec2 size = radius * density_;
    for (int y = 0; y < height_; y++) {
        for (int x = 0; x < width_; x++) {
            const float dx = (static_cast<float>(x) + 0.5f - center.x) / size.x;
            // Rows count downwards but the ground is measured upwards, hence the flip.
            const float dy = (static_cast<float>(height_ - y) - 0.5f - center.y) / size.y;
            const float inside = std::clamp((1 - std::sqrt(dx * dx + dy * dy)) * size.y, 0.0f, 1.0f);
            if (inside <= 0) continue;
            // At most 71, and the colours are multiplied by it. The pixel is replaced, not
            // blended.
            const auto alpha = static_cast<uint32_t>(inside * Strength * 255);
            pixels_[static_cast<size_t>(y) * width_ + x] =
                alpha << 24 | (alpha * 80 / 255) << 16 | (alpha * 51 / 255) << 8 | (alpha * 28 / 255);
        }
    }
}

void StandingFrame::Lay(const std::vector<uint32_t>& pixels) {
    // Ordinary "over" blending. `pixels` must not be larger than the frame.
    for (size_t i = 0; i < pixels.size(); i++) {
        const uint32_t rest = 255 - (pixels[i] >> 24);
        uint32_t mixed = 0;
        for (int shift = 0; shift < 32; shift += 8) {
            mixed |= ((pixels[i] >> shift & 255) + (pixels_[i] >> shift & 255) * rest / 255) << shift;
        }
        pixels_[i] = mixed;
    }
}
