/*
 * Reads one entry of a recipe for one stage of its line. The constructor splits each text at
 * spaces, drops the pieces that do not count at the stage, and fills the body, colours, measures
 * and traits; the other methods only look things up in these. Where a name is given more than
 * once, the last piece that counts wins, so the order within a text matters. A colour that was not
 * given is derived from a related one.
 */
#include "tools/art/Recipe.h"

#include "engine/core/Color.h"
#include "engine/core/Digest.h"
#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/core/Text.h"

namespace {

// What a colour is when a recipe does not name it, worked out from those it does.
struct Fallback {
    const char* name;
    const char* from;
    Rgb (*make)(Rgb);
};
const Fallback Fallbacks[] = {
    {"belly", "coat",
     [](Rgb color) {
         return Mix(color, Rgb{1, 0.97f, 0.88f}, 0.62f);
     }},
    {"dark", "coat", [](Rgb color) { return Shaded(color) * 0.62f; }},
    {"accent", "belly", [](Rgb color) { return color; }},
    {"horn", "belly", [](Rgb color) { return Mix(color, Rgb::Of(0xf3e6c8), 0.7f); }},
    {"glow", "accent",
     [](Rgb color) {
         return Mix(color, Rgb{1, 1, 0.85f}, 0.4f);
     }},
    {"eye", "dark",
     [](Rgb color) {
         return Saturated(Mix(color, Rgb{0.5f, 0.35f, 0.25f}, 0.5f), 1.4f);
     }},
    {"ink", "dark", [](Rgb color) { return Mix(color * 0.35f, Rgb::Of(0x221a30), 0.6f); }},
    {"nose", "dark", [](Rgb color) { return color * 0.7f; }},
    {"wing", "accent", [](Rgb color) { return color; }},
    {"mane", "accent", [](Rgb color) { return color; }},
    {"shell", "dark", [](Rgb color) { return color; }},
    {"leg", "horn", [](Rgb color) { return color; }},
    {"leaf", "accent", [](Rgb) { return Rgb::Of(0x58b947); }},
};

}  // namespace

// The seed is taken from this->species because the parameter of the same name has been moved from
// by then. Growth runs evenly over the line: stage 2 of 3 gives 0.5, and a line of a single stage
// counts as grown up.
Recipe::Recipe(const Json& line, std::string species, std::string element, int stage, int stages)
    : species(std::move(species)),
      element(std::move(element)),
      stage_(stage),
      growth_(stages > 1 ? static_cast<float>(stage - 1) / static_cast<float>(stages - 1) : 1),
      seed_(static_cast<int>(Digest::Fast(this->species) & 0xffffff)) {
    for (const std::string& piece : Pieces(line["body"].Text())) body = piece;
    // At stage 3 both pieces of "coat=ff822d coat@3=902020" count, and the second overwrites the
    // first in the map.
    for (const std::string& piece : Pieces(line["colors"].Text())) {
        const size_t sign = piece.find('=');
        const auto color = sign == std::string::npos ? std::nullopt : Color::FromHex(piece.substr(sign + 1));
        if (color) {
            colors_[piece.substr(0, sign)] = {color->r, color->g, color->b};
        } else {
            Log::Error("[Art] {}: \"{}\" is no colour", this->species, piece);
        }
    }
    for (const std::string& piece : Pieces(line["shape"].Text())) {
        const size_t sign = piece.find('=');
        if (sign != std::string::npos) measures_[piece.substr(0, sign)] = Numbers::FloatOr(piece.substr(sign + 1));
    }
    for (const std::string& piece : Pieces(line["traits"].Text())) {
        const size_t times = piece.find('*');
        const size_t colon = piece.find(':');
        Trait trait;
        trait.name = piece.substr(0, std::min(times, colon));
        // In "tail:brush*1.2" the colon is at 4 and the star at 10, so the kind is the 5 letters
        // between them. Without a star the length comes out larger than the rest of the piece, and
        // substr stops at its end.
        if (colon != std::string::npos) trait.kind = piece.substr(colon + 1, times - colon - 1);
        if (times != std::string::npos) trait.size = Numbers::FloatOr(piece.substr(times + 1), 1);
        traits.push_back(trait);
    }
}

// "2" is stage 2 alone, "2+" has no upper end, and "1-2" includes both ends.
bool Recipe::CountsAt(std::string_view range, int stage) {
    const size_t dash = range.find_first_of("-+");
    const int from = Numbers::IntOr(range.substr(0, dash), 1);
    if (dash == std::string_view::npos) return stage == from;
    return stage >= from && (range[dash] == '+' || stage <= Numbers::IntOr(range.substr(dash + 1), 9));
}

std::vector<std::string> Recipe::Pieces(std::string_view text) const {
    std::vector<std::string> pieces;
    for (std::string& piece : Text::Split(text, ' ')) {
        if (piece.empty()) continue;
        const size_t at = piece.find('@');
        if (at != std::string::npos) {
            // The range runs from "@" to the next "=" or the end of the piece: "coat@3=902020"
            // gives the range "3" and leaves "coat=902020". A trait's size therefore has to stand
            // before the "@".
            const size_t end = std::min(piece.find('=', at), piece.size());
            if (!CountsAt(std::string_view(piece).substr(at + 1, end - at - 1), stage_)) continue;
            piece.erase(at, end - at);
        }
        pieces.push_back(std::move(piece));
    }
    return pieces;
}

// Follows the fallbacks until a given colour is found: "leg" asks for "horn", then "belly", then
// "coat", and each step changes the colour on the way back. "coat" has no fallback and ends in the
// fixed colour below. A new row must not lead back to itself, or this would never return.
Rgb Recipe::Color(std::string_view name) const {
    if (const auto found = colors_.find(std::string(name)); found != colors_.end()) return found->second;
    for (const Fallback& fallback : Fallbacks) {
        if (name == fallback.name) return fallback.make(Color(fallback.from));
    }
    return Rgb::Of(0xc9b8d8);
}

float Recipe::Measure(std::string_view name, float otherwise) const {
    const auto found = measures_.find(std::string(name));
    return found == measures_.end() ? otherwise : found->second;
}

const Recipe::Trait* Recipe::Find(std::string_view name) const {
    const Trait* last = nullptr;  // a later stage's own replaces an earlier one
    for (const Trait& trait : traits) {
        if (trait.name == name) last = &trait;
    }
    return last;
}

// Only the last trait of that name is asked, so a kind that a later piece replaced no longer
// counts.
bool Recipe::Is(std::string_view name, std::string_view kind) const {
    const Trait* trait = Find(name);
    return trait && trait->kind == kind;
}
