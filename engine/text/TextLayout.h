#pragma once

#include <span>
#include <string_view>
#include <vector>

#include "engine/core/Vec2.h"
#include "engine/text/LineBreaks.h"
#include "engine/text/RichText.h"
#include "engine/text/TextShaper.h"

// The room that a text has, and how it takes it.
struct TextBox {
    Vec2 size;
    float fontSize = 36;
    float autoMin = 0;  // with a maximum above 0 the largest size in this range at which the text fits
    float autoMax = 0;
    TextAlign align = TextAlign::Center;
    TextVerticalAlign vertical = TextVerticalAlign::Middle;
    TextOverflow overflow = TextOverflow::Overflow;
    bool wraps = true;

    bool operator==(const TextBox&) const = default;
};

// A text read, shaped and laid out in lines. Shaping happens once; another width or font size only moves the ends of
// the lines. Places count from the lower left corner of the box.
class TextLayout {
  public:
    TextLayout(std::string_view text, bool readsTags, std::shared_ptr<const FontAsset> font,
               std::span<const SpritePtr> sprites = {});

    // Does nothing when the box is the same as before.
    void Arrange(const TextBox& box);

    int LetterCount() const { return static_cast<int>(text_.Letters().size()); }
    bool ShowsNamedPictures() const;
    float FontSize() const { return fontSize_; }
    Vec2 Size() const { return size_; }  // of the whole text, also of what is cut off
    bool Fits() const { return fits_; }
    bool BreaksWords() const { return poorBreaks_ > 0; }
    Vec2 PlaceOf(int letter) const;  // where it begins, on its base line

    struct Line {
        int begin = 0, end = 0;  // letters that show
        int next = 0;            // behind the blanks or the line end that follow
        float x = 0, y = 0;      // of its first letter's base line
        float ascent = 0, descent = 0;
        bool hasEllipsis = false;
    };
    const std::vector<Line>& Lines() const { return lines_; }

    struct PlacedGlyph {
        const FontFace* face = nullptr;  // none for an inline picture
        uint32_t number = 0;             // of the glyph, or of the picture
        int letter = 0;
        const TextStyle* style = nullptr;
        float x = 0, y = 0;
        float size = 0;
    };
    // In the order of the letters; made when first asked for.
    const std::vector<PlacedGlyph>& Glyphs();

  private:
    void ChooseSize(float min, float max, bool keepsWords);
    void BreakLines(float fontSize) { BreakLines(fontSize, box_.size.x); }
    void BreakLines(float fontSize, float room);
    void Measure(Line& line) const;
    void Balance();
    void JoinLastWords();
    void JoinLastWord(Line& above, Line& last);
    Line NextLine(int begin, double width);
    void ShortenLines();
    void ShortenLine(Line& line);
    void PlaceLines();
    void PlaceEllipsis(const Line& line);
    const RichText::Span& SpanAt(int letter) const;
    float LargestStyle(const Line& line) const;
    double Width(int begin, int end) const;
    int WithoutBlanks(int begin, int end) const;
    const ShapedText& Ellipsis();

    RichText text_;
    ShapedText shaped_;
    std::shared_ptr<const FontAsset> font_;
    LineBreaks breaks_;    // empty until a line is too long
    ShapedText ellipsis_;  // likewise

    TextBox box_;
    bool isArranged_ = false;
    std::vector<Line> lines_;
    float fontSize_ = 0;
    Vec2 size_;
    bool fits_ = true;
    bool splitsWords_ = false;
    int poorBreaks_ = 0;  // lines that end where they had better not
    std::vector<PlacedGlyph> glyphs_;
    bool hasGlyphs_ = false;
};
