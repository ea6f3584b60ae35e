#pragma once

#include <optional>
#include <string_view>

// A colour with straight alpha, each channel 0..1. Alpha may be set above 1 and is kept so; drawing clamps it.
struct Color {
    float r = 1;
    float g = 1;
    float b = 1;
    float a = 1;

    constexpr bool operator==(const Color&) const = default;
    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    constexpr Color operator*(const Color& o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }

    // Reads "#RGB", "#RRGGBB" or "#RRGGBBAA", with or without "#".
    static std::optional<Color> FromHex(std::string_view text);
};

constexpr Color Lerp(const Color& a, const Color& b, float t) {
    return {a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t, a.a + (b.a - a.a) * t};
}
