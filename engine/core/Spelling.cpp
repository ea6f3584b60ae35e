/*
 * Finds the known name nearest to a misspelt word by edit distance. Nearest() lowers both sides
 * and lets Distance() give up beyond a limit that shrinks with each better match; Hint() turns the
 * result into the end of a message.
 */
#include "engine/core/Spelling.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/Text.h"

namespace {

constexpr size_t LettersAMistake = 3;

// How many letters one has to add, drop, change or swap to get from one word to the other; `most` + 1 for more.
size_t Distance(std::string_view a, std::string_view b, size_t most) {
    if (std::max(a.size(), b.size()) - std::min(a.size(), b.size()) > most) return most + 1;
    std::vector<size_t> above, last, row(b.size() + 1);
    for (size_t j = 0; j <= b.size(); j++) row[j] = j;
    for (size_t i = 1; i <= a.size(); i++) {
        above = std::move(last);
        last = std::move(row);
        row.assign(b.size() + 1, i);
        for (size_t j = 1; j <= b.size(); j++) {
            const bool isSame = a[i - 1] == b[j - 1];
            row[j] = std::min({last[j] + 1, row[j - 1] + 1, last[j - 1] + (isSame ? 0 : 1)});
            // Two swapped neighbours count once: cta and cat are 1 apart, not 2.
            if (i > 1 && j > 1 && a[i - 1] == b[j - 2] && a[i - 2] == b[j - 1])
                row[j] = std::min(row[j], above[j - 2] + 1);
        }
        // No later row can hold less than the least of this one, so the limit is already out of
        // reach.
        if (std::ranges::min(row) > most) return most + 1;
    }
    return row.back();
}

}  // namespace

std::string_view Spelling::Nearest(std::string_view word, const std::vector<std::string_view>& known) {
    const std::string lower = Text::LowerAscii(word);
    // A word of 7 letters may hold two mistakes, one of 4 a single one.
    size_t most = std::max<size_t>(word.size() / LettersAMistake, 1);
    std::string_view nearest;
    for (const std::string_view name : known) {
        const size_t distance = Distance(lower, Text::LowerAscii(name), most);
        if (distance > most || name.empty()) continue;
        nearest = name;
        // Stopping here also keeps distance - 1 from wrapping below zero. The lower limit lets
        // only a strictly nearer name win, so the first of equals stays.
        if (distance == 0) break;
        most = distance - 1;
    }
    return nearest;
}

std::string Spelling::Hint(std::string_view word, const std::vector<std::string_view>& known) {
    const std::string_view nearest = Nearest(word, known);
    return nearest.empty() ? "" : fmt::format("; did you mean \"{}\"?", nearest);
}
