#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Background.h"
#include "engine/core/Bytes.h"
#include "engine/graphics/Bitmap.h"

// The pixels of a picture on its way to the graphics memory: whole, or a grid of square cells, of which those without
// any content take no room.
class PixelGrid {
  public:
    // A program that draws next to nothing need not unpack what it never shows.
    static inline Background::Batch::Start startOfUnpacking = Background::Batch::Start::AtOnce;

    PixelGrid() = default;
    explicit PixelGrid(Bitmap bitmap);
    // Has the workers unpack the builder's quick form cell by cell, and returns at once: whoever reads pixels too early
    // helps them. Damage gives one log line; there is no grid when it hits the header, and cells that it hits are
    // empty.
    static std::optional<PixelGrid> Unpack(Blob bytes, std::string source,
                                           Background::Batch::Start start = startOfUnpacking);
    bool IsUnpacked() const { return unpacking_.IsDone(); }
    // Lets go of the pixels. They are unpacked once more when somebody reads them, or by the workers when he says
    // beforehand that he will.
    void PutAway();
    void WillBeRead() const { unpacking_.Begin(); }

    int Width() const { return width_; }
    int Height() const { return height_; }
    bool IsEmpty() const { return cells_ == nullptr; }
    uint32_t At(int x, int y) const;

    // A rectangle of pixels. Beyond the picture's edges its outermost pixels go on.
    struct Area {
        int x = 0, y = 0, width = 0, height = 0;
    };
    void Copy(const Area& area, std::vector<uint32_t>& into) const;

  private:
    void PlanUnpacking(Background::Batch::Start start);
    void CopyRow(int x, int y, int count, uint32_t* to) const;
    int Columns() const { return (width_ + cellSide_ - 1) / cellSide_; }

    int width_ = 0;
    int height_ = 0;
    int cellSide_ = 1;
    using Cells = std::vector<std::vector<uint32_t>>;
    std::shared_ptr<Cells> cells_;
    Blob packed_;  // none when they are not of the quick form
    std::string source_;
    Background::Batch unpacking_;
};
