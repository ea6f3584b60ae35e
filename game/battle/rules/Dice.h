#pragma once

#include <cstdint>
#include <iterator>

#include "engine/core/Random.h"

// The rolls of the rules. Both ends are included.
namespace Dice {

inline int32_t Roll(int32_t from, int32_t to) {
    return Random::Rules().Int(from, to + 1);
}

// True in `percent` of a hundred cases.
inline bool Chance(int32_t percent) {
    return Roll(1, 100) <= percent;
}

template <class List>
auto& Pick(List& list) {
    return list[static_cast<size_t>(Random::Rules().Int(0, static_cast<int32_t>(std::size(list))))];
}

}  // namespace Dice
