#pragma once

#include <string>
#include <utility>

#include "tools/places/Paper.h"

// Paints drawings as things that stand on one shelf: under the same lamp, with the same outline and shadow. Drawings
// are inner SVG text in a square of 32 units.
class IconBrush {
  public:
    // `file` is where the drawings come from.
    IconBrush(int pixels, std::string file) : pixels_(pixels), file_(std::move(file)) {}

    // With the room that outline and shadow need.
    void PaintThing(Paper& paper, const std::string& drawing) const;
    // On top of something else, which needs a pale outline to let go of it.
    void PaintSticker(Paper& paper, const std::string& drawing) const;
    // What stickers lie on.
    void PaintBadge(Paper& paper, const std::string& drawing) const;

  private:
    void Draw(Paper& paper, const std::string& drawing) const;
    void LayOutlined(Paper& paper, const std::string& drawing, Rgb outline) const;
    void LayLit(Paper& paper, const Paper& flat) const;
    void LayShadow(Paper& paper, const Paper& thing) const;

    int pixels_;
    std::string file_;
};
