#pragma once

#include "engine/graphics/Pages.h"
#include "engine/text/GlyphDrawer.h"

// Glyphs that have been drawn, on the renderer's shared pages. White, so that every text colours its own.
class GlyphCache {
  public:
    struct Glyph {
        Pages::Part part;  // none for blanks
        float left = 0;    // of the picture, from where the letter begins, in pixels
        float top = 0;     // above the base line
        int round = 0;
    };
    // Drawn when it is first asked for.
    static const Glyph& Find(const FontFace& face, uint32_t number, const GlyphDrawer::Shape& shape);

    // When the glyphs take too much room, a new round begins: everything that shows text has to be painted again, and
    // what nobody has asked for by the next call goes. True when that is so.
    static bool BeginRoundIfFull();

    // Sizes and shifts that are told apart; others are drawn as the next one.
    static float RoundSize(float size);
    static constexpr float ShiftStep = 0.25f;

    // Between tests, and before the renderer goes.
    static void Clear();
};
