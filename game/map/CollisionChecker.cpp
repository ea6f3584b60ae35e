/*
 * Decides whether a step onto a tile is allowed, by looking up the tile's number in the list for
 * the side on which the walker comes in. Verify puts the exceptions of the running game before
 * that lookup.
 */
#include "game/map/CollisionChecker.h"

#include <algorithm>
#include <array>

#include "game/core/Configuration.h"
#include "game/map/MapData.h"
#include "game/save/FrozenBridges.h"
#include "game/save/SaveData.h"

namespace {

// Whoever heads down comes in by the upper side.
constexpr std::array upSources = {481, 485, 549, 609, 613, 642, 646, 677};
constexpr std::array leftSources = {512, 516, 518, 609, 613, 640, 644, 646};
constexpr std::array downSources = {485, 545, 549, 613, 640, 644, 673, 677};
constexpr std::array rightSources = {514, 516, 518, 642, 644, 646, 673, 677};

template <class List>
bool Holds(const List& list, int32_t code) {
    return std::ranges::find(list, code) != list.end();
}

}  // namespace

// Code 481 is only in upSources, so it can be entered heading down and in no other way; 516 lets
// walkers through to the left and right. An unknown heading enters nothing but Free tiles.
bool CollisionChecker::IsOpen(std::string_view heading, int32_t code) {
    if (code == MapData::Free) return true;
    if (code == MapData::Blocked) return false;
    if (heading == "down") return Holds(upSources, code);
    if (heading == "right") return Holds(leftSources, code);
    if (heading == "up") return Holds(downSources, code);
    if (heading == "left") return Holds(rightSources, code);
    return false;
}

bool CollisionChecker::Verify(std::string_view heading, int32_t code, int32_t x, int32_t y) {
    if (code == MapData::Free || Configuration::DEBUG_POSTPROCESSING_MODE) return true;
    // Asked before the number, so a bridge opens even a Blocked tile, from any side.
    if (SaveData::current && FrozenBridges::HasBridge(SaveData::current->mapID, x, y)) return true;
    return IsOpen(heading, code);
}
