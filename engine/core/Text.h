#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// Operations on UTF-8 text that answer the same on every machine, whatever its locale.
namespace Text {

// Ids, keys and paths: only A-Z change.
std::string LowerAscii(std::string_view text);
bool EqualsIgnoringCase(std::string_view a, std::string_view b);

// Shown texts: every letter changes one to one, so the number of letters stays.
std::string Lower(std::string_view text);
std::string Upper(std::string_view text);

// Removes every white space at both ends, line ends and Unicode blanks included.
std::string_view Trim(std::string_view text);
bool IsBlank(std::string_view text);

// Empty pieces are kept: "a,,b" gives three, "" gives one.
std::vector<std::string> Split(std::string_view text, char separator);
std::string Join(const std::vector<std::string>& pieces, std::string_view separator);
std::string Replace(std::string_view text, std::string_view what, std::string_view with);

// One letter of a text; `length` is its size in bytes. A damaged sequence reads as U+FFFD of one byte.
struct Letter {
    char32_t code = 0;
    int length = 0;
};
Letter ReadLetter(std::string_view text, size_t at);
void AppendLetter(std::string& text, char32_t code);
std::u32string ToUtf32(std::string_view text);
std::string ToUtf8(std::u32string_view text);

// The length in 16-bit units, as name limits count it: a letter outside the basic plane counts two.
int Utf16Length(std::string_view text);

// Replaces damaged sequences, so that any bytes can be shown.
std::string MakeValid(std::string_view text);

// Drops a byte-order mark at the beginning.
std::string_view WithoutMark(std::string_view text);

// Order of shown texts for readers of `language` ("en", "es", "ja" ...): below 0 or above 0; 0 only for equal texts.
int Compare(std::string_view a, std::string_view b, const char* language = "en");

}  // namespace Text
