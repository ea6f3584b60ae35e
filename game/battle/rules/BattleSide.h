#pragma once

#include <cstdint>

// The two sides of a battle. What belongs to each lies in arrays that are asked by side.
enum class BattleSide : int32_t { Player, Enemy };

constexpr BattleSide Other(BattleSide side) {
    return side == BattleSide::Player ? BattleSide::Enemy : BattleSide::Player;
}
