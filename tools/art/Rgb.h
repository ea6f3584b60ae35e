#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <string_view>

// An opaque colour for drawing, channels 0..1, with the few changes that the pictures' style is made of.
struct Rgb {
    float r = 0;
    float g = 0;
    float b = 0;

    constexpr Rgb operator+(Rgb o) const { return {r + o.r, g + o.g, b + o.b}; }
    constexpr Rgb operator*(Rgb o) const { return {r * o.r, g * o.g, b * o.b}; }
    constexpr Rgb operator*(float f) const { return {r * f, g * f, b * f}; }
    float Brightness() const { return 0.3f * r + 0.59f * g + 0.11f * b; }

    // From 0xRRGGBB.
    static constexpr Rgb Of(uint32_t hex) {
        return {static_cast<float>(hex >> 16 & 255) / 255, static_cast<float>(hex >> 8 & 255) / 255,
                static_cast<float>(hex & 255) / 255};
    }
};

constexpr Rgb Mix(Rgb a, Rgb b, float t) {
    return a * (1 - t) + b * t;
}

// A stronger (above 1) or paler colour of the same brightness.
inline Rgb Saturated(Rgb color, float amount) {
    const float grey = color.Brightness();
    const auto channel = [&](float value) { return std::clamp(grey + (value - grey) * amount, 0.0f, 1.0f); };
    return {channel(color.r), channel(color.g), channel(color.b)};
}
// The colour where light does not reach: deeper, and a little toward blue and red.
inline Rgb Shaded(Rgb color) {
    return Saturated(color * Rgb{0.76f, 0.70f, 0.80f}, 1.12f);
}
inline Rgb Lit(Rgb color) {
    return Mix(color, Rgb{1.0f, 0.99f, 0.92f}, 0.32f);
}
// The colour of the line around a shape.
inline Rgb Contour(Rgb color) {
    return Mix(Saturated(color * 0.36f, 1.25f), Rgb{0.13f, 0.08f, 0.20f}, 0.45f);
}
