/*
 * Turns an indented text into a tree of lines. Read goes through it once with a stack of open
 * levels, each pointing to the list that its lines go into, so that depth alone decides where a
 * line belongs. Odd indentation is marked, not refused, which leaves the judgement to the caller.
 */
#include "tools/places/ScriptLine.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/Text.h"

namespace {

// A tab reaches as far as four blanks, which is how far editors set these lines in.
size_t DepthOf(std::string_view line) {
    constexpr size_t TabWidth = 4;
    size_t depth = 0;
    // From depth 2 a tab leads to 4, not to 6: (2 / 4 + 1) * 4.
    for (const char letter : line.substr(0, line.find_first_not_of(" \t")))
        depth = letter == '\t' ? (depth / TabWidth + 1) * TabWidth : depth + 1;
    return depth;
}

}  // namespace

std::string ScriptLine::WhyNotAlone() const {
    if (inner.empty()) return "";
    return fmt::format("nothing belongs to \"{}\", but line {} stands further in", text, inner.front().place.line);
}

std::vector<std::string> ScriptLine::Words() const {
    std::vector<std::string> words = Text::Split(text, ' ');
    std::erase(words, "");
    return words;
}

std::string_view ScriptLine::Rest() const {
    const size_t blank = text.find(' ');
    return blank == text.npos ? std::string_view() : Text::Trim(std::string_view(text).substr(blank));
}

std::vector<ScriptLine> ScriptLine::Read(std::string_view text, std::string_view file) {
    std::vector<ScriptLine> all;
    struct Level {
        size_t depth;
        std::vector<ScriptLine>* lines;
    };
    // Only the list of the last level grows, when no deeper level is open, so the pointers kept
    // here stay valid.
    std::vector<Level> levels{{0, &all}};
    int number = 0;
    for (const std::string& raw : Text::Split(text, '\n')) {
        number++;
        const std::string_view trimmed = Text::Trim(raw);
        if (trimmed.empty() || trimmed.starts_with('#')) continue;
        const size_t depth = DepthOf(raw);
        const size_t before = levels.back().depth;
        while (levels.size() > 1 && depth < levels.back().depth) levels.pop_back();
        // After depths 0 and 4, a line at 2 is crooked, yet still goes below the line at 0.
        const bool isCrooked = depth < before && depth != levels.back().depth;
        if (depth > levels.back().depth && !levels.back().lines->empty()) {
            levels.push_back({depth, &levels.back().lines->back().inner});
        }
        levels.back().lines->push_back({{file, number}, std::string(trimmed), {}, isCrooked});
    }
    return all;
}
