#pragma once

#include <string>
#include <utility>
#include <vector>

class JobList;
class MapSource;
class Paper;
class Scenery;

// Tiles on a way or right beside it on which nobody sees the hero, because something higher than he is stands in front.
class HiddenTiles {
  public:
    // `top` is what the map shows above people. The places of merchants in their stalls don't count.
    static std::vector<std::pair<int, int>> Find(const MapSource& map, const Scenery& scenery, const Paper& top);
};

// Tells of those on a map, which it paints small for that.
void AddHiddenTilesJob(JobList& jobs, const std::string& number);
