/*
 * Takes a map's place as a line of the banner texts; 0 or less gives an empty name.
 */
#include "game/data/PlaceNames.h"

#include "game/core/GameStrings.h"
#include "game/data/DatabaseMaps.h"

std::string PlaceNames::Of(int32_t map) {
    const int32_t place = DatabaseMaps::GetMap(map).place;
    return place > 0 ? GameStrings::Get("other/banners", place) : "";
}
