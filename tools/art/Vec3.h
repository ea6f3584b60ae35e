#pragma once

#include <cmath>

// A point or direction in space: x to the right, y up, z toward the viewer.
struct Vec3 {
    float x = 0;
    float y = 0;
    float z = 0;

    constexpr Vec3 operator+(Vec3 o) const { return {x + o.x, y + o.y, z + o.z}; }
    constexpr Vec3 operator-(Vec3 o) const { return {x - o.x, y - o.y, z - o.z}; }
    constexpr Vec3 operator*(float f) const { return {x * f, y * f, z * f}; }
    constexpr Vec3 operator-() const { return {-x, -y, -z}; }
    float Length() const { return std::sqrt(x * x + y * y + z * z); }
};

constexpr float Dot(Vec3 a, Vec3 b) {
    return a.x * b.x + a.y * b.y + a.z * b.z;
}
constexpr Vec3 Cross(Vec3 a, Vec3 b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
constexpr Vec3 Lerp(Vec3 a, Vec3 b, float t) {
    return a + (b - a) * t;
}
inline Vec3 Normalized(Vec3 v) {
    const float length = v.Length();
    return length > 1e-9f ? v * (1 / length) : Vec3{0, 0, 1};
}

// A place in space with axes of its own: where its x, y and z lead, and where its origin lies.
struct Frame {
    Vec3 x{1, 0, 0};
    Vec3 y{0, 1, 0};
    Vec3 z{0, 0, 1};
    Vec3 origin;

    template <class Vector = Vec3>
    constexpr Vector Direction(const Vector& v) const {
        return x * v.x + y * v.y + z * v.z;
    }
    template <class Vector = Vec3>
    constexpr Vector Point(const Vector& p) const {
        return Direction(p) + origin;
    }
    // `inner` is given in this frame's terms.
    constexpr Frame operator*(const Frame& inner) const {
        return {Direction(inner.x), Direction(inner.y), Direction(inner.z), Point(inner.origin)};
    }
    Frame Inverse() const {
        const float scale = 1 / Dot(x, Cross(y, z));
        const Vec3 a = Cross(y, z) * scale;
        const Vec3 b = Cross(z, x) * scale;
        const Vec3 c = Cross(x, y) * scale;
        Frame inverse{{a.x, b.x, c.x}, {a.y, b.y, c.y}, {a.z, b.z, c.z}, {}};
        inverse.origin = -inverse.Direction(origin);
        return inverse;
    }

    static constexpr Frame At(Vec3 place) { return {{1, 0, 0}, {0, 1, 0}, {0, 0, 1}, place}; }
    static constexpr Frame Scaled(Vec3 factors) {
        return {{factors.x, 0, 0}, {0, factors.y, 0}, {0, 0, factors.z}, {}};
    }
    static constexpr Frame Sized(Vec3 place, float size) { return {{size, 0, 0}, {0, size, 0}, {0, 0, size}, place}; }
    // Degrees. Yaw turns z toward x, pitch turns z toward y, roll turns x toward y.
    static Frame Yaw(float degrees) {
        const float a = degrees * 0.0174532925f;
        return {{std::cos(a), 0, -std::sin(a)}, {0, 1, 0}, {std::sin(a), 0, std::cos(a)}, {}};
    }
    static Frame Pitch(float degrees) {
        const float a = degrees * 0.0174532925f;
        return {{1, 0, 0}, {0, std::cos(a), -std::sin(a)}, {0, std::sin(a), std::cos(a)}, {}};
    }
    static Frame Roll(float degrees) {
        const float a = degrees * 0.0174532925f;
        return {{std::cos(a), std::sin(a), 0}, {-std::sin(a), std::cos(a), 0}, {0, 0, 1}, {}};
    }
};
