#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/text/TextStyle.h"

// A text without its tags: the letters that show, and the style of each stretch of them.
//
//     <color=#RRGGBB>..</color>   <size=N%>..</size> (of the size around it)   <b>..</b>   <nobr>..</nobr>
//     <align="center">..</align>  ("left", "right")                            <sprite=n>   <sprite=name>
//
// Tags nest. A tag that isn't known, has a value that makes no sense or is never closed shows as nothing. What doesn't
// begin like a tag ("<", then a letter or "/") is text.
class RichText {
  public:
    // Stands in the letters where an inline picture does.
    static constexpr char32_t SpriteLetter = 0xFFFC;

    struct Span {
        int end = 0;  // the first letter behind it
        TextStyle style;
        int sprite = -1;  // then the span is this one picture
    };

    static RichText Read(std::string_view text, bool readsTags = true);

    const std::u32string& Letters() const { return letters_; }
    // One behind the other, all letters covered.
    const std::vector<Span>& Spans() const { return spans_; }

  private:
    friend class TagReader;
    std::u32string letters_;
    std::vector<Span> spans_;
};
