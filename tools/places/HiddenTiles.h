#pragma once

#include <string>
#include <utility>
#include <vector>

class JobList;
class MapPainter;
class MapSource;
class Paper;
class Scenery;

// Tiles that aren't what they look like.
class HiddenTiles {
  public:
    using Tiles = std::vector<std::pair<int, int>>;

    // Something higher than the hero stands in front of him there: he is hardly seen, on a way or right beside it, or
    // not at all. `top` is what the map shows above people. The places of merchants in their stalls don't count.
    static Tiles Find(const MapSource& map, const Scenery& scenery, const Paper& top);
    // On a map whose things are painted whole below people he would stand on top of one that is in front of him.
    static Tiles FindRoofs(const MapSource& map, const Scenery& scenery, const Paper& top);
    // Another ground has spilt over the one that lies there, as a path over tall grass.
    static Tiles FindOverlaid(const MapSource& map, const Scenery& scenery, const MapPainter& painter);
    // Nobody can go there, though there is nothing to be seen that is in the way.
    static Tiles FindBare(const MapSource& map, const Scenery& scenery, float density);
    // Tall grass into which nobody can step; the first tile of each patch.
    static Tiles FindClosedGrass(const MapSource& map, const Scenery& scenery);
    // One thing stands inside another.
    static Tiles FindShared(const MapSource& map, const Scenery& scenery);
};

// Tells of those on a map, which it paints small for that.
void AddHiddenTilesJob(JobList& jobs, const std::string& number);
