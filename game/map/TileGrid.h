#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

// A number for each tile of a map, counted from its lower left corner. Beyond the edges it answers with one and the
// same number.
class TileGrid {
  public:
    TileGrid() = default;
    TileGrid(int32_t width, int32_t height, int32_t value, int32_t outside)
        : width_(width), height_(height), outside_(outside), values_(static_cast<size_t>(width) * height, value) {}

    bool Holds(int32_t x, int32_t y) const { return x >= 0 && y >= 0 && x < width_ && y < height_; }
    int32_t At(int32_t x, int32_t y) const { return Holds(x, y) ? values_[Index(x, y)] : outside_; }
    void Set(int32_t x, int32_t y, int32_t value) {
        if (Holds(x, y)) values_[Index(x, y)] = value;
    }

  private:
    size_t Index(int32_t x, int32_t y) const { return static_cast<size_t>(y) * width_ + x; }

    int32_t width_ = 0;
    int32_t height_ = 0;
    int32_t outside_ = 0;
    std::vector<int32_t> values_;
};
