/*
 * Walks a companion out of the hero's tile and back into it by queuing movement actions. ComeOut
 * puts him on that tile, lets FindWayOut choose a way of one or two steps, has the pet clear the
 * tiles along it, and ends with a turn towards the hero. GoBack runs the same search the other way
 * round and hides him at the end. Both do nothing while there is no hero.
 */
#include "game/overworld/MapCompanion.h"

#include <array>
#include <string>

#include "game/overworld/events/EntityMovement.h"
#include "game/overworld/MapPet.h"
#include "game/overworld/MapPlayer.h"

namespace {

using Tile = MapCompanion::Tile;

constexpr float FadeSeconds = 0.3f;

// Sideways first on the way out and last on the way back: nobody passes in front of the hero.
constexpr std::array<std::string_view, 4> Outwards{"right", "left", "up", "down"};
constexpr std::array<std::string_view, 4> Back{"up", "down", "left", "right"};
constexpr size_t FirstSteps = 3;  // of those on the way out
constexpr size_t BesideHero = 2;

// Two steps take no longer than one.
void Walk(Entity& companion, const std::vector<std::string_view>& way) {
    using Pace = MovementAction::Pace;
    for (const std::string_view direction : way)
        companion.movement->AddAction(
            {MovementAction::Steps{std::string(direction), 1, way.size() > 1 ? Pace::Run : Pace::Walk}});
}

}  // namespace

void MapCompanion::ComeOut(Entity& companion, std::optional<Tile> wanted) const {
    const Entity* hero = player_.Hero();
    if (hero == nullptr) return;
    companion.ChangePosition(hero->x, hero->y);
    companion.Fade(1, 0);
    companion.SetBodyVisible(true);
    const Way way = FindWayOut(*hero, wanted);
    Tile tile{hero->x, hero->y};
    for (const std::string_view direction : way) {
        // The steps are queued later, so the tile is followed by hand; after the loop it is where
        // he will end, which the final turn needs.
        tile = MapGeometry::Next(tile, direction);
        pet_.MakeRoomAt(tile.x, tile.y);
    }
    Walk(companion, way);
    companion.movement->AddAction(
        {MovementAction::Idle{std::string(MapGeometry::DirectionTo(tile.x, tile.y, hero->x, hero->y))}});
}

MapCompanion::Way MapCompanion::FindWayOut(const Entity& hero, std::optional<Tile> wanted) const {
    const Tile from{hero.x, hero.y};
    const Directions first = Directions(Outwards).first(FirstSteps);
    std::vector<Tile> places;
    if (wanted) places.push_back(*wanted);
    // Face to face with him, where nobody else is.
    if (hero.directionName == "left") places.push_back(MapGeometry::Next(from, "left"));
    // For a hero who looks left the order is left, right, left; otherwise right comes before left.
    // The repeated place costs a second search and changes nothing.
    for (const std::string_view direction : first.first(BesideHero))
        places.push_back(MapGeometry::Next(from, direction));
    // All places are tried around the pet first; a second round lets the way lead over the pet's
    // tile.
    for (const bool mayMovePet : {false, true}) {
        for (const Tile& place : places) {
            Way way = FindWay(from, place, first, Outwards, mayMovePet);
            if (!way.empty()) return way;
        }
    }
    // The hero's head would hide him there, so that the pet has made room before.
    return FindWay(from, MapGeometry::Next(from, "up"), first, {}, true);
}

MapCompanion::Way MapCompanion::FindWay(Tile from, Tile to, Directions first, Directions last, bool mayMovePet) const {
    // An empty way means "already there" as well as "no way", so a wanted tile equal to the hero's
    // own is passed over.
    if (from == to) return {};
    for (const std::string_view direction : first) {
        const Tile next = MapGeometry::Next(from, direction);
        if (!player_.CanStep(direction, from.x, from.y) || (!mayMovePet && pet_.IsAt(next.x, next.y))) continue;
        if (next == to) return {direction};
        if (last.empty()) continue;
        // The empty `last` ends the search after this second step, so `rest` holds one direction
        // at most.
        const Way rest = FindWay(next, to, last, {}, mayMovePet);
        if (!rest.empty()) return {direction, rest.front()};
    }
    return {};
}

void MapCompanion::GoBack(Entity& companion) const {
    const Entity* hero = player_.Hero();
    if (hero == nullptr) return;
    const Way way = FindWay({companion.x, companion.y}, {hero->x, hero->y}, Back, Back, true);
    Walk(companion, way);
    // Without a way he fades where he stands. The wait lasts as long as the fade, so that the
    // hiding queued behind it doesn't cut it short.
    if (way.empty()) {
        companion.Fade(0, FadeSeconds);
        companion.movement->AddAction({MovementAction::Wait{FadeSeconds}});
    }
    companion.movement->AddAction({MovementAction::Show{false}});
}
