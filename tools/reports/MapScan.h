#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Json.h"

// Walks the event scripts of the main story's maps, for the reports that look into them.
class MapScan {
  public:
    static constexpr int32_t LastMap = 470;

    struct Event {
        int32_t mapID = 0;
        int32_t id = 0;
        Json json;
    };
    using EventVisitor = std::function<void(const Event& event)>;
    // Maps that don't exist are passed over with one line in the log. A damaged script throws a ReportFailure.
    static void ForEachEvent(const EventVisitor& visit, int32_t lastMap = LastMap);

    // What a script shows: a message with its speaker, or an answer to a question.
    struct Words {
        std::string reference;  // "ui/generic>3", or ">3+4" for a male and a female hero
        std::string speaker;
        bool isAnswer = false;
    };
    using WordsVisitor = std::function<void(const Event& event, const Words& words)>;
    static void ForEachWords(const WordsVisitor& visit, int32_t lastMap = LastMap);

    struct Lines {
        bool isReference = false;
        std::string file;
        std::vector<int32_t> numbers;
    };
    // Line numbers that can't be read are logged and left out.
    static Lines ReadReference(const Event& event, std::string_view reference);

  private:
    static bool CheckMap(int32_t mapID, const EventVisitor& visit);
    static void Walk(const Event& event, const Json& commands, const WordsVisitor& visit);
};
