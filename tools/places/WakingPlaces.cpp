/*
 * Collects two tiles for each event named comes-round: its own, and the next one in the direction
 * that its first page gives. A tile shared by two events is kept once.
 */
#include "tools/places/WakingPlaces.h"

#include "engine/core/Json.h"
#include "game/map/MapGeometry.h"

std::set<std::pair<int, int>> FindWakingPlaces(const Json& events) {
    std::set<std::pair<int, int>> tiles;
    for (const Json& event : events) {
        if (event["NAME"].Text() != "comes-round") continue;
        const int x = event["X"].Int(), y = event["Y"].Int();
        const MapGeometry::Step ahead = MapGeometry::StepTowards(event["PAGES"][0]["DEFAULT-DIRECTION"].Text());
        tiles.emplace(x, y);
        tiles.emplace(x + ahead.x, y + ahead.y);
    }
    return tiles;
}
