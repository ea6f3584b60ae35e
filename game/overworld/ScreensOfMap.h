#pragma once

#include "game/foundation/assets/ReadAhead.h"
#include "game/map/MapData.h"

// The screens that the scripts of a map can open.
namespace ScreensOfMap {

// Has workers decode their pictures and opening sounds.
void Prefetch(const MapData& map, ReadAhead& into);
// The same for one of them, by the name of its template.
void Prefetch(std::string_view screen, ReadAhead& into);

}  // namespace ScreensOfMap
