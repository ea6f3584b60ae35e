#pragma once

#include <string>
#include <string_view>
#include <vector>

// A line of a text that is ordered by indentation: what belongs to a line stands below it, further in. "#" begins a
// comment.
struct ScriptLine {
    int number = 0;
    std::string text;
    std::vector<ScriptLine> inner;

    std::vector<std::string> Words() const;
    // The first word; "" for none.
    std::string_view Verb() const { return std::string_view(text).substr(0, text.find(' ')); }
    // What follows the first word.
    std::string_view Rest() const;

    static std::vector<ScriptLine> Read(std::string_view text);
};
