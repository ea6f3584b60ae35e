#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "tools/art/Rgb.h"

class IconShelf;

// Puts an icon together from drawings, as one line of text says it: the drawings from back to front, parted by commas.
//
//   rock, fire at 22 9 size 14, wing at 8 16 size 12 turn 20 flip tint ghost
//
// `at` is the middle of a drawing in the square of 32 units, `size` its width (32), `turn` in degrees clockwise, `flip`
// mirrors it, and `tint` repaints it in shades of one colour: "#3a8fe8" or a name.
class IconRecipe {
  public:
    using Colors = std::map<std::string, Rgb, std::less<>>;

    IconRecipe(const IconShelf& shelf, const Colors& colors) : shelf_(shelf), colors_(colors) {}

    // Inner SVG text; empty, with the reason, when the line makes no sense.
    std::string Compose(std::string_view line, std::string& reason) const;

  private:
    std::string Layer(std::string_view text, std::string& reason) const;
    const IconShelf& shelf_;
    const Colors& colors_;
};
