#pragma once

#include <string>

#include "Bitmap.h"

// Small copies of what the screen shows, side by side in one picture.
class PictureSheet {
  public:
    PictureSheet(int columns, int shrinking) : columns_(columns), shrinking_(shrinking) {}

    void Add(const Bitmap& picture);
    // Into the folder for pictures.
    void Write(const std::string& name) const;

  private:
    int columns_, shrinking_;
    int width_ = 0, height_ = 0;  // of one copy
    std::vector<std::vector<uint32_t>> copies_;
};
