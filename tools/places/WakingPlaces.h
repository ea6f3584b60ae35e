#pragma once

#include <set>
#include <utility>

class Json;

// The tiles of a map on which one hears that one has lost: where the beaten come round, and the tile before it. The
// game can't tell them from somebody who has caught his last opponent, so nobody else may arrive there.
std::set<std::pair<int, int>> FindWakingPlaces(const Json& events);
