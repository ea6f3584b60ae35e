/*
 * Chooses one side of each {one|many} group by the count, then puts the number or the given text
 * in place of the mark.
 */
#include "game/foundation/core/CountedText.h"

#include "engine/core/Text.h"

std::string CountedText::Fill(std::string_view text, std::string_view mark, int64_t count, std::string_view shown) {
    std::string chosen;
    while (true) {
        const size_t begin = text.find('{');
        const size_t between = text.find('|', begin);
        const size_t end = text.find('}', between);
        // A search from npos finds nothing, so one missing sign ends the loop.
        if (begin == text.npos || between == text.npos || end == text.npos) break;
        chosen += text.substr(0, begin);
        chosen +=
            count == 1 ? text.substr(begin + 1, between - begin - 1) : text.substr(between + 1, end - between - 1);
        text.remove_prefix(end + 1);
    }
    chosen += text;
    return Text::Replace(chosen, mark, shown.empty() ? std::to_string(count) : std::string(shown));
}
