#pragma once

#include <cstdint>
#include <optional>

#include "engine/core/Color.h"

enum class TextAlign : int32_t { Left, Center, Right };
enum class TextVerticalAlign : int32_t { Top, Middle, Bottom };
// What becomes of text that is too long for its rectangle: it runs over the edge, ends in "…", or just ends.
enum class TextOverflow : int32_t { Overflow, Ellipsis, Cut };

// How a stretch of a text differs from the label that shows it.
struct TextStyle {
    float size = 1;  // times the label's font size
    std::optional<Color> color;
    std::optional<TextAlign> align;
    bool isBold = false;
    bool keepsTogether = false;  // no line ends inside

    bool operator==(const TextStyle&) const = default;
};
