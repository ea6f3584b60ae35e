#include "Tour.h"

#include <algorithm>
#include <filesystem>
#include <map>
#include <mutex>

#include "Files.h"
#include "Log.h"
#include "Numbers.h"
#include "Text.h"

namespace {

constexpr int DeepestInclude = 8;

struct Step {
    std::string_view usage;
    Routine (*run)(TourLine) = nullptr;
    void (*runAtOnce)(const TourLine&) = nullptr;
};

struct State {
    std::map<std::string, Step, std::less<>> steps;
    std::vector<TourLine> lines;
    size_t at = 0;
    bool ended = false;

    // The log is written from many threads.
    std::mutex mutex;
    std::string failure;
    std::vector<std::string> allowed;
};

State& Get() {
    static State state;
    return state;
}

// The first failure is the one that counts: others often follow from it.
void Fail(const std::string& message) {
    State& state = Get();
    const std::lock_guard lock(state.mutex);
    if (state.failure.empty()) state.failure = message;
}

void WatchLog(Log::Level level, std::string_view text) {
    if (level != Log::Level::Error) return;
    {
        State& state = Get();
        const std::lock_guard lock(state.mutex);
        const auto holds = [&](const std::string& allowed) { return text.find(allowed) != text.npos; };
        if (std::ranges::any_of(state.allowed, holds)) return;
    }
    Fail(fmt::format("an unexpected error: {}", text));
}

// Words are parted by blanks; a text in quotation marks is one word, and \" inside it a quotation mark.
std::vector<TourLine::Word> SplitWords(std::string_view line) {
    std::vector<TourLine::Word> words;
    size_t at = 0;
    while (true) {
        at = line.find_first_not_of(" \t\r", at);
        if (at == line.npos || line[at] == '#') return words;
        TourLine::Word word;
        word.isQuoted = line[at] == '"';
        if (word.isQuoted) ++at;
        for (; at < line.size(); ++at) {
            const char letter = line[at];
            if (word.isQuoted ? letter == '"' : letter == ' ' || letter == '\t' || letter == '\r') break;
            if (letter == '\\' && at + 1 < line.size() && line[at + 1] == '"') ++at;
            word.text += line[at];
        }
        if (word.isQuoted) ++at;
        words.push_back(std::move(word));
    }
}

bool Complain(const std::string& message) {
    Fail(message);
    return false;
}

bool ReadInto(std::vector<TourLine>& lines, const std::filesystem::path& path, int depth) {
    const auto text = Files::Read(path);
    if (!text) return Complain(fmt::format("{} can't be read", path.string()));
    if (depth > DeepestInclude) return Complain(fmt::format("{} includes itself", path.string()));
    int number = 0;
    for (const std::string& written : Text::Split(*text, '\n')) {
        ++number;
        TourLine line;
        line.words = SplitWords(written);
        if (line.words.empty()) continue;
        line.place = fmt::format("{}:{}", path.string(), number);
        line.step = line.words[0].text;
        line.words.erase(line.words.begin());
        if (line.step == "include" && line.Count() == 1) {
            if (!ReadInto(lines, path.parent_path() / line.words[0].text, depth + 1)) return false;
            continue;
        }
        lines.push_back(std::move(line));
    }
    return true;
}

Routine Play() {
    State& state = Get();
    co_await Frames(2);  // the first scene is there and laid out
    for (state.at = 0; state.at < state.lines.size(); ++state.at) {
        const TourLine& line = state.lines[state.at];
        const Step& step = state.steps.find(line.step)->second;
        try {
            if (step.runAtOnce != nullptr) {
                step.runAtOnce(line);
            } else {
                Routine running = step.run(line);
                co_await running;
            }
        } catch (const TourFailure& failure) {
            Fail(failure.what());
            break;
        }
    }
    state.ended = true;
}

}  // namespace

const std::string& TourLine::Text(size_t index) const {
    if (index >= Count()) throw TourFailure(fmt::format("usage: {}", usage));
    return words[index].text;
}

double TourLine::Number(size_t index) const {
    const auto number = Numbers::ParseDouble(Text(index));
    if (!number) throw TourFailure(fmt::format("{} is no number; usage: {}", Text(index), usage));
    return *number;
}

bool TourLine::IsNumber(size_t index) const {
    return index < Count() && !words[index].isQuoted && Numbers::ParseDouble(words[index].text).has_value();
}

std::string TourLine::Rest(size_t index) const {
    std::string text = Text(index);
    for (size_t i = index + 1; i < Count(); ++i) text += " " + words[i].text;
    return text;
}

void Tour::AddStep(std::string_view name, std::string_view usage, Routine (*run)(TourLine)) {
    Get().steps[std::string(name)] = {usage, run, nullptr};
}

void Tour::AddStep(std::string_view name, std::string_view usage, void (*run)(const TourLine&)) {
    Get().steps[std::string(name)] = {usage, nullptr, run};
}

bool Tour::Read(const std::string& path) {
    State& state = Get();
    Log::SetListener(WatchLog);
    if (!ReadInto(state.lines, path, 0)) return false;
    // What a tour allows before anything else counts for the program's start as well.
    for (const TourLine& line : state.lines) {
        if (line.step != "allow") break;
        AllowError(line.Rest(1));
    }
    return true;
}

void Tour::Start() {
    State& state = Get();
    for (TourLine& line : state.lines) {
        const auto step = state.steps.find(line.step);
        if (step == state.steps.end()) {
            const std::string unknown = fmt::format("{}: there is no step {}", line.place, line.step);
            state.lines.clear();
            return Fail(unknown);
        }
        line.usage = step->second.usage;
    }
    Routines::Start(Play(), "tour");
}

bool Tour::HasEnded() {
    return Get().ended;
}

std::string Tour::Failure() {
    State& state = Get();
    const std::lock_guard lock(state.mutex);
    if (state.failure.empty() || state.at >= state.lines.size()) return state.failure;
    const TourLine& line = state.lines[state.at];
    return fmt::format("{}: {}: {}", line.place, line.step, state.failure);
}

void Tour::Reset() {
    State& state = Get();
    Log::SetListener(nullptr);
    const std::lock_guard lock(state.mutex);
    state.lines.clear();
    state.allowed.clear();
    state.failure.clear();
    state.at = 0;
    state.ended = false;
}

void Tour::AllowError(std::string text) {
    const std::lock_guard lock(Get().mutex);
    Get().allowed.push_back(std::move(text));
}
