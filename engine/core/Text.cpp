/*
 * Works on UTF-8 text letter by letter: ReadLetter() decodes one at a byte position,
 * AppendLetter() encodes one, and conversion, validation and counting are loops over one or both.
 * Trim() uses ICU's macros itself, and Compare() asks a collator that is opened once for each
 * language and kept. Damaged bytes are tolerated and either pass unchanged or become U+FFFD. The
 * views returned point into the caller's text, which must outlive them.
 */
#include "engine/core/Text.h"

#include <unicode/uchar.h>
#include <unicode/ucol.h>
#include <unicode/utf8.h>

#include <map>
#include <mutex>

namespace {

constexpr char32_t Replacement = 0xfffd;
constexpr std::string_view ByteOrderMark = "\xef\xbb\xbf";

// std::tolower would follow the process locale; this one doesn't.
char LowerLetter(char c) {
    return c >= 'A' && c <= 'Z' ? static_cast<char>(c + ('a' - 'A')) : c;
}

// Each letter maps to exactly one, by ICU's simple mappings, so ß stays ß in Upper().
std::string Convert(std::string_view text, UChar32 (*convert)(UChar32)) {
    std::string result;
    result.reserve(text.size());
    for (size_t at = 0; at < text.size();) {
        const Text::Letter letter = Text::ReadLetter(text, at);
        // A damaged byte stays what it is.
        if (letter.code == Replacement) {
            result.append(text, at, letter.length);
        } else {
            Text::AppendLetter(result, static_cast<char32_t>(convert(static_cast<UChar32>(letter.code))));
        }
        at += letter.length;
    }
    return result;
}

// Collators are never changed after they were opened, so every thread may use them. They live as long as the program.
const UCollator* FindCollator(const char* language) {
    static std::mutex& mutex = *new std::mutex;
    static auto& collators = *new std::map<std::string, UCollator*, std::less<>>;
    std::lock_guard lock(mutex);
    const auto found = collators.find(language);
    if (found != collators.end()) return found->second;
    UErrorCode error = U_ZERO_ERROR;
    UCollator* collator = ucol_open(language, &error);
    // A failure is stored as null, so it isn't tried again and Compare() falls back to byte order
    // for that language.
    return collators[language] = U_SUCCESS(error) ? collator : nullptr;
}

}  // namespace

std::string Text::LowerAscii(std::string_view text) {
    std::string result(text);
    for (char& c : result) c = LowerLetter(c);
    return result;
}

bool Text::EqualsIgnoringCase(std::string_view a, std::string_view b) {
    if (a.size() != b.size()) return false;
    for (size_t i = 0; i < a.size(); ++i) {
        if (LowerLetter(a[i]) != LowerLetter(b[i])) return false;
    }
    return true;
}

std::string Text::Lower(std::string_view text) {
    return Convert(text, u_tolower);
}

std::string Text::Upper(std::string_view text) {
    return Convert(text, u_toupper);
}

std::string_view Text::Trim(std::string_view text) {
    const char* bytes = text.data();
    auto begin = int32_t{0};
    auto end = static_cast<int32_t>(text.size());
    // begin moves only past a whole blank, so it stops in front of the first other letter or
    // damaged byte. With blanks alone it reaches end, and the loop below doesn't run.
    for (int32_t next = begin; begin < end; begin = next) {
        UChar32 code;
        U8_NEXT(bytes, next, end, code);
        if (code < 0 || !u_isUWhiteSpace(code)) break;
    }
    for (int32_t before = end; end > begin; end = before) {
        UChar32 code;
        U8_PREV(bytes, begin, before, code);
        if (code < 0 || !u_isUWhiteSpace(code)) break;
    }
    return text.substr(begin, end - begin);
}

bool Text::IsBlank(std::string_view text) {
    return Trim(text).empty();
}

std::vector<std::string> Text::Split(std::string_view text, char separator) {
    std::vector<std::string> pieces;
    for (size_t end = text.find(separator); end != std::string_view::npos; end = text.find(separator)) {
        pieces.emplace_back(text.substr(0, end));
        text.remove_prefix(end + 1);
    }
    // What follows the last separator is a piece even when empty: "a," gives "a" and "".
    pieces.emplace_back(text);
    return pieces;
}

std::string Text::Join(const std::vector<std::string>& pieces, std::string_view separator) {
    std::string text;
    for (size_t i = 0; i < pieces.size(); ++i) {
        if (i > 0) text += separator;
        text += pieces[i];
    }
    return text;
}

std::string Text::Replace(std::string_view text, std::string_view what, std::string_view with) {
    std::string result;
    // An empty search text would be found at 0 again and again, and the loop would never end.
    if (!what.empty()) {
        // Only the rest is searched, never what was put in: with "aa" to "a", "aaa" becomes "aa".
        for (size_t at = text.find(what); at != std::string_view::npos; at = text.find(what)) {
            result.append(text.substr(0, at)).append(with);
            text.remove_prefix(at + what.size());
        }
    }
    return result.append(text);
}

Text::Letter Text::ReadLetter(std::string_view text, size_t at) {
    // The length is 0 beyond the end, so a loop that adds it must check its position itself.
    if (at >= text.size()) return {};
    const auto first = static_cast<unsigned char>(text[at]);
    if (first < 0x80) return {first, 1};
    const std::string_view rest = text.substr(at, U8_MAX_LENGTH);
    int32_t length = 0;
    UChar32 code;
    U8_NEXT(rest.data(), length, static_cast<int32_t>(rest.size()), code);
    // Going on by a single byte loses no good letter that follows. A three-byte letter cut after
    // two bytes gives two U+FFFD.
    if (code < 0) return {Replacement, 1};
    return {static_cast<char32_t>(code), length};
}

void Text::AppendLetter(std::string& text, char32_t code) {
    if (code < 0x80) {
        text += static_cast<char>(code);
        return;
    }
    // U8_APPEND_UNSAFE checks nothing, so codes that UTF-8 can't hold are replaced first.
    if (code > 0x10ffff || U_IS_SURROGATE(code)) code = Replacement;
    char bytes[U8_MAX_LENGTH];
    int length = 0;
    U8_APPEND_UNSAFE(bytes, length, code);
    text.append(bytes, length);
}

std::u32string Text::ToUtf32(std::string_view text) {
    std::u32string codes;
    codes.reserve(text.size());
    for (size_t at = 0; at < text.size();) {
        const Letter letter = ReadLetter(text, at);
        codes += letter.code;
        at += letter.length;
    }
    return codes;
}

std::string Text::ToUtf8(std::u32string_view text) {
    std::string bytes;
    bytes.reserve(text.size());
    for (const char32_t code : text) AppendLetter(bytes, code);
    return bytes;
}

int Text::Utf16Length(std::string_view text) {
    int units = 0;
    for (size_t at = 0; at < text.size();) {
        const Letter letter = ReadLetter(text, at);
        // The letter a followed by U+1F600 gives 1 + 2 = 3.
        units += letter.code > 0xffff ? 2 : 1;
        at += letter.length;
    }
    return units;
}

std::string Text::MakeValid(std::string_view text) {
    // A damaged byte grows to the three bytes of U+FFFD, so the result can be longer.
    return ToUtf8(ToUtf32(text));
}

std::string_view Text::WithoutMark(std::string_view text) {
    return text.starts_with(ByteOrderMark) ? text.substr(ByteOrderMark.size()) : text;
}

int Text::Compare(std::string_view a, std::string_view b, const char* language) {
    if (const UCollator* collator = FindCollator(language)) {
        UErrorCode error = U_ZERO_ERROR;
        const int order = ucol_strcollUTF8(collator, a.data(), static_cast<int32_t>(a.size()), b.data(),
                                           static_cast<int32_t>(b.size()), &error);
        if (U_SUCCESS(error) && order != 0) return order;
    }
    // The collator can call different bytes equal, such as é as one letter or as e with an accent;
    // the bytes then decide, so that 0 is left for equal texts.
    return a.compare(b);
}
