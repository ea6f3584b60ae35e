/*
 * Gathers the texts of a tour's screens and compares them at the end with those kept in a file
 * beside the tour. Begin names the file, each Take adds a heading and the lines that ScreenReader
 * reads at that moment, and Finish either accepts the result or describes how it differs. Notes
 * and numbers are functions, asked anew at every Take, so they must stay callable until the last
 * one. All of it lives in one state that nothing here clears, so a run has room for one tour.
 */
#include "engine/app/ScreenCopies.h"

#include <fmt/format.h>

#include <algorithm>
#include <fstream>
#include <utility>
#include <vector>

#include "engine/app/ScreenReader.h"
#include "engine/core/Files.h"
#include "engine/core/Text.h"
#include "engine/scene/View.h"

namespace {

constexpr std::string_view Heading = "== ";
constexpr size_t LinesAround = 2;  // of a difference

struct CopiesState {
    std::filesystem::path file;
    bool isAccepting = false;
    std::vector<std::string> names;
    std::vector<std::string> lines;
    std::vector<std::function<std::string()>> notes;
    std::vector<std::pair<std::string, std::function<int64_t()>>> numbers;
};

// Made at the first call, so that notes and numbers can be added at any time, even before Begin.
CopiesState& Copies() {
    static CopiesState state;
    return state;
}

struct Difference {
    char mark;  // '-': only kept, '+': only shown now
    std::string line;
};

// Puts the names of numbers in their place, where they stand alone.
std::string WithNames(std::string line) {
    const auto isDigit = [](char letter) { return letter >= '0' && letter <= '9'; };
    for (const auto& [name, number] : Copies().numbers) {
        const std::string digits = std::to_string(number()), placeholder = fmt::format("[{}]", name);
        for (size_t at = line.find(digits); at != line.npos; at = line.find(digits, at + 1)) {
            const size_t end = at + digits.size();
            // Digits on either side mean that this is part of a longer number: with 12 as "cards",
            // "12/112" becomes "[cards]/112". When two numbers have the same value, the one added
            // first gets the place.
            if ((at > 0 && isDigit(line[at - 1])) || (end < line.size() && isDigit(line[end]))) continue;
            line.replace(at, digits.size(), placeholder);
        }
    }
    return line;
}

// The shortest way from one text to the other, line by line.
std::vector<Difference> Compare(const std::vector<std::string>& kept, const std::vector<std::string>& shown) {
    // The longest part that both have in common, from each pair of places to the end.
    std::vector<std::vector<int>> common(kept.size() + 1, std::vector<int>(shown.size() + 1));
    // Filled from the end, because each place needs the results behind it. The extra row and
    // column stay 0 and stand for a text that is used up.
    for (size_t i = kept.size(); i-- > 0;) {
        for (size_t j = shown.size(); j-- > 0;)
            common[i][j] =
                kept[i] == shown[j] ? common[i + 1][j + 1] + 1 : std::max(common[i + 1][j], common[i][j + 1]);
    }
    std::vector<Difference> way;
    size_t i = 0, j = 0;
    while (i < kept.size() || j < shown.size()) {
        if (i < kept.size() && j < shown.size() && kept[i] == shown[j]) {
            way.push_back({' ', kept[i++]});
            ++j;
        } else if (j == shown.size() || (i < kept.size() && common[i + 1][j] >= common[i][j + 1])) {
            way.push_back({'-', kept[i++]});
        } else {
            way.push_back({'+', shown[j++]});
        }
    }
    return way;
}

// The differences with what stands around them, and the name of the screen that they are on.
std::string Print(const std::vector<Difference>& way) {
    std::string text;
    std::string_view screen;
    // The first line that has not been printed yet, so that differences close together don't
    // repeat the lines between them.
    size_t printed = 0;
    for (size_t i = 0; i < way.size(); ++i) {
        if (way[i].line.starts_with(Heading)) screen = way[i].line;
        if (way[i].mark == ' ') continue;
        // The inner min keeps the unsigned subtraction from going below 0 near the beginning.
        const size_t first = std::max(printed, i - std::min(i, LinesAround));
        // The screen's name is needed only where lines were left out. For differences at 5 and 7,
        // the first prints 3 to 6, and the second goes straight on with 7.
        if (first > printed || printed == 0) text += fmt::format("{}\n", screen);
        for (size_t line = first; line <= i; ++line) text += fmt::format("{} {}\n", way[line].mark, way[line].line);
        printed = i + 1;
        for (; printed < way.size() && printed <= i + LinesAround && way[printed].mark == ' '; ++printed)
            text += fmt::format("  {}\n", way[printed].line);
    }
    return text;
}

}  // namespace

void ScreenCopies::Begin(const std::filesystem::path& tour, bool isAccepting) {
    Copies().file = std::filesystem::path(tour).replace_extension(".screens");
    Copies().isAccepting = isAccepting;
}

void ScreenCopies::AddNote(std::function<std::string()> note) {
    Copies().notes.push_back(std::move(note));
}

void ScreenCopies::AddNumber(std::string name, std::function<int64_t()> number) {
    Copies().numbers.emplace_back(std::move(name), std::move(number));
}

bool ScreenCopies::Take(std::string_view name) {
    CopiesState& state = Copies();
    // A name that was used before leaves everything as it is, so the first copy stays.
    if (std::ranges::find(state.names, name) != state.names.end()) return false;
    state.names.emplace_back(name);
    if (!state.lines.empty()) state.lines.emplace_back();
    state.lines.push_back(fmt::format("{}{}", Heading, name));
    if (std::ranges::any_of(View::All(), [](const View* view) { return view->IsActiveAndEnabled() && view->blur > 0; }))
        state.lines.emplace_back("(blurred)");
    for (const auto& note : state.notes)
        if (std::string line = note(); !line.empty()) state.lines.push_back(std::move(line));
    std::ranges::transform(ScreenReader::Copy(), std::back_inserter(state.lines), WithNames);
    return true;
}

std::string ScreenCopies::Finish() {
    const CopiesState& state = Copies();
    std::string shown;
    for (const std::string& line : state.lines) shown += line + "\n";
    // A missing file reads as empty. A tour without copies then passes, and one with new copies
    // fails with all their lines marked '+', until they are accepted.
    const std::string kept = Files::Read(state.file).value_or("");
    if (shown == kept) return "";
    if (state.isAccepting) {
        // With nothing to keep, the file goes too, which reads the same as an empty one the next
        // time.
        if (shown.empty()) return std::filesystem::remove(state.file), "";
        if (std::ofstream(state.file, std::ios::binary) << shown) return "";
        return fmt::format("{} can't be written", state.file.string());
    }
    std::vector<std::string> before = Text::Split(kept, '\n');
    if (!before.empty()) before.pop_back();  // behind the last line's end
    return fmt::format("the screens are not those of {}:\n{}If this is how they should be: tests/accept-screens {}",
                       state.file.string(), Print(Compare(before, state.lines)), state.file.stem().string());
}
