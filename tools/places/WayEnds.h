#pragma once

#include <vector>

#include "tools/places/GroundBook.h"
#include "tools/places/MapSource.h"
#include "tools/places/Shoreline.h"
#include "tools/places/ThingBook.h"

// A way that ends in the open doesn't stop like a carpet: trodden spots lead on from there, each smaller than the last.
namespace WayEnds {

std::vector<Shoreline::Spot> Find(const MapSource& map, const GroundBook& grounds, const ThingBook& things,
                                  const GroundBook::Ground& way);

}  // namespace WayEnds
