/*
 * Turns the spans of a text into glyphs on one endless line, measured in ems. Shape goes through
 * the spans in order: ShapeSpan cuts letters into runs of one font and one script, ShapeRun has
 * HarfBuzz shape them, and AddSprite makes room for a picture. Meanwhile edges holds the width of
 * each letter, and becomes a list of positions at the very end.
 */
#include "engine/text/TextShaper.h"

#include <hb.h>

#include <algorithm>
#include <utility>

#include "engine/text/LineBreaks.h"
#include "engine/text/TextPictures.h"

namespace {

// One buffer serves all runs, so a run's glyphs must be copied out before the next call. Clearing
// also forgets direction and script, which have to be set again.
hb_buffer_t* Buffer() {
    static hb_buffer_t* buffer = hb_buffer_create();
    hb_buffer_clear_contents(buffer);
    return buffer;
}

uint32_t ScriptOf(char32_t letter) {
    static hb_unicode_funcs_t* const tables = hb_unicode_funcs_get_default();
    // Setting the bit 0x20 makes capitals small, so one range covers both: "A", 0x41, becomes
    // 0x61.
    if (letter < 0x80) return (letter | 0x20) >= 'a' && (letter | 0x20) <= 'z' ? HB_SCRIPT_LATIN : HB_SCRIPT_COMMON;
    return hb_unicode_script(tables, letter);
}

// Accents, joiners and the like belong to the letter before them.
bool IsAttached(uint32_t script, char32_t letter) {
    return script == HB_SCRIPT_INHERITED || letter == 0x200D || (letter >= 0xFE00 && letter <= 0xFE0F);
}

}  // namespace

ShapedText TextShaper::Shape(const RichText& text, const FontAsset& font, std::span<const SpritePtr> sprites) {
    TextShaper shaper(text, font);
    ShapedText& shaped = shaper.shaped_;
    shaped.edges.assign(text.Letters().size() + 1, 0);
    shaped.glyphs.reserve(text.Letters().size());
    if (const auto& face = font.Face()) {
        shaped.ascent = face->Ascent();
        shaped.descent = face->Descent();
    }
    int begin = 0;
    for (int span = 0; span < static_cast<int>(text.Spans().size()); ++span) {
        const auto& [end, style, sprite] = text.Spans()[static_cast<size_t>(span)];
        if (sprite < 0)
            shaper.ShapeSpan(span, begin, end);
        else
            shaper.AddSprite(span, begin, TextPictures::Find(sprite, sprites));
        begin = end;
    }
    // Up to here each letter had its width: lay them side by side.
    double at = 0;
    // Each entry gets the sum of the widths before it: 0.5, 0.25 and the spare 0 become 0, 0.5 and
    // 0.75.
    for (double& edge : shaped.edges) at += std::exchange(edge, at);
    // shaped is a reference into shaper, so without the move the result would be copied.
    return std::move(shaped);
}

// Letters of one font and one script are shaped together.
void TextShaper::ShapeSpan(int span, int begin, int end) {
    const std::u32string& letters = text_.Letters();
    const Face* face = nullptr;
    uint32_t script = HB_SCRIPT_COMMON;
    int from = begin;
    const auto finish = [&](int to) {
        if (to > from && face != nullptr) ShapeRun(span, from, to, *face, script);
        from = to;
    };
    for (int i = begin; i < end; ++i) {
        const char32_t letter = letters[static_cast<size_t>(i)];
        if (letter == '\n') {
            finish(i);
            from = i + 1;
            continue;
        }
        const uint32_t itsScript = ScriptOf(letter);
        const bool isNeutral = itsScript == HB_SCRIPT_COMMON || itsScript == HB_SCRIPT_INHERITED;
        // Accents and blanks stay with the font of the letter before them if it has them. Other
        // letters ask the fonts from the first one on, so a text returns to its main font after a
        // borrowed letter.
        const bool follows = i > from && (IsAttached(itsScript, letter) || LineBreaks::IsBlank(letter));
        const Face* itsFace = FaceFor(letter, follows ? face : nullptr);
        // Digits and signs fit any script. A run that begins with them takes the script of its
        // first real letter, so "12 km" stays one Latin run.
        const bool changesScript = !isNeutral && script != HB_SCRIPT_COMMON && itsScript != script;
        if (itsFace != face || changesScript) {
            finish(i);
            face = itsFace;
            script = isNeutral ? uint32_t{HB_SCRIPT_COMMON} : itsScript;
        } else if (!isNeutral) {
            script = itsScript;
        }
    }
    finish(end);
}

// The first font that has the letter; the present one is asked first. Without any, an empty box shows.
const TextShaper::Face* TextShaper::FaceFor(char32_t letter, const Face* present) const {
    if (present != nullptr && (*present)->Has(letter)) return present;
    const Face* first = present;
    for (const FontAsset* font : fonts_) {
        const Face& face = font->Face();
        if (face == nullptr) continue;
        if (face->Has(letter)) return &face;
        if (first == nullptr) first = &face;
    }
    return first;
}

void TextShaper::ShapeRun(int span, int begin, int end, const Face& face, uint32_t script) {
    const TextStyle& style = text_.Spans()[static_cast<size_t>(span)].style;
    const std::u32string& letters = text_.Letters();
    static_assert(sizeof(char32_t) == sizeof(uint32_t));

    hb_buffer_t* buffer = Buffer();
    // HarfBuzz gets the whole text with the run marked in it, so it can see the neighbouring
    // letters, and its clusters are places in the whole text.
    hb_buffer_add_utf32(buffer, reinterpret_cast<const uint32_t*>(letters.data()), static_cast<int>(letters.size()),
                        static_cast<unsigned>(begin), end - begin);
    hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
    hb_buffer_set_script(buffer, static_cast<hb_script_t>(script));
    hb_shape(face->Shaping(), buffer, nullptr, 0);

    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
    const float scale = style.size / face->UnitsPerEm();
    const float boldWidth = style.isBold ? BoldWidth * style.size : 0;
    for (unsigned i = 0; i < count; ++i) {
        const int letter = std::clamp(static_cast<int>(infos[i].cluster), begin, end - 1);
        double& width = shaped_.edges[static_cast<size_t>(letter)];
        // Several glyphs of one letter line up, as width already holds the advances before this
        // one. A glyph that stands for several letters gives its whole width to the first, and the
        // others keep 0.
        const auto x = static_cast<float>(width) + static_cast<float>(places[i].x_offset) * scale;
        shaped_.glyphs.push_back({infos[i].codepoint, letter, x, static_cast<float>(places[i].y_offset) * scale});
        const float advance = static_cast<float>(places[i].x_advance) * scale;
        // Accents that don't advance must not gain width from being bold either.
        width += advance > 0 ? advance + boldWidth : 0;
    }
    shaped_.ascent = std::max(shaped_.ascent, face->Ascent());
    shaped_.descent = std::max(shaped_.descent, face->Descent());
    shaped_.runs.push_back({static_cast<int>(shaped_.glyphs.size()), span, face});
}

void TextShaper::AddSprite(int span, int letter, const SpritePtr& sprite) {
    if (sprite == nullptr || !(sprite->Size().y > 0)) return;
    const auto& [end, style, number] = text_.Spans()[static_cast<size_t>(span)];
    const float height = TextPictures::HeightOf(number).whole * style.size;
    // The height is fixed and the width follows the picture's shape: a named one of 200 by 100 at
    // style size 1 is 1.5 ems high and 3 wide.
    shaped_.edges[static_cast<size_t>(letter)] = height * sprite->Size().x / sprite->Size().y;
    shaped_.glyphs.push_back({0, letter, 0, 0});
    shaped_.runs.push_back({static_cast<int>(shaped_.glyphs.size()), span, nullptr});
}
