#pragma once

#include <string>
#include <string_view>
#include <vector>

// A line of a text that is ordered by indentation: what belongs to a line stands below it, further in. "#" begins a
// comment.
struct ScriptLine {
    struct Place {
        std::string_view file;  // kept by whoever has read it
        int line = 0;
    };
    Place place;
    std::string text;
    std::vector<ScriptLine> inner;
    bool isCrooked = false;  // begins between the depths of the lines before it

    std::vector<std::string> Words() const;
    // The first word; "" for none.
    std::string_view Verb() const { return std::string_view(text).substr(0, text.find(' ')); }
    // What follows the first word.
    std::string_view Rest() const;

    // What is wrong with a line that has others below it, but takes none; "" when it has none.
    std::string WhyNotAlone() const;

    static std::vector<ScriptLine> Read(std::string_view text, std::string_view file);
};
