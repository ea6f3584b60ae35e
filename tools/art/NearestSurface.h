#pragma once

#include <cstdint>
#include <vector>

#include "tools/art/ClaySight.h"

// The nearest surface over all clays, for the shadows that they throw on each other.
class NearestSurface {
  public:
    explicit NearestSurface(const std::vector<ClaySight>& sights);
    void Add(const ClaySight& sight, int index);

    // Whether another clay than `index` is nearer than `z` at a place of the picture.
    bool Shades(int x, int y, int index, float z) const;

  private:
    int left_ = 0, bottom_ = 0, width_ = 0, height_ = 0;
    std::vector<float> depth_;
    std::vector<int16_t> owner_;
};
