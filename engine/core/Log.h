#pragma once

#include <fmt/format.h>

#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// The program's log: one line an event, from any thread, each beginning with a bracketed tag such as "[SaveData]".
// A text without arguments is written as it stands; with arguments it is a format text.
class Log {
  public:
    enum class Level { Info, Warning, Error };

    static void Info(std::string_view text) { Write(Level::Info, text); }
    static void Warning(std::string_view text) { Write(Level::Warning, text); }
    static void Error(std::string_view text) { Write(Level::Error, text); }

    template <class First, class... Rest>
    static void Info(fmt::format_string<First, Rest...> text, First&& first, Rest&&... rest) {
        Write(Level::Info, fmt::format(text, std::forward<First>(first), std::forward<Rest>(rest)...));
    }
    template <class First, class... Rest>
    static void Warning(fmt::format_string<First, Rest...> text, First&& first, Rest&&... rest) {
        Write(Level::Warning, fmt::format(text, std::forward<First>(first), std::forward<Rest>(rest)...));
    }
    template <class First, class... Rest>
    static void Error(fmt::format_string<First, Rest...> text, First&& first, Rest&&... rest) {
        Write(Level::Error, fmt::format(text, std::forward<First>(first), std::forward<Rest>(rest)...));
    }

    // Line breaks and control characters inside the text are escaped, so that an event stays one line.
    static void Write(Level level, std::string_view text);

    // Every line is also handed to the listener, on the thread that logs. An empty function ends it.
    using Listener = std::function<void(Level, std::string_view)>;
    static void SetListener(Listener listener);

    // Lines below this level are not printed (the listener still gets them).
    static void SetPrintedLevel(Level level);
};

// Collects the log lines of its own lifetime, for tests and checks; nothing is printed meanwhile.
class LogCapture {
  public:
    LogCapture();
    ~LogCapture();
    LogCapture(const LogCapture&) = delete;
    LogCapture& operator=(const LogCapture&) = delete;

    struct Line {
        Log::Level level;
        std::string text;
    };
    std::vector<Line> Lines() const;
    int Count(Log::Level level) const;
    bool Contains(std::string_view part) const;

  private:
    friend class Log;
    std::vector<Line> lines_;
};
