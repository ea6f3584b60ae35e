#pragma once

#include "engine/core/Json.h"
#include "engine/core/Vec2.h"

// Two numbers of a description, such as a place or a size.
inline Vec2 PairOf(const Json& value, Vec2 otherwise = {}) {
    return value ? Vec2{value[0].Float(), value[1].Float()} : otherwise;
}
