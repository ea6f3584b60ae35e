#pragma once

#include <vector>

#include "tools/places/MapSource.h"

class MapTables;

// Where somebody comes to who walks about on a map, from one place or from several.
class ReachableTiles {
  public:
    ReachableTiles(const MapSource& map, const MapTables& tables);

    // Together with what was added before. The tile has to be free.
    void AddFrom(int x, int y);
    // Whether one comes to stand right before that tile: then one can push against it, and talk to whoever is there.
    bool LeadBefore(int x, int y) const;

  private:
    bool Holds(int x, int y) const { return map_.Holds(x, y) && isReached_[Index(x, y)]; }
    size_t Index(int x, int y) const { return static_cast<size_t>(y) * map_.Width() + x; }

    const MapSource& map_;
    const MapTables& tables_;
    std::vector<bool> isReached_;
};
