/*
 * Draws an SVG file with the pen, coloured by a stylesheet made from the palette. The stylesheet
 * has to be set before rendering, and a failure at any step ends in a log entry, not in an
 * exception.
 */
#include "tools/effects/EffectProps.h"

#include <librsvg/rsvg.h>

#include <cmath>

#include "engine/core/Files.h"
#include "engine/core/Log.h"

namespace {

std::string Style(const EffectRecipe::Palette& palette) {
    constexpr std::string_view Classes[] = {"dark", "deep", "main", "light", "core"};
    std::string style;
    // Palette and class names go together by index, so the palette can't be longer than the names.
    // A second tone of red 1, green 0.5, blue 0 gives .deep{fill:#ff8000}, and .line-deep strokes
    // with the same colour.
    for (size_t i = 0; i < palette.size(); i++) {
        const auto byte = [](float part) { return static_cast<int>(std::lround(part * 255)); };
        const std::string color =
            fmt::format("#{:02x}{:02x}{:02x}", byte(palette[i].r), byte(palette[i].g), byte(palette[i].b));
        style += fmt::format(".{0}{{fill:{1}}} .line-{0}{{fill:none;stroke:{1}}}", Classes[i], color);
    }
    return style + "*{stroke-linecap:round;stroke-linejoin:round}";
}

}  // namespace

void EffectProps::Draw(cairo_t* pen, const std::filesystem::path& file, const EffectRecipe::Palette& palette,
                       float alpha) {
    const auto text = Files::Read(file);
    if (!text) return Log::Error("[Art] {} is missing", file.string());
    GError* fault = nullptr;
    RsvgHandle* handle = rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(text->data()), text->size(), &fault);
    const std::string style = Style(palette);
    const RsvgRectangle box{-1, -1, 2, 2};
    if (handle != nullptr &&
        rsvg_handle_set_stylesheet(handle, reinterpret_cast<const guint8*>(style.data()), style.size(), &fault)) {
        // The picture is rendered whole into a group and then painted once with alpha; otherwise
        // overlapping parts would shine through each other. The group also ends the flip below,
        // which is needed because SVG has y down and the pen y up.
        cairo_push_group(pen);
        cairo_scale(pen, 1, -1);
        rsvg_handle_render_document(handle, pen, &box, &fault);
        cairo_pop_group_to_source(pen);
        cairo_paint_with_alpha(pen, alpha);
    }
    // The handle is released before the early return, so it goes on success and failure alike.
    if (handle != nullptr) g_object_unref(handle);
    if (fault == nullptr) return;
    Log::Error("[Art] {} can't be drawn: {}", file.string(), fault->message);
    g_error_free(fault);
}
