#pragma once

#include <cstdint>
#include <vector>

#include "tools/art/ClaySight.h"

// Where clays lie in the shadow of others. Only what is painted over a clay throws one on it: of a mane behind a head
// no part is seen before it, however near it is modelled.
class Shadows {
  public:
    // `order`: the clays as they are painted, the hindmost first.
    Shadows(const Sculpture& sculpture, const std::vector<ClaySight>& sights, const std::vector<int>& order,
            float unit);

    // Whether one falls on a clay, at a place counted from the corner of its sight.
    bool FallOn(int clay, int x, int y) const { return shaded_[clay][static_cast<size_t>(y) * widths_[clay] + x] != 0; }

  private:
    // The nearest surface of all that is painted over the clay at hand.
    struct Nearest {
        int left = 100000, bottom = 100000, right = -100000, top = -100000;
        std::vector<float> depth;

        explicit Nearest(const std::vector<ClaySight>& sights);
        void Add(const ClaySight& sight);
    };

    std::vector<std::vector<uint8_t>> shaded_;
    std::vector<int> widths_;
};
