#pragma once

#include <array>
#include <cstdint>

#include "engine/core/Ref.h"
#include "engine/core/Vec2.h"
#include "engine/tween/Ease.h"

// Game time in whole microseconds, so that moments that are meant to be equal are equal.
using Micros = int64_t;

// A property of some class of objects or components that can be moved: up to four numbers that are read and written
// together. A new kind of target is a new one of these.
struct TweenProperty {
    int size;
    void (*read)(const Handled& target, float* values);
    void (*write)(Handled& target, const float* values);
};

// What a motion does to a property.
struct MotionPlan {
    enum class Way : uint8_t {
        To,         // to the goal
        ToNearest,  // to the goal as an angle, by the shortest way
        By,         // by the goal as an amount
        Arcs,       // these end where they began
        Shake,
        Punch,
    };
    const TweenProperty* property = nullptr;
    Ref<Handled> target;
    Way way = Way::To;
    uint8_t axes = 0;  // which of the numbers, one bit each
    std::array<float, 4> goal{};
    int hops = 1;  // of those that end where they began
    float randomness = 0;
    float elasticity = 0;
    bool fadesOut = true;

    bool IsAbsolute() const { return way <= Way::ToNearest; }
    bool IsPassing() const { return way >= Way::Arcs; }
};

// When and at what pace.
struct MotionPace {
    Micros start = 0;
    Micros length = 0;
    Ease ease = Ease::Standard;
    bool snaps = false;
};
