/*
 * Turns a recipe line into SVG groups, one for each layer, stacked in the order written. Compose
 * splits the line at commas; Layer takes the drawing from the shelf, applies the words after its
 * name and wraps it in a transform. Faults don't stop the other layers: they fill `reason`, and
 * then the whole line yields nothing.
 */
#include "tools/icons/IconRecipe.h"

#include <fmt/format.h>

#include <cstdlib>
#include <optional>
#include <sstream>

#include "engine/core/Text.h"
#include "tools/icons/IconShelf.h"

namespace {

constexpr float Whole = 32;

std::optional<Rgb> ReadHex(std::string_view text) {
    if (text.size() != 7 || text[0] != '#') return std::nullopt;
    return Rgb::Of(static_cast<uint32_t>(std::strtoul(std::string(text.substr(1)).c_str(), nullptr, 16)));
}

// From deep shades over the colour itself to nearly white, by the brightness of what was there.
Rgb Repaint(Rgb old, Rgb tint) {
    const float brightness = old.Brightness();
    // Black becomes the deepest shade, 0.5 the tint itself from both halves, so there is no jump,
    // and white goes 0.85 of the way to pure white.
    if (brightness < 0.5f) return Mix(Shaded(tint) * 0.42f, tint, brightness * 2);
    return Mix(tint, Rgb{1, 1, 1}, (brightness - 0.5f) * 1.7f);
}

std::string ToHex(Rgb color) {
    const auto channel = [](float value) { return static_cast<int>(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f); };
    return fmt::format("#{:02x}{:02x}{:02x}", channel(color.r), channel(color.g), channel(color.b));
}

// Every colour of a drawing stands in it as "#rgb" or "#rrggbb" in quotation marks.
std::string Tint(std::string_view drawing, Rgb tint) {
    std::string result;
    for (size_t at = 0; at < drawing.size();) {
        // "#f80" is widened to "#ff8800" first. The closing quote stays for the next round, and
        // text that is no colour is copied one character at a time.
        const size_t end = drawing[at] == '#' ? drawing.find('"', at) : std::string_view::npos;
        std::string hex(end == std::string_view::npos ? "" : drawing.substr(at, end - at));
        if (hex.size() == 4) hex = {'#', hex[1], hex[1], hex[2], hex[2], hex[3], hex[3]};
        if (const auto color = ReadHex(hex)) {
            result += ToHex(Repaint(*color, tint));
            at = end;
        } else {
            result += drawing[at++];
        }
    }
    return result;
}

}  // namespace

std::string IconRecipe::Layer(std::string_view text, std::string& reason) const {
    std::istringstream words{std::string(text)};
    std::string name;
    words >> name;
    std::string drawing = shelf_.Find(name);
    if (drawing.empty()) reason = fmt::format("there is no drawing \"{}\"", name);
    float x = Whole / 2;
    float y = Whole / 2;
    float size = Whole;
    float turn = 0;
    int side = 1;
    for (std::string word; words >> word;) {
        std::string color;
        if (word == "at") {
            words >> x >> y;
        } else if (word == "size") {
            words >> size;
        } else if (word == "turn") {
            words >> turn;
        } else if (word == "flip") {
            side = -1;
        } else if (word == "tint" && words >> color) {
            const auto named = colors_.find(color);
            const auto tint = named != colors_.end() ? std::optional(named->second) : ReadHex(color);
            if (!tint) reason = fmt::format("there is no color \"{}\"", color);
            if (tint) drawing = Tint(drawing, *tint);
        } else {
            reason = fmt::format("\"{}\" says nothing about a drawing", word);
        }
        // A failed read also ends the loop, as the stream stays failed.
        if (!words) reason = fmt::format("a number is missing in \"{}\"", text);
    }
    const float scale = size / Whole;
    // Transforms work from right to left: the middle goes to zero, is scaled and mirrored, turned,
    // then moved into place. With "at 22 9 size 14" the scale is 0.4375 and the drawing covers 15
    // to 29 across and 2 to 16 down.
    return fmt::format("<g transform=\"translate({} {}) rotate({}) scale({} {}) translate(-16 -16)\">{}</g>", x, y,
                       turn, scale * static_cast<float>(side), scale, drawing);
}

std::string IconRecipe::Compose(std::string_view line, std::string& reason) const {
    std::string all;
    // `reason` has to come in empty: one left over from an earlier call empties this result too.
    for (const std::string& layer : Text::Split(line, ',')) all += Layer(layer, reason);
    return reason.empty() ? all : "";
}
