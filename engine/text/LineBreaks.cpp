#include "engine/text/LineBreaks.h"

#include <unicode/brkiter.h>
#include <unicode/utext.h>

#include <algorithm>
#include <cctype>
#include <memory>

#include "engine/core/Log.h"

namespace {

bool IsHangul(char32_t letter) {
    return (letter >= 0xAC00 && letter <= 0xD7FF) || (letter >= 0x1100 && letter <= 0x11FF) ||
           (letter >= 0x3130 && letter <= 0x318F) || (letter >= 0xA960 && letter <= 0xA97F);
}

// Hiragana, katakana and their marks.
bool IsKana(char32_t letter) {
    return letter >= 0x3041 && letter <= 0x30FF;
}

// Among kana, names in Latin letters, numbers and their percent signs are parts of words, too.
bool IsOfWord(char32_t letter) {
    return IsKana(letter) || letter == 0xFF05 || (letter < 0x80 && std::isalnum(static_cast<int>(letter)));
}

// What is said or named keeps what is said of it: 「はい」と.
bool EndsQuote(char32_t letter) {
    return letter == 0x300D || letter == 0x300F;
}

// Behind the hyphen of a name: Merry-Go-Round.
bool IsInsideName(const std::u32string& letters, size_t i) {
    return i < letters.size() && letters[i - 1] == '-' && letters[i] >= 'A' && letters[i] <= 'Z';
}

// "コア 10を" names what is called so; "10こ" counts.
bool IsNumberOfName(const std::u32string& letters, size_t i) {
    const auto isDigit = [&](size_t at) { return at < letters.size() && letters[at] >= '0' && letters[at] <= '9'; };
    if (i < 2 || !isDigit(i) || !LineBreaks::IsBlank(letters[i - 1]) || !IsKana(letters[i - 2])) return false;
    while (isDigit(i)) ++i;
    constexpr std::u32string_view Particles = U"をがはにとのもで";
    return i < letters.size() && Particles.find(letters[i]) != Particles.npos;
}

// Japanese for young readers has blanks between its words, and is easier to read when lines end there. A single word
// has none.
bool PartsWordsOfKana(const std::u32string& letters) {
    constexpr size_t LongestWord = 16;
    if (letters.size() <= LongestWord && std::ranges::all_of(letters, IsOfWord)) return true;
    for (size_t i = 1; i + 1 < letters.size(); ++i) {
        if (LineBreaks::IsBlank(letters[i]) && (IsKana(letters[i - 1]) || IsKana(letters[i + 1]))) return true;
    }
    return false;
}

// The strict Japanese rules differ from the common ones only for Japanese, so one set serves every text.
icu::BreakIterator* Iterator() {
    static const std::unique_ptr<icu::BreakIterator> iterator = [] {
        UErrorCode error = U_ZERO_ERROR;
        std::unique_ptr<icu::BreakIterator> made(
            icu::BreakIterator::createLineInstance(icu::Locale("ja@lb=strict"), error));
        if (U_FAILURE(error)) {
            Log::Error("[LineBreaks] Lines end at blanks only: {}", u_errorName(error));
            made.reset();
        }
        return made;
    }();
    return iterator.get();
}

// Letters outside the basic plane are emoji and rare Chinese ones. A common Chinese one in their place breaks alike and
// keeps the count of letters.
std::u16string ToUnits(const std::u32string& letters) {
    std::u16string units(letters.size(), u' ');
    for (size_t i = 0; i < letters.size(); ++i)
        units[i] = letters[i] < 0x10000 ? static_cast<char16_t>(letters[i]) : u'\u4E00';
    return units;
}

}  // namespace

LineBreaks LineBreaks::Find(const RichText& text) {
    const std::u32string& letters = text.Letters();
    LineBreaks breaks;
    breaks.before_.assign(letters.size() + 1, Kind::No);
    icu::BreakIterator* iterator = Iterator();
    if (iterator == nullptr) {
        for (size_t i = 1; i < letters.size(); ++i)
            if (IsBlank(letters[i - 1])) breaks.before_[i] = Kind::Yes;
    } else {
        const std::u16string units = ToUnits(letters);
        UErrorCode error = U_ZERO_ERROR;
        UText source = UTEXT_INITIALIZER;
        utext_openUChars(&source, units.data(), static_cast<int64_t>(units.size()), &error);
        iterator->setText(&source, error);
        const bool partsWords = PartsWordsOfKana(letters);
        for (int32_t at = iterator->next(); at != icu::BreakIterator::DONE; at = iterator->next()) {
            const auto i = static_cast<size_t>(at);
            const bool inKorean = i < letters.size() && (IsHangul(letters[i]) || IsHangul(letters[i - 1]));
            if (inKorean && !IsBlank(letters[i - 1])) continue;
            const bool inWord = partsWords && i < letters.size() && IsOfWord(letters[i]) &&
                                (IsOfWord(letters[i - 1]) || EndsQuote(letters[i - 1]));
            const bool inName = IsInsideName(letters, i) || IsNumberOfName(letters, i);
            breaks.before_[i] = inWord || inName ? Kind::IfNeeded : Kind::Yes;
        }
        utext_close(&source);
    }

    // A stretch that keeps together may begin with blanks, after which a line can end as everywhere.
    int begin = 0;
    bool hasBegun = false;
    for (const RichText::Span& span : text.Spans()) {
        for (int i = begin; i < span.end; ++i) {
            Kind& kind = breaks.before_[static_cast<size_t>(i)];
            if (span.style.keepsTogether && hasBegun && kind == Kind::Yes) kind = Kind::IfNeeded;
            hasBegun = span.style.keepsTogether && (hasBegun || !IsBlank(letters[static_cast<size_t>(i)]));
        }
        begin = span.end;
    }
    return breaks;
}
