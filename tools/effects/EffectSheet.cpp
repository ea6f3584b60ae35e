/*
 * Draws chosen effect recipes onto one PNG sheet. Reads the book, picks recipes by the beginnings
 * of their names, renders six frames of each in parallel, then places them one after another with
 * cairo. The result is false when no recipe matches or the file can't be written; faults found in
 * the recipes are only printed.
 */
#include "tools/effects/EffectSheet.h"

#include <cairo.h>

#include <algorithm>
#include <cstdio>

#include "tools/builder/Parallel.h"
#include "tools/effects/EffectBook.h"
#include "tools/effects/EffectFrames.h"

namespace {

constexpr int Cell = 150;
constexpr int Shown = 6;    // frames of each
constexpr int Columns = 2;  // of rows
constexpr int Line = 16;    // for the name

struct Strip {
    // Points into the book, which therefore has to live as long as the strips do.
    const EffectRecipe* recipe;
    std::vector<EffectFrames::Picture> pictures;
};

// Swaps red and blue in the picture itself, so a picture may be placed only once: a second call
// would swap them back. The surface borrows these pixels and has to go before they do.
void Place(cairo_t* pen, EffectFrames::Picture& picture, double x, double y) {
    // Blue lies lowest for cairo.
    for (uint32_t& pixel : picture.pixels) pixel = (pixel & 0xff00ff00) | (pixel >> 16 & 0xff) | (pixel & 0xff) << 16;
    cairo_surface_t* surface =
        cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(picture.pixels.data()),
                                            CAIRO_FORMAT_ARGB32, picture.width, picture.height, picture.width * 4);
    // The longer side fills the cell: 300 by 200 becomes 150 by 100, at the cell's top left.
    const double scale = static_cast<double>(Cell) / std::max(picture.width, picture.height);
    cairo_save(pen);
    cairo_translate(pen, x, y);
    cairo_scale(pen, scale, scale);
    cairo_set_source_surface(pen, surface, 0, 0);
    cairo_paint(pen);
    cairo_restore(pen);
    cairo_surface_destroy(surface);
}

// Half of it sky, half meadow, as in a battle.
void PaintGround(cairo_t* pen, double x, double y, double width) {
    cairo_set_source_rgb(pen, 0.56, 0.8, 0.95);
    cairo_rectangle(pen, x, y, width, Cell * 0.5);
    cairo_fill(pen);
    cairo_set_source_rgb(pen, 0.5, 0.74, 0.4);
    cairo_rectangle(pen, x, y + Cell * 0.5, width, Cell * 0.5);
    cairo_fill(pen);
}

}  // namespace

bool EffectSheet::Draw(const std::filesystem::path& file, const std::vector<std::string>& names,
                       const std::filesystem::path& content) {
    const EffectRecipe::Book book =
        EffectBook::Read(content, [](const std::string& name, int line, const std::string& reason) {
            std::printf("%s:%d: %s\n", name.c_str(), line, reason.c_str());
        });
    std::vector<Strip> strips;
    for (const auto& [name, recipe] : book.recipes) {
        const auto isMeant = [&name = name](const std::string& wanted) { return name.starts_with(wanted); };
        if (names.empty() || std::ranges::any_of(names, isMeant)) strips.push_back({&recipe, {}});
    }
    if (strips.empty()) return std::puts("there are no such pictures"), false;

    const EffectFrames frames(EffectBook::Props(content));
    // All slots exist before the parallel part starts, so each call writes only its own and no
    // vector grows meanwhile.
    for (Strip& strip : strips) strip.pictures.resize(Shown);
    Parallel::ForEach(strips.size() * Shown, [&](size_t i) {
        Strip& strip = strips[i / Shown];
        // Spreads six frames evenly from first to last: 11 frames give 0, 2, 4, 6, 8, 10, and 4
        // frames give 0, 0, 1, 1, 2, 3.
        const int frame = static_cast<int>(i % Shown) * std::max(strip.recipe->frames - 1, 0) / (Shown - 1);
        // A still effect is drawn once; its other slots stay empty and are passed over below.
        if (i % Shown == 0 || strip.recipe->frames > 1) strip.pictures[i % Shown] = frames.Draw(*strip.recipe, frame);
    });

    // Rounded up: five strips in two columns take three rows.
    const int rows = (static_cast<int>(strips.size()) + Columns - 1) / Columns;
    cairo_surface_t* sheet =
        cairo_image_surface_create(CAIRO_FORMAT_RGB24, Columns * (Shown * Cell + 8), rows * (Cell + Line));
    cairo_t* pen = cairo_create(sheet);
    cairo_set_font_size(pen, 12);
    for (size_t i = 0; i < strips.size(); i++) {
        const double x = static_cast<double>(i % Columns) * (Shown * Cell + 8);
        const double y = static_cast<double>(i / Columns) * (Cell + Line);
        PaintGround(pen, x, y + Line, Shown * Cell);
        for (int k = 0; k < Shown; k++) {
            if (!strips[i].pictures[k].pixels.empty()) Place(pen, strips[i].pictures[k], x + k * Cell, y + Line);
        }
        cairo_set_source_rgb(pen, 1, 1, 1);
        cairo_move_to(pen, x + 4, y + 12);
        cairo_show_text(pen, strips[i].recipe->name.c_str());
    }
    const bool isWritten = cairo_surface_write_to_png(sheet, file.c_str()) == CAIRO_STATUS_SUCCESS;
    cairo_destroy(pen);
    cairo_surface_destroy(sheet);
    return isWritten;
}
