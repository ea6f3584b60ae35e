#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "game/save/creature/Unit.h"

// What the player can do to the creatures of the current game from the team page and the storage, without any window.
// Whatever is taken off a creature goes back into the bag.
class PartyCare {
  public:
    // None for an empty place, and for one that doesn't exist.
    static UnitPtr MemberAt(int32_t index);
    // A line of a string file with the creature's name, in capitals, in the place of "[nickname]".
    static std::string TextAbout(Unit& unit, std::string_view file, int line);

    enum class Obstacle { None, OnlyCompanion, NobodyElseAlive };
    static Obstacle FindObstacleToRelease(const UnitPtr& unit);
    // Nothing happens for a creature that isn't in the party, or that has an obstacle.
    static void Release(const UnitPtr& unit);

    // Calling a creature like the hero is an achievement.
    static void Rename(Unit& unit, std::string_view name);

    // Takes off what the slot holds and puts in `core`, if one is given and in the bag. False when neither happened.
    static bool ReplaceCore(Unit& unit, int32_t slot, const DatabaseItems::Entry* core);
};
