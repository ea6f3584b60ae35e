#pragma once

#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Routine.h"

// One line of a tour: its words, where texts in quotation marks count as one.
class TourLine {
  public:
    // Missing words, and words that are no numbers, end the tour with the step's usage.
    size_t Count() const { return words.size(); }
    const std::string& Text(size_t index) const;
    double Number(size_t index) const;
    double Number(size_t index, double otherwise) const { return index < Count() ? Number(index) : otherwise; }
    int32_t Integer(size_t index) const { return static_cast<int32_t>(Number(index)); }
    int32_t Integer(size_t index, int32_t otherwise) const { return index < Count() ? Integer(index) : otherwise; }
    bool IsNumber(size_t index) const;
    // Everything from a word on, as one text.
    std::string Rest(size_t index) const;

    std::string place;  // file and line
    std::string step;
    std::string_view usage;
    struct Word {
        std::string text;
        bool isQuoted = false;
    };
    std::vector<Word> words;  // after the step's name
};

// What a step throws when it can't be done. The message says what was shown instead.
class TourFailure : public std::runtime_error {
  public:
    using std::runtime_error::runtime_error;
};

// Plays the program without a person: a text file of steps, one a line, done in order. It presses buttons, taps, types,
// reads what is shown and takes pictures, all on the roads that a player's devices take. A step that can't be done ends
// the run, and so does any error line in the log that was not allowed.
class Tour {
  public:
    // A step may take many frames. The game adds its own beside the engine's.
    static void AddStep(std::string_view name, std::string_view usage, Routine (*run)(TourLine));
    static void AddStep(std::string_view name, std::string_view usage, void (*run)(const TourLine&));

    // Reads the file and those that it includes. The log is watched from here on.
    static bool Read(const std::string& path);
    // By now all steps must be known: nothing is done when one isn't.
    static void Start();
    static bool HasEnded();
    // Why it failed, with the place in the file; empty while all is well.
    static std::string Failure();
    static void Reset();

    // Error lines that hold this text are expected from here on.
    static void AllowError(std::string text);
};

void RegisterTourSteps();
