/*
 * Lays out short texts in boxes and checks where lines break, how large the letters get and where
 * they stand. A TextLayout reads its text once; Arrange can then be called again with another box
 * and replaces the earlier result. Lines, Glyphs, PlaceOf, Size and Fits describe the latest
 * arrangement. The exact breaks depend on the built-in font, so a change of its widths can move
 * them.
 */
#include <gtest/gtest.h>

#include <tuple>

#include "engine/core/Text.h"
#include "engine/text/TextLayout.h"
#include "engine/text/TextPictures.h"

namespace {

// Lines count letters without tags, not bytes, so the text is read again into whole characters
// before it is cut. The result joins the lines with "|" and marks a shortened one with "…".
std::string Lines(const TextLayout& layout, std::string_view text) {
    const std::u32string letters = RichText::Read(text).Letters();
    std::string lines;
    for (const TextLayout::Line& line : layout.Lines()) {
        lines += (lines.empty() ? "" : "|") + Text::ToUtf8(letters.substr(line.begin, line.end - line.begin));
        if (line.hasEllipsis) lines += "…";
    }
    return lines;
}

// At size 20 the box's width alone decides the breaks; the other settings keep their defaults
// until a test changes them.
TextBox Box(float width, float height) {
    TextBox box;
    box.size = {width, height};
    box.fontSize = 20;
    return box;
}

}  // namespace

TEST(TextLayoutTest, WrapsAtTheWidthOfTheBox) {
    const char* text = "one two  three\n\nfour<nobr> five six</nobr>\n";
    TextLayout layout(text, true, FontAsset::BuiltIn());
    TextBox box = Box(95, 400);
    layout.Arrange(box);
    // Blanks at a break belong to neither line, while an empty line is kept. The line break at the
    // very end opens no further line.
    EXPECT_EQ(Lines(layout, text), "one two|three||four|five six");
    EXPECT_TRUE(layout.Fits());

    box.wraps = false;
    layout.Arrange(box);
    // Without wrapping just the line breaks in the text count, and the longest line sticks out of
    // the box.
    EXPECT_EQ(Lines(layout, text), "one two  three||four five six");
    EXPECT_FALSE(layout.Fits());

    // A box of just the text's size holds it.
    box.wraps = true;
    box.size.x = 1000;
    layout.Arrange(box);
    // The measured size is fed back as the box. If it were rounded down even slightly, the longest
    // line would wrap.
    box.size = layout.Size();
    layout.Arrange(box);
    EXPECT_EQ(Lines(layout, text), "one two  three||four five six");
    EXPECT_TRUE(layout.Fits());

    // Words that are too long for a line are split, also those that keep together.
    box.size.x = 55;
    layout.Arrange(box);
    EXPECT_EQ(Lines(layout, text), "one|two|three||four|five|six");
    box.size.x = 5;
    layout.Arrange(box);
    // No line can hold a letter of this size, so each takes one all the same and the loop ends.
    // The sum is the letters of the seven lines, with 1 for the empty one.
    EXPECT_EQ(layout.Lines().size(), 3u + 3 + 5 + 1 + 4 + 4 + 3);
    EXPECT_FALSE(layout.Fits());
}

TEST(TextLayoutTest, LinesOfCentredTextsAreAboutEqualAndNoWordStandsAlone) {
    // Left-aligned texts fill each line as far as it goes, unless a single word would be left
    // over: then "bridge" comes down to join "tonight". Centred texts are balanced even when two
    // words would remain. The rule works for each paragraph, as "Seen in: Wickmoor" shows, and
    // Japanese breaks after its full stop.
    const std::tuple<const char*, TextAlign, const char*> cases[] = {
        {"Leave the lantern on the bridge tonight, please", TextAlign::Left,
         "Leave the lantern on the bridge|tonight, please"},
        {"Leave the lantern on the bridge tonight, please", TextAlign::Center,
         "Leave the lantern on the|bridge tonight, please"},
        {"Leave the lantern on the bridge tonight", TextAlign::Left, "Leave the lantern on the|bridge tonight"},
        {"Leave the lantern on the bridge tonight\nSeen in: Wickmoor", TextAlign::Left,
         "Leave the lantern on the|bridge tonight|Seen in: Wickmoor"},
        {"Leave the lantern on the bridge, Bartholomew's grandmother whispered", TextAlign::Left,
         "Leave the lantern on the bridge,|Bartholomew's grandmother|whispered"},
        {"くらに しらない ひとが。やすんでから、みてきて？", TextAlign::Left,
         "くらに しらない ひとが。|やすんでから、みてきて？"},
    };
    for (const auto& [text, align, lines] : cases) {
        TextLayout layout(text, true, FontAsset::BuiltIn());
        TextBox box = Box(340, 100);
        box.align = align;
        layout.Arrange(box);
        EXPECT_EQ(Lines(layout, text), lines);
        // The better breaks must not cost room: the text still has to fit the box.
        EXPECT_TRUE(layout.Fits());
    }
}

TEST(TextLayoutTest, CutsOffWhatDoesNotFit) {
    const char* text = "The quick brown fox jumps over the lazy dog";
    TextLayout layout(text, true, FontAsset::BuiltIn());
    TextBox box = Box(120, 60);
    box.overflow = TextOverflow::Ellipsis;
    layout.Arrange(box);
    // Two lines fit the height. The last one gives up letters until the ellipsis has room as well.
    EXPECT_EQ(Lines(layout, text), "The quick|brown fox…");
    for (const TextLayout::PlacedGlyph& glyph : layout.Glyphs()) EXPECT_LT(glyph.x, 120);
    box.overflow = TextOverflow::Cut;
    box.wraps = false;
    layout.Arrange(box);
    // Cutting goes by letters, so it may end inside a word. Size still reports the full text, from
    // which a caller can see how much is missing.
    EXPECT_EQ(Lines(layout, text), "The quick br");
    EXPECT_GT(layout.Size().x, 300);  // of the whole text

    // One line shows even in a box that is too low for it.
    box.size.y = 10;
    layout.Arrange(box);
    EXPECT_EQ(layout.Lines().size(), 1u);
}

TEST(TextLayoutTest, FindsTheLargestSizeThatFits) {
    const char* text = "Extraordinary creatures";
    TextLayout layout(text, true, FontAsset::BuiltIn());
    TextBox box = Box(150, 100);
    // With a largest size set, the layout looks for the size itself between the two bounds.
    box.autoMin = 5;
    box.autoMax = 30;
    layout.Arrange(box);
    const float size = layout.FontSize();
    EXPECT_TRUE(layout.Fits());
    EXPECT_EQ(Lines(layout, text), "Extraordinary|creatures");
    // Turns the search off, so that fontSize counts again. Half a unit more no longer fits, which
    // proves that the size found was close to the largest possible.
    box.autoMax = 0;
    box.fontSize = size + 0.5f;
    layout.Arrange(box);
    EXPECT_FALSE(layout.Fits());

    box.autoMax = 30;
    box.size = {1000, 100};
    layout.Arrange(box);
    EXPECT_EQ(layout.FontSize(), 30);
    box.size = {2, 2};
    layout.Arrange(box);
    // The smallest size is a floor: it is used even where the text doesn't fit.
    EXPECT_EQ(layout.FontSize(), 5);
}

// A name in kana has no blanks and could end a line anywhere.
TEST(TextLayoutTest, BreaksNoWordThatFitsALittleSmaller) {
    TextLayout layout("ほのおルモトラップ", true, FontAsset::BuiltIn());
    TextBox box = Box(1000, 100);
    box.autoMin = 5;
    box.autoMax = 30;
    layout.Arrange(box);
    // The width of the name on one line at size 30, the measure for the narrower boxes below.
    const float width = layout.Size().x;
    box.size.x = width * 0.9f;
    layout.Arrange(box);
    // Nine tenths of the width need a size of about 27, which is preferred to a break. At 0.55 it
    // would be about 16, and there the name is broken instead, which BreaksWords reports.
    EXPECT_EQ(layout.Lines().size(), 1u);
    EXPECT_LT(layout.FontSize(), 30);
    box.size.x = width * 0.55f;  // that small it would be hard to read
    layout.Arrange(box);
    EXPECT_EQ(layout.Lines().size(), 2u);
    EXPECT_TRUE(layout.BreaksWords());
}

TEST(TextLayoutTest, PlacesLinesByAlignment) {
    TextLayout layout("<align=left>ab\n</align>abc\n<align=\"right\">a", true, FontAsset::BuiltIn());
    TextBox box = Box(100, 200);
    box.vertical = TextVerticalAlign::Top;
    layout.Arrange(box);
    const auto& lines = layout.Lines();
    ASSERT_EQ(lines.size(), 3u);
    EXPECT_EQ(lines[0].x, 0);
    EXPECT_GT(lines[1].x, 20);
    // Place 6 is behind the "c" of "abc", as the line break before it counts as a letter. Twice
    // the left margin plus the line's width fills the 100, so the line without a tag is centred.
    EXPECT_NEAR(lines[1].x * 2 + (layout.PlaceOf(6).x - lines[1].x), 100, 0.01f);
    // The place after the last letter is the line's right end.
    EXPECT_NEAR(layout.PlaceOf(layout.LetterCount()).x, 100, 0.01f);
    // A line's y is its baseline, counted upwards from the bottom of the box: adding the ascent
    // gives its top edge, taking off the descent its lower one.
    EXPECT_NEAR(lines[0].y + lines[0].ascent, 200, 0.01f);

    box.vertical = TextVerticalAlign::Bottom;
    layout.Arrange(box);
    EXPECT_NEAR(layout.Lines()[2].y - layout.Lines()[2].descent, 0, 0.01f);
    box.vertical = TextVerticalAlign::Middle;
    layout.Arrange(box);
    // With three equally high lines the middle of the second is the middle of the box, 100 of 200.
    EXPECT_NEAR(layout.Lines()[1].y + (lines[1].ascent - lines[1].descent) / 2, 100, 0.01f);
}

TEST(TextLayoutTest, LargerPartsMakeTheirLineHigher) {
    TextLayout layout("a<size=200%>b</size>\n<size=50%>c</size>\nd", true, FontAsset::BuiltIn());
    layout.Arrange(Box(300, 300));
    const auto& lines = layout.Lines();
    ASSERT_EQ(lines.size(), 3u);
    // A line is as high as its largest part, though "a" in it has the normal size. A line of small
    // letters alone shrinks too, to half.
    EXPECT_NEAR(lines[0].ascent, lines[2].ascent * 2, 0.01f);
    EXPECT_NEAR(lines[1].ascent, lines[2].ascent / 2, 0.01f);
    EXPECT_EQ(layout.Glyphs()[1].size, 40);
}

TEST(TextLayoutTest, PicturesStandInTheLine) {
    auto sprite = std::make_shared<Sprite>();
    sprite->pixels = {{0, 0}, {64, 32}};
    // Tags pick a picture by its index here. The second is null and 7 lies beyond the end, which
    // tries both ways of having no picture.
    const SpritePtr sprites[] = {sprite, nullptr};
    TextLayout layout("a<sprite=0>b<sprite=1><sprite=7>", true, FontAsset::BuiltIn(), sprites);
    layout.Arrange(Box(300, 100));
    // The two tags without a picture draw nothing and take no width, so places 3 and 5 coincide.
    // They still count as letters, which keeps positions in the text and in the layout in step.
    ASSERT_EQ(layout.Glyphs().size(), 3u);
    EXPECT_EQ(layout.LetterCount(), 5);
    EXPECT_EQ(layout.Glyphs()[1].face, nullptr);
    // The picture is twice as wide as high, and its height follows from the font size of 20.
    EXPECT_NEAR(layout.PlaceOf(2).x - layout.PlaceOf(1).x, 20 * TextPictures::HeightOf(0).whole * 2, 0.01f);
    EXPECT_NEAR(layout.PlaceOf(5).x, layout.PlaceOf(3).x, 0.01f);
}

TEST(TextLayoutTest, NoTextHasNoWidthButAPlace) {
    TextLayout layout("", true, FontAsset::BuiltIn());
    layout.Arrange(Box(100, 100));
    EXPECT_EQ(layout.Size().x, 0);
    // Without letters there is still a place for a caret, here in the middle of the centred box.
    EXPECT_NEAR(layout.PlaceOf(0).x, 50, 0.01f);
    EXPECT_TRUE(layout.Glyphs().empty());
}
