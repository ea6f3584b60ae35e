#pragma once

#include <string_view>
#include <vector>

#include "engine/core/Vec2.h"
#include "tools/art/Four.h"

// A closed curve through points, and how deep inside it a place lies. Ears, fins, leaves, flames and wings are cut from
// such curves. Written as "x,y x,y ...", y up; "!" after a point makes it a corner, all others are rounded.
class Outline {
  public:
    explicit Outline(std::string_view points);

    // The distance to the curve, positive inside; its slope comes with it.
    struct Depths {
        Four distance;
        Four slopeX, slopeY;
    };
    Depths At(Four x, Four y) const;

    const Bounds& Box() const { return box_; }
    float Deepest() const { return deepest_; }

  private:
    float Cell(int column, int row) const { return cells_[static_cast<size_t>(row) * columns_ + column]; }

    Bounds box_;
    std::vector<float> cells_;  // distances on a grid over the box
    int columns_ = 0;
    int rows_ = 0;
    float cellSize_ = 1;
    float deepest_ = 0;
};
