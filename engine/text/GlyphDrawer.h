#pragma once

#include <cstdint>
#include <vector>

#include "engine/text/FontFace.h"

// How much of each pixel a glyph covers, rows from top to bottom.
struct GlyphPicture {
    int left = 0;  // of its first column, from where the letter begins
    int top = 0;   // of its first row's upper edge, above the base line
    int width = 0;
    int height = 0;
    std::vector<uint8_t> cover;
};

// Draws single glyphs with FreeType at exactly the size in which they appear.
class GlyphDrawer {
  public:
    // Larger letters are drawn at this size and stretched.
    static constexpr float MaxSize = 300;

    struct Shape {
        float size = 36;     // pixels an em
        float shift = 0;     // to the right, a part of a pixel
        float boldness = 0;  // by how many pixels it is thicker
        float stroke = 0;    // above 0: only the stroke of this width around the glyph
    };

    // An empty picture for blanks, and for whatever a damaged font makes too large.
    static GlyphPicture Draw(const FontFace& face, uint32_t glyph, const Shape& shape);
};
