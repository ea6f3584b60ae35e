/*
 * Reads a text file of steps into a list of lines and plays them in order, while a second routine
 * keeps looking for unfinished labels. Read() also starts to listen to the log; Start() checks the
 * lines before it plays any; PlayLines() and PlayBlock() call each other to work through nested
 * blocks. Steps fail by throwing TourFailure, log errors come in through WatchLog(), and both end
 * in Fail(), which only records the message: the caller has to ask Failure() as well as
 * HasEnded().
 */
#include "engine/app/Tour.h"

#include <algorithm>
#include <filesystem>
#include <map>
#include <mutex>

#include "engine/app/ScreenReader.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/core/Text.h"

namespace {

// The tour's own file has depth 0, so includes may go eight files deep; a ninth is taken for a
// circle.
constexpr int DeepestInclude = 8;
constexpr int FramesBetweenLooks = 8;

struct Step {
    // A view, not a copy: the text given to AddStep() has to live as long as the step, as a
    // literal does.
    std::string_view usage;
    // AddStep() sets either this or runAtOnce, and PlayLines() tells by that whether to wait for
    // the step.
    Routine (*run)(TourLine) = nullptr;
    void (*runAtOnce)(const TourLine&) = nullptr;
};

struct TourState {
    std::map<std::string, Step, std::less<>> steps;
    std::vector<TourLine> lines;
    // The line being played, or lines.size() after the last. It stays on a line that failed, which
    // gives Failure() the place.
    size_t at = 0;
    bool ended = false;
    RoutineHandle playing, watching;

    // The log is written from many threads.
    std::mutex mutex;
    // The mutex guards this and the allowed texts; the lines and the position are used without it.
    std::string failure;
    std::vector<std::string> allowed;
};

TourState& Current() {
    static TourState state;
    return state;
}

// The first failure is the one that counts: others often follow from it.
void Fail(const std::string& message) {
    TourState& state = Current();
    const std::lock_guard lock(state.mutex);
    if (state.failure.empty()) state.failure = message;
}

void WatchLog(Log::Level level, std::string_view text) {
    if (level != Log::Level::Error) return;
    {
        // The lock ends with this block because Fail() takes the same mutex, which a thread can't
        // lock twice.
        TourState& state = Current();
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
        // The position may lie past the end here, after a quoted text without its closing mark;
        // the search then finds nothing. A # opens a comment only where a word would begin, so a#b
        // stays one word.
        at = line.find_first_not_of(" \t\r", at);
        if (at == line.npos || line[at] == '#') return words;
        TourLine::Word word;
        word.isQuoted = line[at] == '"';
        if (word.isQuoted) ++at;
        for (; at < line.size(); ++at) {
            const char letter = line[at];
            if (word.isQuoted ? letter == '"' : letter == ' ' || letter == '\t' || letter == '\r') break;
            // Adds the mark behind the backslash at once, so it is not taken for the closing one:
            // "say \"hi\"" becomes say "hi".
            if (letter == '\\' && at + 1 < line.size() && line[at + 1] == '"') ++at;
            word.text += line[at];
        }
        if (word.isQuoted) ++at;
        words.push_back(std::move(word));
    }
}

bool FailReading(const std::string& message) {
    Fail(message);
    return false;
}

bool ReadInto(std::vector<TourLine>& lines, const std::filesystem::path& path, int depth) {
    const auto text = Files::Read(path);
    if (!text) return FailReading(fmt::format("{} can't be read", path.string()));
    if (depth > DeepestInclude) return FailReading(fmt::format("{} includes itself", path.string()));
    int number = 0;
    for (const std::string& written : Text::Split(*text, '\n')) {
        ++number;
        TourLine line;
        line.words = SplitWords(written);
        if (line.words.empty()) continue;
        line.place = fmt::format("{}:{}", path.string(), number);
        line.step = line.words[0].text;
        line.words.erase(line.words.begin());
        // The included lines take the place of this one. Their file is looked for beside the file
        // that names it, not in the working folder.
        if (line.step == "include" && line.Count() == 1) {
            if (!ReadInto(lines, path.parent_path() / line.words[0].text, depth + 1)) return false;
            continue;
        }
        lines.push_back(std::move(line));
    }
    return true;
}

bool OpensBlock(const TourLine& line) {
    return line.step == "repeat" || line.step == "retry";
}

// The line that ends the block which opens there; past the last line when there is none.
size_t EndOfBlock(size_t opening) {
    // For the lines repeat, tap, retry, tap, end, end the search from 0 meets retry at 2, jumps
    // over its end at 4 and returns 5.
    const std::vector<TourLine>& lines = Current().lines;
    size_t at = opening + 1;
    while (at < lines.size() && lines[at].step != "end") at = (OpensBlock(lines[at]) ? EndOfBlock(at) : at) + 1;
    return std::min(at, lines.size());
}

Routine PlayLines(size_t from, size_t to);

// "repeat" plays its lines so many times; "retry" at most so many times, until none of them fails.
Routine PlayBlock(size_t opening) {
    const TourLine& line = Current().lines[opening];
    const bool isRetry = line.step == "retry";
    const size_t end = EndOfBlock(opening);
    // With "retry 3" two failures are logged and followed by a new round; the third, at left == 1,
    // is passed on. A count of 0 or less plays nothing.
    for (int left = line.Integer(0); left > 0; --left) {
        try {
            Routine round = PlayLines(opening + 1, end);
            co_await round;
            if (isRetry) break;
        } catch (const TourFailure& failure) {
            if (!isRetry || left == 1) throw;
            Log::Info("[Tour] {}: {}; trying again", Current().lines[Current().at].place, failure.what());
        }
    }
}

Routine PlayLines(size_t from, size_t to) {
    TourState& state = Current();
    for (size_t at = from; at < to; ++at) {
        state.at = at;
        const TourLine& line = state.lines[at];
        // The search for the step below needs no check, as Start() lets no line with an unknown
        // step through.
        if (OpensBlock(line)) {
            Routine block = PlayBlock(at);
            co_await block;
            // The loop then moves past the "end" line, which is therefore never looked up as a
            // step.
            at = EndOfBlock(at);
        } else if (const Step& step = state.steps.find(line.step)->second; step.runAtOnce != nullptr) {
            step.runAtOnce(line);
        } else {
            Routine running = step.run(line);
            co_await running;
        }
    }
}

Routine Play() {
    TourState& state = Current();
    co_await Frames(2);  // the first scene is there and laid out
    try {
        Routine all = PlayLines(0, state.lines.size());
        co_await all;
        state.at = state.lines.size();
    } catch (const TourFailure& failure) {
        Fail(failure.what());
    }
    // A last look, since WatchLabels() looks only every few frames and stops once the tour has
    // ended.
    ScreenReader::ReportUnfinishedTexts();
    state.ended = true;
}

Routine WatchLabels() {
    while (!Current().ended) {
        co_await Frames(FramesBetweenLooks);
        ScreenReader::ReportUnfinishedTexts();
    }
}

// What is wrong with a line before it is played; empty when nothing is.
std::string FaultOf(size_t at, int& depth) {
    TourState& state = Current();
    TourLine& line = state.lines[at];
    // depth counts the open blocks: an "end" without one takes it from 0 to -1.
    if (line.step == "end") return --depth < 0 ? "no block ends here" : "";
    if (OpensBlock(line)) {
        ++depth;
        line.usage = "repeat TIMES | retry TIMES";
        return EndOfBlock(at) == state.lines.size() ? "this block has no end" : "";
    }
    const auto step = state.steps.find(line.step);
    if (step == state.steps.end()) return "there is no step " + line.step;
    // Kept in the line because Text() and Number() quote it when a word is missing or wrong.
    line.usage = step->second.usage;
    return "";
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
    // Quotation marks make digits a text: 5 is a number here, "5" is not.
    return index < Count() && !words[index].isQuoted && Numbers::ParseDouble(words[index].text).has_value();
}

std::string TourLine::Rest(size_t index) const {
    std::string text = Text(index);
    // Words are joined by single blanks, however many stood between them in the file; blanks
    // inside quotation marks stay.
    for (size_t i = index + 1; i < Count(); ++i) text += " " + words[i].text;
    return text;
}

void Tour::AddStep(std::string_view name, std::string_view usage, Routine (*run)(TourLine)) {
    // A name added again replaces the earlier step.
    Current().steps[std::string(name)] = {usage, run, nullptr};
}

void Tour::AddStep(std::string_view name, std::string_view usage, void (*run)(const TourLine&)) {
    Current().steps[std::string(name)] = {usage, nullptr, run};
}

bool Tour::Read(const std::string& path) {
    TourState& state = Current();
    Log::SetListener(WatchLog);
    if (!ReadInto(state.lines, path, 0)) return false;
    // What a tour allows before anything else counts for the program's start as well.
    for (const TourLine& line : state.lines) {
        // These lines are played in their turn too, which adds the same text once more and changes
        // nothing.
        if (line.step != "allow") break;
        AllowError(line.Rest(1));
    }
    return true;
}

void Tour::Start() {
    TourState& state = Current();
    int depth = 0;
    for (size_t at = 0; at < state.lines.size(); ++at) {
        const std::string fault = FaultOf(at, depth);
        if (fault.empty()) continue;
        const std::string message = fmt::format("{}: {}", state.lines[at].place, fault);
        // Without lines Failure() returns the message as it is, with the place that it already
        // holds.
        state.lines.clear();
        return Fail(message);
    }
    state.playing = Routines::Start(Play(), "tour");
    state.watching = Routines::Start(WatchLabels(), "tour's labels");
}

bool Tour::HasEnded() {
    return Current().ended;
}

std::string Tour::Failure() {
    TourState& state = Current();
    const std::lock_guard lock(state.mutex);
    if (state.failure.empty() || state.at >= state.lines.size()) return state.failure;
    const TourLine& line = state.lines[state.at];
    return fmt::format("{}: {}: {}", line.place, line.step, state.failure);
}

void Tour::Reset() {
    TourState& state = Current();
    // Stopped first, since the routines hold references into the lines that are cleared below. The
    // known steps stay for the next tour.
    state.playing.Stop();
    state.watching.Stop();
    Log::SetListener(nullptr);
    const std::lock_guard lock(state.mutex);
    state.lines.clear();
    state.allowed.clear();
    state.failure.clear();
    state.at = 0;
    state.ended = false;
}

void Tour::AllowError(std::string text) {
    const std::lock_guard lock(Current().mutex);
    Current().allowed.push_back(std::move(text));
}
