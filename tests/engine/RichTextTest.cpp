/*
 * Reads texts with tags and writes the result in a short notation, so that a case is just a pair
 * of strings. Describe goes through the spans of a RichText and puts a mark in braces before each
 * stretch that differs from plain text. The cases cover tags that work, and then broken or unknown
 * ones, which must never fail.
 */
#include <gtest/gtest.h>

#include "engine/core/Text.h"
#include "engine/text/RichText.h"

namespace {

// The letters with a mark for every stretch that looks different: {size colour bold together align}.
std::string Describe(std::string_view text) {
    const RichText read = RichText::Read(text);
    std::string shown;
    int begin = 0;
    // A span holds only its end; it begins where the last one ended. The check after the loop
    // makes sure that they cover all letters.
    for (const auto& [end, style, sprite] : read.Spans()) {
        std::string mark;
        // The half rounds to the nearest percent, as 1.5 * 0.6 may come out just below 0.9 and
        // would be cut to 89.
        if (style.size != 1) mark += std::to_string(static_cast<int>(style.size * 100 + 0.5f)) + "%";
        // Tells apart just the colours used here: full red first, then full blue, and k for
        // whatever else.
        if (style.color) mark += style.color->r == 1 ? "r" : style.color->b == 1 ? "b" : "k";
        if (style.isBold) mark += "B";
        if (style.keepsTogether) mark += "N";
        if (style.align) mark += style.align == TextAlign::Center ? "C" : style.align == TextAlign::Left ? "L" : "R";
        if (sprite >= 0) mark += "S" + std::to_string(sprite);
        const auto letters = std::u32string_view(read.Letters()).substr(begin, end - begin);
        shown += (mark.empty() ? "" : "{" + mark + "}") + (sprite >= 0 ? "*" : Text::ToUtf8(letters));
        begin = end;
    }
    EXPECT_EQ(begin, static_cast<int>(read.Letters().size()));
    return shown;
}

}  // namespace

TEST(RichTextTest, TagsStyleWhatTheyEnclose) {
    // Nested sizes multiply, 150% of 60% being 90%, while a nested colour replaces the outer one
    // until it ends. A tag that isn't closed lasts to the end of the text.
    const std::pair<const char*, const char*> cases[] = {
        {"", ""},
        {"plain ñ 漢", "plain ñ 漢"},
        {"a<color=#ff0000>b</color>c", "a{r}bc"},
        {"<color=#f00><b>7</b></color>%", "{rB}7%"},
        {"<color=#f00>a<color=#00f>b</color>c</color>d", "{r}a{b}b{r}cd"},
        {"<size=150%>6<size=60%>.00</size></size>", "{150%}6{90%}.00"},
        {"word<nobr> last !</nobr>", "word{N} last !"},
        {"<align=\"center\">x</align>\n<align=right>y", "{C}x\n{R}y"},
        {"press <sprite=2>!", "press {S2}*!"},
        {"<B>a</b><COLOR=#F00>b", "{B}a{r}b"},
        // Ends in another order than they began.
        {"<b>a<color=#f00>b</b>c</color>d", "{B}a{rB}b{r}cd"},
    };
    for (const auto& [text, shown] : cases) EXPECT_EQ(Describe(text), shown) << text;
}

TEST(RichTextTest, WhatMakesNoSenseShowsAsNothing) {
    // An unknown tag vanishes only if it is closed: <wobble=3> goes, <heart stays. A known one
    // goes even without its end, up to the next space or the end of the text.
    const std::pair<const char*, const char*> cases[] = {
        {"a<wobble=3>b</wobble>c", "abc"},
        {"a</b>b</color>", "ab"},
        {"<size=big>a</size><size=-5%>b<size=20>c", "abc"},
        {"<color=#12>a<sprite=x>b<sprite>c<sprite=-1>", "abc"},
        {"open <color=#ff0000 and on", "open  and on"},
        {"cut off <color=#ff", "cut off "},
        {"<b<b>a", "{B}a"},
        // No tags at all.
        {"<?> 1 < 2 > 0 <3 a<", "<?> 1 < 2 > 0 <3 a<"},
        {"I <heart you", "I <heart you"},
    };
    for (const auto& [text, shown] : cases) EXPECT_EQ(Describe(text), shown) << text;
    EXPECT_EQ(RichText::Read("<b>a</b>", false).Letters(), U"<b>a</b>");
    // A tab becomes a space and the line feed stays, while the carriage return and the other
    // control characters are dropped.
    EXPECT_EQ(RichText::Read("a\r\n\tb\x01\x7f").Letters(), U"a\n b");
}
