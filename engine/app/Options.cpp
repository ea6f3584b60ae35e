/*
 * Turns the words of the command line into the fields of Options. One table holds each option's
 * name, the value it wants, its help and the function that takes it, and both the reading and the
 * help text run over that table. Read first applies the words from the tour's own first line and
 * then those of the command line, so that the latter win where both set the same field. The first
 * word that can't be used ends the reading with an exit status.
 */
#include "engine/app/Options.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdio>

#include "engine/core/Files.h"
#include "engine/core/Numbers.h"
#include "engine/core/Text.h"

namespace {

constexpr int WrongOptions = 2;

// Plain views and a function pointer, so that the whole table can be constexpr. `take` gives false
// when the value won't do, and ReadWords then complains with the text of `value`.
struct Entry {
    std::string_view name;
    std::string_view value;  // none for a mere switch
    std::string_view help;
    bool (*take)(Options& options, const std::string& value);
};

// Numbers between separators: "1920x1080", "90,0,90,40".
std::vector<int> Split(const std::string& text, char separator) {
    std::vector<int> numbers;
    // What is no number becomes -1 and keeps its place, so the count of pieces stays right and the
    // callers' range checks refuse it: "1920xa" gives 1920 and -1.
    for (const std::string& piece : Text::Split(text, separator))
        numbers.push_back(Numbers::ParseInt(piece).value_or(-1));
    return numbers;
}

bool TakeSize(Options& options, const std::string& value) {
    const std::vector<int> size = Split(value, 'x');
    if (size.size() != 2 || size[0] < 1 || size[1] < 1 || size[0] > 16384 || size[1] > 16384) return false;
    options.width = size[0];
    options.height = size[1];
    return true;
}

bool TakeSafeArea(Options& options, const std::string& value) {
    const std::vector<int> away = Split(value, ',');
    if (away.size() != 4) return false;
    for (const int one : away)
        if (one < 0) return false;
    options.safeArea = {static_cast<float>(away[0]), static_cast<float>(away[1]), static_cast<float>(away[2]),
                        static_cast<float>(away[3])};
    return true;
}

bool TakeSeed(Options& options, const std::string& value) {
    options.seed = Numbers::ParseLong(value);
    return options.seed.has_value();
}

// Slots count from 1, as 0 in loadSlot means that none is asked for. Text that is no number also
// becomes 0 and is refused.
bool TakeSlot(Options& options, const std::string& value) {
    options.loadSlot = Numbers::ParseInt(value).value_or(0);
    return options.loadSlot > 0;
}

// Ready stands for every word that is not known here, so it can't be asked for by name: it is what
// holds without the option.
bool TakeDelivery(Options& options, const std::string& value) {
    options.delivery = value == "slow"   ? Options::Delivery::Slow
                       : value == "wifi" ? Options::Delivery::Wifi
                       : value == "fail" ? Options::Delivery::Fail
                                         : Options::Delivery::Ready;
    return options.delivery != Options::Delivery::Ready;
}

bool TakeStore(Options& options, const std::string& value) {
    constexpr std::string_view Answers[] = {"cancel", "decline", "late", "silent", "absent"};
    options.store = value;
    return std::ranges::find(Answers, value) != std::end(Answers);
}

// Adds to the list instead of replacing, so the option may be given several times, and flags of
// the tour and of the command line add up.
bool TakeFlag(Options& options, const std::string& value) {
    return !options.flags.emplace_back(value).empty();
}

// The field is a template argument, so each text option gets a plain function of its own that fits
// Entry::take. An empty value is refused, since an empty field means that nothing was asked for.
template <std::string Options::*Field>
bool TakeText(Options& options, const std::string& value) {
    options.*Field = value;
    return !value.empty();
}

// The value is ignored, and the assignment itself gives the true that reports success. A switch
// can only be turned on, so the command line can't take back one that the tour has set.
template <bool Options::*Field>
bool TakeSwitch(Options& options, const std::string&) {
    return options.*Field = true;
}

// A new option needs only a line here and a field to fill. Help prints the lines in this order.
constexpr Entry Entries[] = {
    {"--edition", "NAME", "the edition to be, such as mobile-android or standalone-win", TakeText<&Options::edition>},
    {"--language", "NAME", "the device's language, such as en, es or ja", TakeText<&Options::language>},
    {"--size", "1920x1080", "the window's size in pixels", TakeSize},
    {"--safe-area", "L,B,R,T", "how many pixels at each edge a notch or round corner covers", TakeSafeArea},
    {"--seed", "N", "makes everything that is left to chance repeatable", TakeSeed},
    {"--saves", "DIR", "the folder for saves and settings", TakeText<&Options::saves>},
    {"--new-game", "", "goes straight into a new game", TakeSwitch<&Options::newGame>},
    {"--load", "SLOT", "goes straight into a saved game", TakeSlot},
    {"--show", "NAME", "shows one template, scene or effect with sample data", TakeText<&Options::show>},
    {"--tour", "FILE", "plays by itself, step by step as the file says", TakeText<&Options::tour>},
    {"--pictures", "DIR", "the folder for a tour's pictures", TakeText<&Options::pictures>},
    {"--sound", "FILE", "records what is heard (wav, flac or ogg)", TakeText<&Options::sound>},
    {"--delivery", "slow|wifi|fail", "how the download of the game's packs goes", TakeDelivery},
    {"--store", "HOW", "cancel, decline, late, silent or absent: how the test store answers", TakeStore},
    {"--service", "ADDRESS", "who answers for accounts, cloud copies and vouchers", TakeText<&Options::service>},
    {"--flag", "NAME", "turns on a developer's switch, such as AUTO_ENABLE_DEBUGGER_ALWAYS", TakeFlag},
    {"--fast", "", "fixed steps of time, one after the other without a pause", TakeSwitch<&Options::fast>},
    {"--no-draw", "", "draws nothing but the pictures that a tour asks for", TakeSwitch<&Options::noDraw>},
    {"--accept-screens", "", "keeps what a tour's screens say now, whatever they said before",
     TakeSwitch<&Options::acceptScreens>},
    {"--verbose", "", "prints the whole log, as a tour does, and not only errors", TakeSwitch<&Options::verbose>},
};

const Entry* Find(std::string_view name) {
    for (const Entry& entry : Entries)
        if (entry.name == name) return &entry;
    return nullptr;
}

// A tour's first line may say how it wants to be played: "# options: --size 1024x768".
std::vector<std::string> WordsOfTour(const std::string& path) {
    constexpr std::string_view Beginning = "# options: ";
    const std::string text = Files::Read(path).value_or("");
    std::vector<std::string> words;
    // The beginning is 11 letters long, so for a line break at 26 the 15 letters between are
    // split. Without a line break, the count is still far beyond the text, and substr stops at its
    // end. A file that can't be read counts as empty and asks for nothing.
    if (text.starts_with(Beginning))
        words = Text::Split(text.substr(Beginning.size(), text.find('\n') - Beginning.size()), ' ');
    // Several blanks in a row leave empty pieces, which ReadWords would take for unknown options.
    std::erase(words, "");
    return words;
}

int Complain(const std::string& what) {
    std::fputs((what + " (--help lists the options)\n").c_str(), stderr);
    return WrongOptions;
}

}  // namespace

// The first word is the program's own name, so `count` must be at least 1.
std::optional<int> Options::Read(int count, char** words) {
    const std::vector<std::string> given(words + 1, words + count);
    const auto tour = std::ranges::find(given, "--tour");
    // Only when a word follows "--tour" is there a file to look into. If it is the last word,
    // ReadWords complains about the missing value.
    if (given.end() - tour > 1)
        if (const auto status = ReadWords(WordsOfTour(tour[1]))) return status;
    return ReadWords(given);
}

std::optional<int> Options::ReadWords(const std::vector<std::string>& words) {
    for (size_t i = 0; i < words.size(); ++i) {
        const std::string& name = words[i];
        // Has no entry in the table, since it takes nothing and ends the program with status 0. It
        // is answered at once, so words behind it are not checked.
        if (name == "--help") {
            std::fputs(Help().c_str(), stdout);
            return 0;
        }
        const Entry* entry = Find(name);
        if (entry == nullptr) return Complain("There is no option " + name);
        std::string value;
        if (!entry->value.empty()) {
            // Steps on to the value, which the loop then passes over. Whatever comes next is taken
            // as the value, even if it looks like an option.
            if (++i == words.size()) return Complain(fmt::format("{} wants {}", name, entry->value));
            value = words[i];
        }
        if (!entry->take(*this, value)) return Complain(fmt::format("{} wants {}, not {}", name, entry->value, value));
    }
    return std::nullopt;
}

std::string Options::Help() {
    std::string help = "Usage: lumoran [option ...]\n\n";
    for (const Entry& entry : Entries)
        help += fmt::format("  {:<28}{}\n", fmt::format("{} {}", entry.name, entry.value), entry.help);
    return help + fmt::format("  {:<28}{}\n", "--help", "this list");
}
