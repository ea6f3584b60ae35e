#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/Vec2.h"

// The frame in which everything that moves on a map is drawn: its lower edge lies a little below the tile, so that feet
// come to stand in its middle. Lengths are in units of the map.
class StandingFrame {
  public:
    static constexpr float GroundLine = 31;  // above the lower edge

    StandingFrame(float width, float height, float density);

    int Width() const { return width_; }
    int Height() const { return height_; }
    float Density() const { return density_; }
    Vec2 Ground() const { return {static_cast<float>(width_) / 2, GroundLine * density_}; }  // pixels, y up

    // Whether something drawn goes on above the frame.
    bool ReachesTop() const;

    void DrawShadow(Vec2 radius);
    // Pixels multiplied by alpha, as large as the frame.
    void Lay(const std::vector<uint32_t>& pixels);
    std::vector<uint32_t>& Pixels() { return pixels_; }

  private:
    int width_;
    int height_;
    float density_;
    std::vector<uint32_t> pixels_;
};
