#pragma once

#include <string>

#include "engine/graphics/Bitmap.h"

// Small copies of what the screen shows, side by side in one picture.
class PictureSheet {
  public:
    // `part`: how much of the screen's width is shown, around its middle.
    PictureSheet(int columns, int shrinking, float part) : columns_(columns), shrinking_(shrinking), part_(part) {}

    void Add(const Bitmap& picture);
    // Into the folder for pictures.
    void Write(const std::string& name) const;

  private:
    int columns_, shrinking_;
    float part_;
    int width_ = 0, height_ = 0;  // of one copy
    std::vector<std::vector<uint32_t>> copies_;
};
