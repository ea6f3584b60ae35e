/*
 * Puts a count into a text in two steps: Fill first lets Choose settle each "{first|second}" from
 * left to right, then replaces the mark in the result. A chosen form can therefore contain the
 * mark itself.
 */
#include "game/core/CountedText.h"

#include <algorithm>
#include <cctype>

#include "engine/core/Text.h"

namespace {

bool IsDigit(unsigned char letter) {
    return std::isdigit(letter) != 0;
}

// Which of the two forms goes with the count: "item|items", "013468:ぷん|ふん".
std::string_view Choose(std::string_view forms, int64_t count) {
    const size_t between = forms.find('|');
    std::string_view first = forms.substr(0, between);
    bool isFirst = count == 1;
    const size_t colon = first.find(':');
    if (colon != first.npos && std::ranges::all_of(first.substr(0, colon), IsDigit)) {
        // Digits before the colon replace the rule that 1 takes the first form. With "013468", 13
        // ends in 3 and takes the first form, 12 the second.
        isFirst = first.substr(0, colon).find(std::to_string(count).back()) != first.npos;
        first.remove_prefix(colon + 1);
    }
    return isFirst ? first : forms.substr(between + 1);
}

}  // namespace

std::string CountedText::Fill(std::string_view text, std::string_view mark, int64_t count, std::string_view shown) {
    std::string chosen;
    while (true) {
        const size_t begin = text.find('{');
        const size_t between = text.find('|', begin);
        const size_t end = text.find('}', between);
        // An incomplete pair ends the search, and the rest stays as written.
        if (begin == text.npos || between == text.npos || end == text.npos) break;
        chosen += text.substr(0, begin);
        chosen += Choose(text.substr(begin + 1, end - begin - 1), count);
        text.remove_prefix(end + 1);
    }
    chosen += text;
    return Text::Replace(chosen, mark, shown.empty() ? std::to_string(count) : std::string(shown));
}
