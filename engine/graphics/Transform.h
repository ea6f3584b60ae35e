#pragma once

#include "engine/core/Vec2.h"

// A place in the plane: x to the right, y up; (a, b, x) and (c, d, y) are the rows of its matrix.
struct Transform {
    float a = 1, b = 0, x = 0;
    float c = 0, d = 1, y = 0;

    Vec2 Apply(Vec2 p) const { return {a * p.x + b * p.y + x, c * p.x + d * p.y + y}; }
    Transform operator*(const Transform& inner) const {
        return {a * inner.a + b * inner.c, a * inner.b + b * inner.d, a * inner.x + b * inner.y + x,
                c * inner.a + d * inner.c, c * inner.b + d * inner.d, c * inner.x + d * inner.y + y};
    }
    // The identity when a scale is 0.
    Transform Inverse() const {
        const float determinant = a * d - b * c;
        if (determinant == 0) return {};
        const float f = 1 / determinant;
        return {d * f, -b * f, (b * y - d * x) * f, -c * f, a * f, (c * x - a * y) * f};
    }
    bool operator==(const Transform&) const = default;
};
