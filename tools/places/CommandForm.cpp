/*
 * Checks the words of a command against its form, part by part from left to right, and stops at
 * the first problem. Each part of the form lists kinds split by "|", and a word passes if it fits
 * one of them. A kind is "who", a meaning with a test of its own, a name that is accepted
 * unchecked, or else a literal word. Problems come back as text, with a hint at a similar word
 * where there is one.
 */
#include "tools/places/CommandForm.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/Color.h"
#include "engine/core/Numbers.h"
#include "engine/core/Spelling.h"
#include "engine/core/Text.h"
#include "tools/places/TileArea.h"

namespace {

constexpr std::string_view Directions[] = {"down", "up", "left", "right"};

// Zero is allowed; what isn't a number becomes -1 and fails.
bool IsAmount(const std::string& word) {
    return Numbers::ParseDouble(word).value_or(-1) >= 0;
}

// Here zero fails, and so does what isn't a number, since it becomes 0.
bool IsCount(const std::string& word) {
    return Numbers::ParseInt(word).value_or(0) > 0;
}

bool IsColor(const std::string& word) {
    return word == "black" || word == "white" || Color::FromHex(word).has_value();
}

// An area counts as a tile only if it is one column wide and one row high.
bool IsTile(const std::string& word) {
    const auto area = TileArea::Read(word);
    return area && area->left == area->right && area->low == area->high;
}

// Words with a meaning. "who" stands for "me", "hero" or somebody's number.
struct Meaning {
    std::string_view name;
    std::string_view whole;  // as findings call it
    bool (*fits)(const std::string& word);
};
constexpr Meaning Meanings[] = {
    {"seconds", "number of seconds", IsAmount},
    {"strength", "number", IsAmount},
    {"higher", "number", IsAmount},
    {"count", "whole number", IsCount},
    {"map", "number of a map", IsCount},
    {"color", "colour", IsColor},
    {"tile", "tile", IsTile},
    {"direction", "direction", [](const std::string& word) { return CommandForm::IsDirection(word); }},
};
// Any word passes for these kinds, even a misspelt one; whether such a name exists isn't tested
// here.
constexpr std::string_view NamedKinds[] = {"switch", "item",  "step",     "bubble", "picture",
                                           "track",  "sound", "opponent", "verbs",  "backdrop"};

bool IsOnMap(const std::string& word, const CommandForm::Cast& cast) {
    const auto number = Numbers::ParseInt(word);
    return word == "me" || word == "hero" || (number && cast.contains(*number));
}

// For "in|out" only those two words fit, as neither is a known kind; for "item" every word does.
bool Fits(const std::string& word, std::string_view kinds, const CommandForm::Cast& cast) {
    return std::ranges::any_of(Text::Split(kinds, '|'), [&](const std::string& kind) {
        if (kind == "who") return IsOnMap(word, cast);
        const auto meaning = std::ranges::find(Meanings, kind, &Meaning::name);
        if (meaning != std::end(Meanings)) return meaning->fits(word);
        return word == kind || std::ranges::find(NamedKinds, kind) != std::end(NamedKinds);
    });
}

// Somebody may have written a name instead of a number, so the nearest name on the map is looked
// up and its number offered. If several share that name, the lowest number is given.
std::string Stranger(const std::string& word, const CommandForm::Cast& cast) {
    std::vector<std::string_view> names;
    for (const auto& [number, name] : cast) names.push_back(name);
    const std::string_view meant = Spelling::Nearest(word, names);
    const auto found = std::ranges::find_if(cast, [&](const auto& one) { return one.second == meant; });
    const std::string hint = found == cast.end() ? "" : fmt::format("; {} has the number {}", meant, found->first);
    return fmt::format("\"{}\" is neither \"me\" nor \"hero\" nor the number of somebody on this map{}", word, hint);
}

}  // namespace

bool CommandForm::IsDirection(std::string_view word) {
    return std::ranges::find(Directions, word) != std::end(Directions);
}

// `words` must hold at least the verb, since `words[0]` is read at once.
std::string CommandForm::Check(const std::vector<std::string>& words, std::string_view form, const Cast& cast) {
    const std::string whole = fmt::format("it is written \"{}{}{}\"", words[0], form.empty() ? "" : " ", form);
    size_t at = 1;
    for (std::string_view kinds : form.empty() ? std::vector<std::string>() : Text::Split(form, ' ')) {
        const bool mayLack = kinds.starts_with('['), repeats = kinds.ends_with("...");
        // The two cuts also work together: "[tile]..." becomes "tile].." here, and the next line
        // takes 3 more characters off, which leaves "tile".
        if (mayLack) kinds = kinds.substr(1, kinds.size() - 2);
        if (repeats) kinds.remove_suffix(3);
        if (at == words.size()) {
            // The first part in brackets that finds no word ends the check, so parts that must be
            // there have to stand before those in brackets.
            if (mayLack) return "";
            return fmt::format("\"{}\" lacks the {}; {}", words[0], Text::Replace(kinds, "|", " or "), whole);
        }
        // Takes at least one word. A part that repeats takes all the rest, so it has to be the
        // last of its form. The `continue` jumps to the condition at the bottom, not to the next
        // part.
        do {
            const std::string& word = words[at++];
            if (Fits(word, kinds, cast)) continue;
            if (kinds == "who") return Stranger(word, cast);
            std::vector<std::string> known = Text::Split(kinds, '|');
            // The kind's own name would be a useless hint, so the real directions replace it.
            if (kinds == "direction") known.assign(std::begin(Directions), std::end(Directions));
            const std::string hint = Spelling::Hint(word, {known.begin(), known.end()});
            const auto meaning = std::ranges::find(Meanings, kinds, &Meaning::name);
            const std::string problem = meaning == std::end(Meanings)
                                            ? fmt::format("there can't be \"{}\" here", word)
                                            : fmt::format("\"{}\" is no {}", word, meaning->whole);
            return problem + (hint.empty() ? "; " + whole : hint);
        } while (repeats && at < words.size());
    }
    return at < words.size() ? fmt::format("\"{}\" can't stand here; {}", words[at], whole) : "";
}
