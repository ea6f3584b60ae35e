/*
 * Sends each log line to the living captures, or to stderr when there are none, and then to the
 * listener. All of it shares one State behind one mutex, so lines from several threads keep one
 * order everywhere. Control characters are escaped before anything receives the line.
 */
#include "engine/core/Log.h"

#include <algorithm>
#include <cstdio>
#include <memory>
#include <mutex>

namespace {

// Never destroyed: threads may log until the very end.
struct State {
    // Recursive, because the listener runs with the lock held and may log or replace itself on the
    // same thread.
    std::recursive_mutex mutex;
    std::shared_ptr<const Log::Listener> listener;
    std::vector<LogCapture*> captures;
    Log::Level printed = Log::Level::Info;
    bool isHandingOn = false;
};

State& GetState() {
    static State& state = *new State;
    return state;
}

// In UTF-8, U+0080 to U+009F are 0xc2 followed by 0x80 to 0x9f, so the second byte decides.
bool IsControl(std::string_view text, size_t at) {
    const auto byte = static_cast<unsigned char>(text[at]);
    if (byte < 0x20 || byte == 0x7f) return true;
    // U+0080 to U+009F: terminals act on some of them.
    return byte == 0xc2 && at + 1 < text.size() && static_cast<unsigned char>(text[at + 1]) < 0xa0;
}

std::string Escape(std::string_view text) {
    std::string line;
    for (size_t i = 0; i < text.size(); ++i) {
        if (!IsControl(text, i)) {
            line += text[i];
        } else if (text[i] == '\n') {
            line += "\\n";
        } else if (text[i] == '\r') {
            line += "\\r";
        } else if (text[i] == '\t') {
            line += "\\t";
        } else {
            // Skips the lead byte, so that U+0085 (c2 85) is written as \x85. IsControl has made
            // sure that a byte follows.
            if (text[i] == '\xc2') ++i;
            line += fmt::format("\\x{:02x}", static_cast<unsigned char>(text[i]));
        }
    }
    return line;
}

void Print(Log::Level level, std::string_view line) {
    static constexpr std::string_view Marks[] = {"", "warning: ", "error: "};
    std::string whole(Marks[static_cast<int>(level)]);
    whole.append(line).push_back('\n');
    // Mark, text and line break go out in a single call, so that a line is not written in parts.
    std::fwrite(whole.data(), 1, whole.size(), stderr);
}

}  // namespace

void Log::Write(Level level, std::string_view text) {
    std::string escaped;
    for (size_t i = 0; i < text.size(); ++i) {
        if (IsControl(text, i)) {
            // Text without control characters is never copied here; otherwise `escaped` owns the
            // bytes that `text` views from now on.
            text = escaped = Escape(text);
            break;
        }
    }

    State& state = GetState();
    std::lock_guard lock(state.mutex);
    for (LogCapture* capture : state.captures) capture->lines_.push_back({level, std::string(text)});
    if (state.captures.empty() && level >= state.printed) Print(level, text);

    // What a listener logs itself is not handed to it again.
    if (state.listener == nullptr || state.isHandingOn) return;
    // This copy keeps the function alive if the listener calls SetListener while it runs.
    const auto listener = state.listener;
    state.isHandingOn = true;
    (*listener)(level, text);
    state.isHandingOn = false;
}

void Log::SetListener(Listener listener) {
    std::lock_guard lock(GetState().mutex);
    GetState().listener = listener ? std::make_shared<const Listener>(std::move(listener)) : nullptr;
}

void Log::SetPrintedLevel(Level level) {
    std::lock_guard lock(GetState().mutex);
    GetState().printed = level;
}

LogCapture::LogCapture() {
    std::lock_guard lock(GetState().mutex);
    GetState().captures.push_back(this);
}

LogCapture::~LogCapture() {
    // Write fills lines_ under the same lock, so no thread can be adding to this capture once it
    // is taken off the list.
    std::lock_guard lock(GetState().mutex);
    std::erase(GetState().captures, this);
}

std::vector<LogCapture::Line> LogCapture::Lines() const {
    std::lock_guard lock(GetState().mutex);
    return lines_;
}

int LogCapture::Count(Log::Level level) const {
    std::lock_guard lock(GetState().mutex);
    return static_cast<int>(std::ranges::count(lines_, level, &Line::level));
}

bool LogCapture::Contains(std::string_view part) const {
    std::lock_guard lock(GetState().mutex);
    return std::ranges::any_of(lines_, [part](const Line& line) { return line.text.find(part) != std::string::npos; });
}
