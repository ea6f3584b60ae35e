/*
 * Does vector arithmetic on four pixels at a time, with the compiler's vector types and SSE2 where
 * the machine has it. Values come in through LoadFour, comparisons turn into masks, and masks
 * choose between two results that have both been worked out for all four pixels. Nothing branches
 * for a single pixel; IsAny tells a caller whether a condition still holds for one of them.
 */
#pragma once

#include <cmath>
#include <cstdint>
#include <cstring>
#ifdef __SSE2__
#include <emmintrin.h>
#endif

#include "tools/art/Vec3.h"

// Numbers of four neighbouring pixels, worked out side by side. Each of them is rounded as if it stood alone, so every
// machine draws the same pictures.
using Four = float __attribute__((vector_size(16)));
// Comparisons give -1 where they hold and 0 elsewhere; `condition ? a : b` chooses for each pixel.
using FourInts = int32_t __attribute__((vector_size(16)));

inline constexpr int Together = 4;
inline constexpr Four Ahead{0, 1, 2, 3};  // how far each pixel is from the first

template <class Vector, class Number>
Vector LoadFour(const Number* numbers) {
    // Copying bytes lets the numbers lie at any address, aligned or not, but four of them must be
    // there.
    Vector four;
    std::memcpy(&four, numbers, sizeof four);
    return four;
}
template <class Vector, class Number>
void StoreFour(Number* numbers, Vector four) {
    std::memcpy(numbers, &four, sizeof four);
}

inline bool IsAny(FourInts condition) {
#ifdef __SSE2__
    // Takes the sign bit of each lane, so it agrees with the branch below only for masks of 0 and
    // -1, not for integers such as 5.
    return _mm_movemask_ps(reinterpret_cast<__m128>(condition)) != 0;
#else
    return (condition[0] | condition[1] | condition[2] | condition[3]) != 0;
#endif
}

inline Four Sqrt(Four four) {
#ifdef __SSE2__
    return _mm_sqrt_ps(four);
#else
    return {std::sqrt(four[0]), std::sqrt(four[1]), std::sqrt(four[2]), std::sqrt(four[3])};
#endif
}

inline Four Least(Four a, Four b) {
    return b < a ? b : a;
}
inline Four Clamp(Four four, float from, float to) {
    const Four least = Four{} + from, most = Four{} + to;
    return four < least ? least : most < four ? most : four;
}

struct FourVec3 {
    Four x, y, z;

    Vec3 At(int pixel) const { return {x[pixel], y[pixel], z[pixel]}; }
    FourVec3 operator+(const FourVec3& o) const { return {x + o.x, y + o.y, z + o.z}; }
    FourVec3 operator-(const FourVec3& o) const { return {x - o.x, y - o.y, z - o.z}; }
    FourVec3 operator+(Vec3 o) const { return {x + o.x, y + o.y, z + o.z}; }
    FourVec3 operator-(Vec3 o) const { return {x - o.x, y - o.y, z - o.z}; }
    FourVec3 operator*(Four f) const { return {x * f, y * f, z * f}; }
    FourVec3 operator*(float f) const { return {x * f, y * f, z * f}; }
};

inline FourVec3 operator*(Vec3 v, Four f) {
    return {v.x * f, v.y * f, v.z * f};
}
inline FourVec3 operator+(Vec3 a, const FourVec3& b) {
    return {a.x + b.x, a.y + b.y, a.z + b.z};
}
inline Four Dot(const FourVec3& a, const FourVec3& b) {
    return a.x * b.x + a.y * b.y + a.z * b.z;
}
inline Four Dot(const FourVec3& a, Vec3 b) {
    return a.x * b.x + a.y * b.y + a.z * b.z;
}
inline FourVec3 Choose(FourInts condition, const FourVec3& a, const FourVec3& b) {
    return {condition ? a.x : b.x, condition ? a.y : b.y, condition ? a.z : b.z};
}
inline FourVec3 Normalized(const FourVec3& v) {
    const Four length = Sqrt(Dot(v, v));
    const FourInts isLong = length > 1e-9f;
    // A zero length gives infinities or NaN in its lane, which Choose then replaces with (0, 0,
    // 1); the other lanes keep their own results.
    const FourVec3 normal = v * (1 / length);
    const Four none{};
    return Choose(isLong, normal, {none, none, none + 1});
}
