/*
 * Breaks a shaped text into lines inside a box, picks the font size when a range is given, evens
 * out or shortens the lines and places them. Widths are running sums in ems, so trying another
 * size means dividing the room by it and breaking again, without new shaping. Arrange leads:
 * BreakLines leaves its result in lines_, size_, fits_, splitsWords_ and poorBreaks_, which the
 * later steps read and adjust. Glyphs works from the finished lines, so it has nothing to show
 * before the first Arrange.
 */
#include "engine/text/TextLayout.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/text/TextPictures.h"

namespace {

// Texts may be this much larger than their room: sums of widths are never exact.
constexpr float Tolerance = 0.05f;
// Automatic sizes differ by this much.
constexpr float SizeStep = 0.5f;
// Rather than break a word, letters become smaller, down to this share of the size at which the text fits.
constexpr float LeastForWholeWords = 0.7f;
// Longer texts are read like a page, whose last line may be short.
constexpr size_t MostBalancedLines = 4;
constexpr int BalancingSteps = 7;

}  // namespace

// Members are set up in the order of their declaration, so shaped_ reads *font before font_ takes
// the pointer over. The font must not be null.
TextLayout::TextLayout(std::string_view text, bool readsTags, std::shared_ptr<const FontAsset> font,
                       std::span<const SpritePtr> sprites)
    : text_(RichText::Read(text, readsTags)),
      shaped_(TextShaper::Shape(text_, *font, sprites)),
      font_(std::move(font)) {}

bool TextLayout::ShowsNamedPictures() const {
    return std::ranges::any_of(text_.Spans(), &TextPictures::IsNamed, &RichText::Span::sprite);
}

void TextLayout::Arrange(const TextBox& box) {
    if (isArranged_ && box == box_) return;
    box_ = box;
    isArranged_ = true;
    hasGlyphs_ = false;
    if (box.autoMax > 0) {
        const float min = std::min(std::max(box.autoMin, 1.0f), box.autoMax);
        BreakLines(box.autoMax);
        if (!fits_) ChooseSize(min, box.autoMax, false);
        // The text fits, but some line ends inside a word: smaller sizes get a chance, from 40
        // down to 28 for example, though not below min. If none of them helps, the larger size
        // comes back.
        if (fits_ && BreaksWords()) {
            const float fitting = fontSize_;
            ChooseSize(std::max(min, fitting * LeastForWholeWords), fitting, true);
            if (!fits_ || BreaksWords()) BreakLines(fitting);
        }
    } else {
        BreakLines(std::max(box.fontSize, 0.0f));
    }
    // ShortenLines leaves fits_ false, so the next step skips shortened lines. Breaking them anew
    // would bring back what was cut.
    if (!fits_ && box.overflow != TextOverflow::Overflow) ShortenLines();
    if (fits_) box.align == TextAlign::Center ? Balance() : JoinLastWords();
    PlaceLines();
}

// The largest size in the range at which the text fits, or fits without a broken word, by halving the range.
void TextLayout::ChooseSize(float min, float max, bool keepsWords) {
    // Both ends count steps above min. The caller has seen max fail, so tooLarge starts there
    // untried. From 10 to 13 there are 6 steps: 11.5 is tried first and, if that will do, 12 next.
    int fits = 0;
    int tooLarge = static_cast<int>(std::ceil((max - min) / SizeStep));
    while (tooLarge - fits > 1) {
        const int middle = (fits + tooLarge) / 2;
        BreakLines(min + static_cast<float>(middle) * SizeStep);
        (fits_ && !(keepsWords && BreaksWords()) ? fits : tooLarge) = middle;
    }
    // The last size tried may have failed, so the lines are made again at the best one. If no step
    // would do this is min, and fits_ tells how it went.
    BreakLines(min + static_cast<float>(fits) * SizeStep);
}

// No word of a centred text stands alone below the others: its lines become as short as their number allows.
void TextLayout::Balance() {
    const size_t count = lines_.size();
    const int poorBreaks = poorBreaks_;
    if (count < 2 || count > MostBalancedLines) return;
    // The present longest line is a width that surely works, so wide starts there. A narrower one
    // replaces it if it needs the same number of lines, no more poor breaks and no split word.
    float narrow = 0, wide = size_.x;
    for (int i = 0; i < BalancingSteps; ++i) {
        const float middle = (narrow + wide) / 2;
        BreakLines(fontSize_, middle);
        const bool isAsGood = lines_.size() == count && poorBreaks_ <= poorBreaks && !splitsWords_;
        (isAsGood ? wide : narrow) = middle;
    }
    BreakLines(fontSize_, wide);
}

// Elsewhere the last word of the line above comes down to it, unless that leaves another one alone up there. Each
// paragraph ends that way.
void TextLayout::JoinLastWords() {
    const std::u32string_view letters = text_.Letters();
    for (size_t line = 1; line < lines_.size(); ++line) {
        const bool isLast =
            line + 1 == lines_.size() || letters[static_cast<size_t>(lines_[line + 1].begin) - 1] == '\n';
        if (isLast) JoinLastWord(lines_[line - 1], lines_[line]);
    }
}

// With "one two three" above "four", the search goes back to the break before "three" and makes it
// "one two" above "three four". With "two three" above, "two" would be left alone, so nothing
// moves.
void TextLayout::JoinLastWord(Line& above, Line& last) {
    const std::u32string_view letters = text_.Letters();
    // Japanese writes no blanks after its full stops and commas.
    const auto endsWord = [](char32_t letter) {
        return LineBreaks::IsBlank(letter) ||
               std::u32string_view(U"、。！？").find(letter) != std::u32string_view::npos;
    };
    const auto isOneWord = [letters, endsWord](int from, int to) {
        // The last letter isn't looked at, so a blank or full stop that closes a word doesn't make
        // it two. An empty stretch counts as one word, which stops the move when the line above
        // has no break.
        return std::none_of(letters.begin() + from, letters.begin() + std::max(from, to - 1), endsWord);
    };
    // Behind a line end the line above is another paragraph, which keeps its words.
    if (!isOneWord(last.begin, last.next) || letters[static_cast<size_t>(last.begin) - 1] == '\n') return;
    int begin = last.begin - 1;
    while (begin > above.begin && breaks_.Before(begin) != LineBreaks::Kind::Yes) --begin;
    const float width = static_cast<float>(Width(begin, last.end)) * fontSize_;
    const int end = WithoutBlanks(above.begin, begin);
    if (isOneWord(above.begin, end) || width > box_.size.x) return;
    above.end = end;
    above.next = last.begin = begin;
    size_.x = std::max(size_.x, width);
    // The word that moved may have a larger style, so both heights are taken again.
    Measure(above);
    Measure(last);
}

void TextLayout::Measure(Line& line) const {
    const float size = fontSize_ * LargestStyle(line);
    line.ascent = size * shaped_.ascent;
    line.descent = size * shaped_.descent;
}

void TextLayout::BreakLines(float fontSize, float room) {
    const auto count = static_cast<int>(text_.Letters().size());
    double width = std::numeric_limits<double>::infinity();
    // The room is turned into ems, like the edges: 200 at size 20 gives 10.0025. Without wrapping,
    // or with no width or size to divide by, it stays endless.
    if (box_.wraps && box_.size.x > 0 && fontSize > 0) width = (room + Tolerance) / fontSize;
    // Looked up once, and not before the whole text is longer than the room. Until then NextLine
    // does without.
    if (breaks_.Empty() && shaped_.edges.back() > width) breaks_ = LineBreaks::Find(text_);

    fontSize_ = fontSize;
    size_ = {};
    splitsWords_ = false;
    poorBreaks_ = 0;
    lines_.clear();
    int begin = 0;
    // Runs at least once, so an empty text still has a line with a height.
    do {
        Line& line = lines_.emplace_back(NextLine(begin, width));
        Measure(line);
        size_.x = std::max(size_.x, static_cast<float>(Width(line.begin, line.end)) * fontSize);
        size_.y += line.ascent + line.descent;
        begin = line.next;
    } while (begin < count);
    fits_ = size_.x <= box_.size.x + Tolerance && size_.y <= box_.size.y + Tolerance && !splitsWords_;
}

TextLayout::Line TextLayout::NextLine(int begin, double width) {
    const std::u32string& letters = text_.Letters();
    const auto count = static_cast<int>(letters.size());
    const double limit = shaped_.edges[static_cast<size_t>(begin)] + width;
    int good = begin, bad = begin;
    for (int i = begin; i < count; ++i) {
        const char32_t letter = letters[static_cast<size_t>(i)];
        if (letter == '\n') return {begin, WithoutBlanks(begin, i), i + 1};
        if (i > begin && !breaks_.Empty()) {
            const LineBreaks::Kind kind = breaks_.Before(i);
            if (kind == LineBreaks::Kind::Yes) good = i;
            if (kind == LineBreaks::Kind::IfNeeded) bad = i;
        }
        // The first letter is taken however wide it is, or begin would not move on. Blanks may
        // hang over the edge, as the line's end leaves them out.
        const bool isTooLong = i > begin && shaped_.edges[static_cast<size_t>(i) + 1] > limit;
        if (!isTooLong || LineBreaks::IsBlank(letter)) continue;
        // A break of the kind IfNeeded splits no word here but still counts as poor, so Arrange
        // looks for a smaller size.
        if (good == begin && bad == begin) splitsWords_ = true;
        if (good == begin) ++poorBreaks_;
        // With letters one em wide and room for 5, "one two" is too long at the "w": good is 4, so
        // letters 0 to 2 show and the next line begins with the "t".
        const int next = good > begin ? good : bad > begin ? bad : i;
        return {begin, WithoutBlanks(begin, next), next};
    }
    return {begin, WithoutBlanks(begin, count), count};
}

// What doesn't fit goes: lines at the bottom, letters at the right.
void TextLayout::ShortenLines() {
    float height = 0;
    size_t kept = 0;
    for (const Line& line : lines_) {
        height += line.ascent + line.descent;
        // The first line stays even if it is too tall.
        if (kept > 0 && height > box_.size.y + Tolerance) break;
        ++kept;
    }
    const bool isCut = kept < lines_.size();
    lines_.resize(kept);
    for (Line& line : lines_) {
        const bool isTooLong = Width(line.begin, line.end) * fontSize_ > box_.size.x + Tolerance;
        if (isTooLong || (isCut && &line == &lines_.back())) ShortenLine(line);
    }
}

void TextLayout::ShortenLine(Line& line) {
    line.hasEllipsis = box_.overflow == TextOverflow::Ellipsis;
    if (fontSize_ <= 0) return;
    double room = (box_.size.x + Tolerance) / fontSize_;
    // The dots take the style size of the line's last letter and their width comes off the room:
    // of 8 ems, dots of 1 em leave 7 for letters.
    if (line.hasEllipsis && line.end > line.begin) room -= Ellipsis().edges.back() * SpanAt(line.end - 1).style.size;
    while (line.end > line.begin && Width(line.begin, line.end) > room) --line.end;
    line.end = WithoutBlanks(line.begin, line.end);
}

void TextLayout::PlaceLines() {
    float height = 0;
    for (const Line& line : lines_) height += line.ascent + line.descent;
    float top = box_.size.y;
    if (box_.vertical == TextVerticalAlign::Middle) top = (box_.size.y + height) / 2;
    if (box_.vertical == TextVerticalAlign::Bottom) top = height;

    for (Line& line : lines_) {
        auto width = static_cast<float>(Width(line.begin, line.end)) * fontSize_;
        if (line.hasEllipsis)
            width += static_cast<float>(Ellipsis().edges.back()) * SpanAt(line.end - 1).style.size * fontSize_;
        const float rest = box_.size.x - width;
        const TextAlign align = SpanAt(line.begin).style.align.value_or(box_.align);
        line.x = align == TextAlign::Left ? 0 : align == TextAlign::Center ? rest / 2 : rest;
        line.y = top - line.ascent;
        top -= line.ascent + line.descent;
    }
}

Vec2 TextLayout::PlaceOf(int letter) const {
    if (lines_.empty()) return {};
    const auto after = std::ranges::upper_bound(lines_, letter, {}, &Line::begin);
    const Line& line = after == lines_.begin() ? lines_.front() : *std::prev(after);
    const int end = std::clamp(letter, line.begin, LetterCount());
    return {line.x + static_cast<float>(Width(line.begin, end)) * fontSize_, line.y};
}

const std::vector<TextLayout::PlacedGlyph>& TextLayout::Glyphs() {
    if (hasGlyphs_) return glyphs_;
    hasGlyphs_ = true;
    glyphs_.clear();
    glyphs_.reserve(shaped_.glyphs.size());
    // Both move forward through all lines without starting over, which needs glyphs in the order
    // of their letters. Blanks and cut letters between lines are stepped over.
    auto run = shaped_.runs.begin();
    auto glyph = shaped_.glyphs.begin();
    for (const Line& line : lines_) {
        const double start = shaped_.edges[static_cast<size_t>(line.begin)];
        while (glyph != shaped_.glyphs.end() && glyph->letter < line.begin) ++glyph;
        for (; glyph != shaped_.glyphs.end() && glyph->letter < line.end; ++glyph) {
            while (glyph - shaped_.glyphs.begin() >= run->end) ++run;
            const RichText::Span& span = text_.Spans()[static_cast<size_t>(run->span)];
            const auto x = static_cast<float>(shaped_.edges[static_cast<size_t>(glyph->letter)] - start) + glyph->x;
            const uint32_t number = run->face != nullptr ? glyph->number : static_cast<uint32_t>(span.sprite);
            glyphs_.push_back({run->face.get(), number, glyph->letter, &span.style, line.x + x * fontSize_,
                               line.y + glyph->y * fontSize_, span.style.size * fontSize_});
        }
        if (line.hasEllipsis) PlaceEllipsis(line);
    }
    return glyphs_;
}

void TextLayout::PlaceEllipsis(const Line& line) {
    const ShapedText& shaped = Ellipsis();
    const TextStyle& style = SpanAt(line.end - 1).style;
    const float size = style.size * fontSize_;
    const float begin = line.x + static_cast<float>(Width(line.begin, line.end)) * fontSize_;
    auto run = shaped.runs.begin();
    for (const ShapedText::Glyph& glyph : shaped.glyphs) {
        while (&glyph - shaped.glyphs.data() >= run->end) ++run;
        const auto x = static_cast<float>(shaped.edges[static_cast<size_t>(glyph.letter)]) + glyph.x;
        glyphs_.push_back({run->face.get(), glyph.number, std::max(line.end - 1, 0), &style, begin + x * size,
                           line.y + glyph.y * size, size});
    }
}

const ShapedText& TextLayout::Ellipsis() {
    // A shaped text has at least one edge, so none means that it isn't made yet.
    if (ellipsis_.edges.empty()) ellipsis_ = TextShaper::Shape(RichText::Read("…", false), *font_);
    return ellipsis_;
}

const RichText::Span& TextLayout::SpanAt(int letter) const {
    static const RichText::Span plain;
    const auto& spans = text_.Spans();
    if (spans.empty()) return plain;
    // The first span that ends behind the letter holds it: with ends at 3 and 7, letter 3 is in
    // the second.
    const auto found = std::ranges::upper_bound(spans, std::max(letter, 0), {}, &RichText::Span::end);
    return found != spans.end() ? *found : spans.back();
}

float TextLayout::LargestStyle(const Line& line) const {
    float largest = 0;
    for (const RichText::Span* span = &SpanAt(line.begin);; ++span) {
        largest = std::max(largest, span->style.size);
        if (span->end >= line.end) return largest;
    }
}

double TextLayout::Width(int begin, int end) const {
    return shaped_.edges[static_cast<size_t>(end)] - shaped_.edges[static_cast<size_t>(begin)];
}

int TextLayout::WithoutBlanks(int begin, int end) const {
    while (end > begin && LineBreaks::IsBlank(text_.Letters()[static_cast<size_t>(end) - 1])) --end;
    return end;
}
