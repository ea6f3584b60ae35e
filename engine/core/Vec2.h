/*
 * Small value types for plane geometry: Vec2 does arithmetic by component, and Bounds and Lerp()
 * are built on it.
 */
#pragma once

#include <cmath>

// A point, a size or a direction in canvas units: x to the right, y up.
struct Vec2 {
    float x = 0;
    float y = 0;

    constexpr Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
    constexpr Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
    // By component, for scaling each axis; this is no dot product.
    constexpr Vec2 operator*(Vec2 o) const { return {x * o.x, y * o.y}; }
    constexpr Vec2 operator*(float f) const { return {x * f, y * f}; }
    constexpr Vec2 operator/(float f) const { return {x / f, y / f}; }
    constexpr Vec2 operator-() const { return {-x, -y}; }
    constexpr Vec2& operator+=(Vec2 o) { return *this = *this + o; }
    constexpr Vec2& operator-=(Vec2 o) { return *this = *this - o; }
    constexpr bool operator==(const Vec2&) const = default;

    float Length() const { return std::sqrt(x * x + y * y); }
};

// A quarter of the way from (0, 0) to (8, 4) is (2, 1). t isn't limited, so 1.5 goes past b.
constexpr Vec2 Lerp(Vec2 a, Vec2 b, float t) {
    return a + (b - a) * t;
}
constexpr Vec2 Lerp(Vec2 a, Vec2 b, Vec2 t) {
    return a + (b - a) * t;
}

constexpr float Pi = 3.14159265f;  // half a turn

// An upright box between two corners.
struct Bounds {
    Vec2 min;
    Vec2 max;

    constexpr Vec2 Size() const { return max - min; }
    constexpr Vec2 Center() const { return (min + max) * 0.5f; }
    // The lower edges belong to the box and the upper ones don't, so a point on the border of two
    // adjoining boxes is in only one.
    constexpr bool Contains(Vec2 p) const { return p.x >= min.x && p.x < max.x && p.y >= min.y && p.y < max.y; }
    constexpr bool Overlaps(const Bounds& o) const {
        // Boxes that only touch, such as 0 to 10 and 10 to 20, don't overlap.
        return min.x < o.max.x && o.min.x < max.x && min.y < o.max.y && o.min.y < max.y;
    }
    constexpr bool operator==(const Bounds&) const = default;
};
