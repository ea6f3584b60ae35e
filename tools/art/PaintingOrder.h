#pragma once

#include <vector>

#include "tools/art/ClaySight.h"

// The order in which the clays of a sculpture are painted over each other, the hindmost first: nobody before those that
// lie behind it.
std::vector<int> FindPaintingOrder(const Sculpture& sculpture, const std::vector<ClaySight>& sights, float unit);
