#pragma once

#include <functional>
#include <vector>

#include "tools/places/GroundBook.h"
#include "tools/places/MapSource.h"
#include "tools/places/ThingBook.h"

class Paper;

// Light and shade in rooms: it is darker below walls, along the edges and in corners, and day falls in at the windows.
class RoomLight {
  public:
    RoomLight(const MapSource& map, const GroundBook& grounds, const ThingBook& things);

    // Only what belongs to a room is shaded.
    void Lay(Paper& paper) const;

  private:
    using Cells = std::vector<float>;
    enum class Part { Beyond, Wall, Floor };

    Part PartAt(int x, int y) const;
    Cells Measure(const std::function<float(Vec2 place)>& value, int reach) const;
    void Clip(Paper& paper, Part part) const;
    float DayAt(Vec2 place) const;

    const MapSource& map_;
    const GroundBook& grounds_;
    int columns_;
    int rows_;
    std::vector<Vec2> windows_;  // the middles of their sills on the floor, y down
};
