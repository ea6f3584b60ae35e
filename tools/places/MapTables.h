#pragma once

#include "tools/builder/Job.h"
#include "tools/places/GroundBook.h"
#include "tools/places/MapSource.h"
#include "tools/places/ThingBook.h"

// What the game has to know of a map's tiles: where one can walk, and where tall grass grows.
class MapTables {
  public:
    MapTables(const MapSource& map, const GroundBook& grounds, const ThingBook& things);

    bool IsFree(int x, int y) const { return map_.Holds(x, y) && isFree_[Index(x, y)]; }
    // To a tile beside it.
    bool CanStep(int x, int y, int toX, int toY) const;
    // Whether somebody who steps on the ice beside it slides on to this tile. No event stops him.
    bool IsOnSlide(int x, int y) const;
    void Write(const std::string& folder, int grass, JobOutput& output) const;

  private:
    void Apply(const MapSource::Mark& mark);
    size_t Index(int x, int y) const { return static_cast<size_t>(map_.Height() - 1 - y) * map_.Width() + x; }
    int EntryCode(int x, int y) const;
    void Block(const ThingBook::Thing& thing, int x, int y);

    const MapSource& map_;
    std::vector<bool> isFree_;  // from the upper left
    std::vector<int> heights_;
    std::vector<int> tags_;  // likewise
};
