#pragma once

#include <cstdint>

// The pace of a motion. `Standard` is the one decelerating curve used wherever nothing else is named.
enum class Ease : uint8_t {
    Standard,
    Linear,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutSine,
    OutBack,
    InBack,
    OutElastic,
    OutBounce,
};

// How far a motion has come when the part `t` (0..1) of its time is over.
float Eased(Ease ease, float t);
