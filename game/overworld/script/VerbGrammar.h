#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "VerbLine.h"

// Which verbs there are and which fields each of them takes. The game asks before it runs a line, and the content
// builder before it packs one.
class VerbGrammar {
  public:
    // What is wrong with the line, as the end of a sentence about it; empty when nothing is.
    static std::string Check(const VerbLine& line);
    // A few verbs log a message of their own about a bad field and go on in their own way. They get such a line too.
    static bool IsLeftToVerb(const VerbLine& line);
    static std::vector<std::string_view> Verbs();
};
