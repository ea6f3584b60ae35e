#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "game/map/script/VerbLine.h"

// Which verbs there are and which fields each of them takes, and the same for the other words about an event. The game
// asks before it runs a line, and the content builder before it packs one.
class VerbGrammar {
  public:
    enum class Kind : uint8_t {
        Verb,
        Property,  // of an event
        Flag,      // of a page
        Step       // of somebody who walks about
    };
    // What is wrong with the line, as the end of a sentence about it; empty when nothing is.
    static std::string Check(const VerbLine& line, Kind kind = Kind::Verb);
    // A few verbs log a message of their own about a bad field and go on in their own way. They get such a line too.
    static bool IsLeftToVerb(const VerbLine& line);
    static std::vector<std::string_view> Verbs(Kind kind = Kind::Verb);
    // The numbers of those whom a line of verbs is about.
    static std::vector<int32_t> EventsIn(const VerbLine& line);
};
