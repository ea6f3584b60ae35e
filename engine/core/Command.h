#pragma once

#include <string>
#include <vector>

// Another program, run to its end. No shell reads its words, so paths may hold blanks, quotes and whatever else.
namespace Command {

struct Result {
    bool isGood = false;
    // All that it has printed, errors too; the reason when it could not be started.
    std::string output;
};

// `words`: the program's path, then its arguments.
Result Run(const std::vector<std::string>& words);

}  // namespace Command
