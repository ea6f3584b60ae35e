/*
 * Turns one glyph of a font into a picture of pixel cover with FreeType: the letter itself, or
 * only the stroke around it. Draw loads the outline into the face's glyph slot, thickens and
 * shifts it there, and Fill renders it. For a stroke, FillGrown renders the same outline grown
 * outwards and CutOut takes the letter's inside away. Where FreeType refuses to load or render,
 * the picture stays empty.
 */
#include "engine/text/GlyphDrawer.h"

#include <ft2build.h>

#include <algorithm>
#include <cmath>

#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include FT_STROKER_H

namespace {

constexpr int MaxSide = 1000;  // of a glyph's width or height

// FreeType counts in 64ths of a pixel: 0.25 becomes 16.
FT_Pos ToFixed(float pixels) {
    return static_cast<FT_Pos>(std::lround(pixels * 64));
}

// The outline's picture in whole pixels.
GlyphPicture Fill(FT_Library library, FT_Outline& outline) {
    FT_BBox box;
    FT_Outline_Get_CBox(&outline, &box);
    // Rounds outwards to whole pixels, also below zero: from -10 to 130 in 64ths gives left -1,
    // right edge 3 and a width of 4.
    const FT_Pos left = box.xMin >> 6, bottom = box.yMin >> 6;
    const FT_Pos width = ((box.xMax + 63) >> 6) - left, height = ((box.yMax + 63) >> 6) - bottom;
    if (width <= 0 || height <= 0 || width > MaxSide || height > MaxSide) return {};

    GlyphPicture picture{static_cast<int>(left),
                         static_cast<int>(bottom + height),
                         static_cast<int>(width),
                         static_cast<int>(height),
                         {}};
    picture.cover.resize(static_cast<size_t>(width * height));
    FT_Bitmap bitmap{};
    bitmap.width = static_cast<unsigned>(width);
    bitmap.rows = static_cast<unsigned>(height);
    bitmap.pitch = static_cast<int>(width);
    bitmap.buffer = picture.cover.data();
    bitmap.num_grays = 256;
    bitmap.pixel_mode = FT_PIXEL_MODE_GRAY;
    // The bitmap begins at 0, so the outline is moved there and back again afterwards, because
    // Draw hands the same outline on to FillGrown.
    FT_Outline_Translate(&outline, -left * 64, -bottom * 64);
    if (FT_Outline_Get_Bitmap(library, &outline, &bitmap) != 0) return {};
    FT_Outline_Translate(&outline, left * 64, bottom * 64);
    return picture;
}

// The outline grown by `width` on its outer side.
GlyphPicture FillGrown(FT_Library library, FT_Outline& outline, float width) {
    FT_Stroker stroker = nullptr;
    if (FT_Stroker_New(library, &stroker) != 0) return {};
    FT_Stroker_Set(stroker, ToFixed(width), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    GlyphPicture picture;
    const FT_StrokerBorder outside = FT_Outline_GetOutsideBorder(&outline);
    // An outline numbers its points in 16 bits, hence the limit on them.
    FT_UInt points = 0, contours = 0;
    FT_Outline grown;
    if (FT_Stroker_ParseOutline(stroker, &outline, false) == 0 &&
        FT_Stroker_GetBorderCounts(stroker, outside, &points, &contours) == 0 && points < 0x7fff &&
        FT_Outline_New(library, points, static_cast<FT_Int>(contours), &grown) == 0) {
        // FT_Outline_New sets both counts to the full size, but the export appends behind them, so
        // they have to start at 0.
        grown.n_points = 0;
        grown.n_contours = 0;
        FT_Stroker_ExportBorder(stroker, outside, &grown);
        picture = Fill(library, grown);
        FT_Outline_Done(library, &grown);
    }
    FT_Stroker_Done(stroker);
    return picture;
}

// Takes the letter's inside out of the grown letter. The outermost pixels of the letter stay in, so that no gap shows
// between the two; a letter that fades doesn't show the stroke through itself.
void CutOut(GlyphPicture& grown, const GlyphPicture& letter) {
    // From the letter's columns and rows to those of the grown picture. Rows run down while tops
    // count up, so the tops are subtracted the other way round: 23 and 20 give 3.
    const int dx = letter.left - grown.left, dy = grown.top - letter.top;
    const auto at = [&](int x, int y) { return letter.cover[static_cast<size_t>(y * letter.width + x)]; };
    for (int y = 1; y + 1 < letter.height; ++y) {
        for (int x = 1; x + 1 < letter.width; ++x) {
            const int toX = x + dx, toY = y + dy;
            if (at(x, y) == 0 || toX < 0 || toY < 0 || toX >= grown.width || toY >= grown.height) continue;
            // The least cover among the pixel and its four neighbours: beside a neighbour of 100,
            // a full stroke pixel keeps 155; deep inside it goes to 0.
            const int inside = std::min({at(x, y), at(x - 1, y), at(x + 1, y), at(x, y - 1), at(x, y + 1)});
            uint8_t& cover = grown.cover[static_cast<size_t>(toY * grown.width + toX)];
            cover = static_cast<uint8_t>(cover * (255 - inside) / 255);
        }
    }
}

}  // namespace

GlyphPicture GlyphDrawer::Draw(const FontFace& face, uint32_t glyph, const Shape& shape) {
    FT_Face drawing = face.Drawing();
    const FT_Pos size = ToFixed(std::clamp(shape.size, 1.0f, MaxSize));
    // At 72 dots an inch a point is a pixel, so the size counts pixels an em.
    if (FT_Set_Char_Size(drawing, size, size, 72, 72) != 0) return {};
    if (FT_Load_Glyph(drawing, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0) return {};
    if (drawing->glyph->format != FT_GLYPH_FORMAT_OUTLINE) return {};

    FT_Outline& outline = drawing->glyph->outline;
    if (outline.n_points <= 0) return {};
    if (shape.boldness > 0) {
        FT_Outline_Embolden(&outline, ToFixed(shape.boldness));
        // Emboldening grows the outline upwards from its lower edge. Half of that is taken back,
        // so that it thickens evenly about its old place.
        FT_Outline_Translate(&outline, 0, -ToFixed(shape.boldness) / 2);
    }
    FT_Outline_Translate(&outline, ToFixed(shape.shift), 0);
    FT_Library library = drawing->glyph->library;
    GlyphPicture letter = Fill(library, outline);
    if (shape.stroke <= 0 || letter.cover.empty()) return letter;
    GlyphPicture grown = FillGrown(library, outline, shape.stroke);
    if (!grown.cover.empty()) CutOut(grown, letter);
    return grown;
}
