#pragma once

#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

#include "Bitmap.h"

// The pixels of a picture on its way to the graphics memory: whole, or a grid of square cells, of which those without
// any content take no room.
class PixelGrid {
  public:
    PixelGrid() = default;
    explicit PixelGrid(Bitmap bitmap);
    // Unpacks the builder's quick form cell by cell, several at once. None, with one log line, when it is damaged.
    static std::optional<PixelGrid> Unpack(std::string_view bytes, std::string_view source);

    int Width() const { return width_; }
    int Height() const { return height_; }
    bool IsEmpty() const { return cells_.empty(); }
    uint32_t At(int x, int y) const;

    // A rectangle of pixels. Beyond the picture's edges its outermost pixels go on.
    struct Area {
        int x = 0, y = 0, width = 0, height = 0;
    };
    void Copy(const Area& area, std::vector<uint32_t>& into) const;

  private:
    void CopyRow(int x, int y, int count, uint32_t* to) const;
    int Columns() const { return (width_ + cellSide_ - 1) / cellSide_; }

    int width_ = 0;
    int height_ = 0;
    int cellSide_ = 1;
    std::vector<std::vector<uint32_t>> cells_;
};
