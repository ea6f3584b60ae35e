#pragma once

#include <vector>

#include "engine/core/Vec2.h"
#include "tools/places/ThingBook.h"

// Which places of a map are covered, as its things are laid down from the front to the back. In coarse cells: what
// moves needs no finer ones.
class Foreground {
  public:
    explicit Foreground(Vec2 size);

    // Lays a picture behind all that lies there, its upper left corner at `corner` (y down). False when something
    // covers it above `height`.
    bool Add(const ThingBook::Picture& picture, float density, Vec2 corner, float height);

  private:
    int columns_;
    int rows_;
    std::vector<bool> covered_;
};
