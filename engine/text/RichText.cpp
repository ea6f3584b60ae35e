/*
 * Splits a text with tags into plain letters and spans of one style each. TagReader walks through
 * the bytes once: ReadTag tries each "<", and what it declines is read as a letter. Open tags are
 * kept in order, with the style that results from them; before that style changes, EndSpan closes
 * the span of the letters read so far. A sprite becomes a single placeholder letter in a span of
 * its own that carries the picture's number.
 */
#include "engine/text/RichText.h"

#include <algorithm>

#include "engine/core/Numbers.h"
#include "engine/core/Text.h"
#include "engine/text/TextPictures.h"

namespace {

// One kind of tag: what it does to the style. False when the value makes no sense.
struct TagKind {
    std::string_view name;
    bool (*apply)(TextStyle& style, std::string_view value);
};

bool ApplyColor(TextStyle& style, std::string_view value) {
    const auto color = Color::FromHex(value);
    if (color) style.color = color;
    return color.has_value();
}

bool ApplySize(TextStyle& style, std::string_view value) {
    if (!value.ends_with('%')) return false;
    const auto percent = Numbers::ParseDouble(value.substr(0, value.size() - 1));
    if (!percent || !(*percent > 0)) return false;
    // Sizes multiply when nested: 50% within 200% gives 1 again. The limits hold for the product.
    style.size = std::clamp(style.size * static_cast<float>(*percent) / 100, 0.05f, 20.0f);
    return true;
}

bool ApplyAlign(TextStyle& style, std::string_view value) {
    constexpr std::pair<std::string_view, TextAlign> Names[] = {
        {"left", TextAlign::Left}, {"center", TextAlign::Center}, {"right", TextAlign::Right}};
    for (const auto& [name, align] : Names) {
        if (!Text::EqualsIgnoringCase(name, value)) continue;
        style.align = align;
        return true;
    }
    return false;
}

// Each kind exists once, here, so that open tags can be matched by address. The short functions
// return the true that they assign.
constexpr TagKind TagKinds[] = {
    {"color", ApplyColor},
    {"size", ApplySize},
    {"b", [](TextStyle& style, std::string_view) { return style.isBold = true; }},
    {"nobr", [](TextStyle& style, std::string_view) { return style.keepsTogether = true; }},
    {"align", ApplyAlign},
    {"sprite", [](TextStyle&, std::string_view) { return false; }},  // a letter, not a style: see TagReader
};

const TagKind* FindKind(std::string_view name) {
    const auto found =
        std::ranges::find_if(TagKinds, [&](const TagKind& kind) { return Text::EqualsIgnoringCase(kind.name, name); });
    return found != std::end(TagKinds) ? found : nullptr;
}

bool IsNameLetter(char c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '-';
}

std::string_view WithoutQuotes(std::string_view value) {
    const bool quoted =
        value.size() >= 2 && (value.front() == '"' || value.front() == '\'') && value.back() == value.front();
    return quoted ? value.substr(1, value.size() - 2) : value;
}

}  // namespace

// Goes through a text from front to back and keeps the tags that are open.
class TagReader {
  public:
    TagReader(std::string_view text, RichText& into) : text_(text), into_(into) {}

    void Run(bool readsTags) {
        // No letter takes less than a byte, so this is enough for any text.
        into_.letters_.reserve(text_.size());
        while (at_ < text_.size())
            if (!readsTags || text_[at_] != '<' || !ReadTag()) ReadLetter();
        EndSpan();
    }

  private:
    struct OpenTag {
        const TagKind* kind;
        // Points into the text that is being read, and is kept because Close applies it again.
        std::string_view value;
    };

    // Takes the tag at the present place. False when what stands there is text.
    bool ReadTag() {
        const bool closes = text_.substr(at_ + 1, 1) == "/";
        const size_t nameBegin = at_ + (closes ? 2 : 1);
        size_t nameEnd = nameBegin;
        while (nameEnd < text_.size() && IsNameLetter(text_[nameEnd])) ++nameEnd;
        // Without a name it is no tag: "a < b" and "<3" stay as they are.
        if (nameEnd == nameBegin) return false;

        const TagKind* kind = FindKind(text_.substr(nameBegin, nameEnd - nameBegin));
        const size_t end = text_.find_first_of("<>\n", nameEnd);
        if (end == std::string_view::npos || text_[end] != '>') {
            // It has no end of its own: only what surely belongs to it goes.
            if (kind == nullptr) return false;
            // For a known name the tag goes up to the next blank, line end or tag: "<b hello"
            // leaves " hello".
            at_ = std::min(text_.find_first_of("< \n", nameEnd), text_.size());
            return true;
        }
        at_ = end + 1;
        // A complete tag of an unknown name vanishes, as at_ is already behind it.
        if (kind == nullptr) return true;
        std::string_view value = text_.substr(nameEnd, end - nameEnd);
        if (value.starts_with('=')) value.remove_prefix(1);
        // Trimmed first, so that quotes behind a blank are found as well.
        value = WithoutQuotes(Text::Trim(value));
        closes ? Close(*kind) : Open(*kind, value);
        return true;
    }

    void Open(const TagKind& kind, std::string_view value) {
        if (kind.name == "sprite") return AddSprite(value);
        TextStyle style = style_;
        if (!kind.apply(style, value)) return;
        open_.push_back({&kind, value});
        SetStyle(style);
    }

    // Ends the innermost tag of its kind; others that were opened since then go on.
    void Close(const TagKind& kind) {
        const auto found =
            std::find_if(open_.rbegin(), open_.rend(), [&](const OpenTag& tag) { return tag.kind == &kind; });
        // An end tag without an open one does nothing. That goes for each </sprite>, since sprites
        // are never put on the list.
        if (found == open_.rend()) return;
        // The base of the next reverse iterator is the very tag that was found.
        open_.erase(std::next(found).base());
        TextStyle style;
        // A style can't be undone step by step, so it is built again from the tags that remain:
        // after <size=50%><b></size> the text is bold at its normal size.
        for (const OpenTag& tag : open_) tag.kind->apply(style, tag.value);
        SetStyle(style);
    }

    void AddSprite(std::string_view value) {
        // A value that is no number is looked up as a picture's name; below 0 nothing is shown.
        const int number = Numbers::ParseInt(value).value_or(TextPictures::NumberOf(value));
        if (number < 0) return;
        // Ends the span of the letters before, so that the next one holds the sprite's letter
        // alone.
        EndSpan();
        into_.letters_.push_back(RichText::SpriteLetter);
        EndSpan(number);
    }

    void SetStyle(const TextStyle& style) {
        if (style == style_) return;
        // Has to come before the assignment, because the span takes the style from style_.
        EndSpan();
        style_ = style;
    }

    void EndSpan(int sprite = -1) {
        const int end = static_cast<int>(into_.letters_.size());
        // A span stores only its end and begins where the last one ended. "ab<b>c</b>" gives the
        // ends 2 and 3; a stretch without letters gives no span.
        const int begin = into_.spans_.empty() ? 0 : into_.spans_.back().end;
        if (end > begin) into_.spans_.push_back({end, style_, sprite});
    }

    void ReadLetter() {
        const auto byte = static_cast<unsigned char>(text_[at_]);
        if (byte < 0x80) {
            ++at_;
            // A tab becomes a blank; other control characters except the line end are dropped.
            if (byte == '\t') into_.letters_.push_back(' ');
            if ((byte >= ' ' && byte != 0x7f) || byte == '\n') into_.letters_.push_back(byte);
            return;
        }
        const Text::Letter letter = Text::ReadLetter(text_, at_);
        // Moves on by at least one byte, so that Run comes to an end even when no length is
        // reported.
        at_ += static_cast<size_t>(std::max(letter.length, 1));
        const bool isMark = letter.code == 0xFEFF || (letter.code >= 0x80 && letter.code < 0xA0);
        // The placeholder written in the text itself becomes a blank, so that only AddSprite puts
        // one among the letters.
        if (!isMark) into_.letters_.push_back(letter.code == RichText::SpriteLetter ? U' ' : letter.code);
    }

    std::string_view text_;
    size_t at_ = 0;
    RichText& into_;
    TextStyle style_;
    std::vector<OpenTag> open_;
};

RichText RichText::Read(std::string_view text, bool readsTags) {
    RichText read;
    TagReader(text, read).Run(readsTags);
    return read;
}
