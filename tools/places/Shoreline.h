#pragma once

#include <functional>
#include <vector>

#include "engine/core/Vec2.h"

// The outline of a kind of ground. It follows the tiles of the map roughly, with round corners and a hand that is never
// quite still, and knows how far every place lies inside. Lengths are in units of the map, y down.
class Shoreline {
  public:
    // `Flowing` makes slopes and bays of the steps of tiles; the middle of every tile stays on its own side.
    enum class Course { Close, Flowing };
    // Asked for places on the map, in tiles from the upper left; beyond the edges the outermost go on.
    using Covers = std::function<bool(float column, float row)>;

    // A round spot that belongs to the ground as well, and melts together with what is near.
    struct Spot {
        Vec2 place;
        float radius = 0;
    };

    // `wobble`: how far the outline strays, `seed` makes each kind stray its own way.
    Shoreline(int columns, int rows, const Covers& covers, float wobble, int seed, Course course = Course::Close,
              const std::vector<Spot>& spots = {});

    // Above 0 inside.
    float DepthAt(Vec2 place) const;
    // Closed curves around everything that lies deeper than that; holes run the other way.
    std::vector<std::vector<Vec2>> CurvesAt(float depth) const;

  private:
    static void AddSpot(const Spot& spot, std::vector<float>& cover, int width);
    float& Cell(int x, int y) { return depths_[static_cast<size_t>(y) * width_ + x]; }
    float Cell(int x, int y) const { return depths_[static_cast<size_t>(y) * width_ + x]; }

    int width_ = 0;
    int height_ = 0;
    std::vector<float> depths_;
};
