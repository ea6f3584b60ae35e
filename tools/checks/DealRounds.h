#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <utility>
#include <vector>

// Something that a player can do again and again as long as he has what it takes: buy, sell, swap or craft.
struct Deal {
    std::string name;                       // "food-cheese from wickmoor"
    std::map<std::string, int32_t> change;  // {"coins": -30, "food-cheese": 1}
    std::map<int32_t, bool> switches;       // which story switches have to be on or off
};

// Looks for rounds of deals that end with more than they began with.
class DealRounds {
  public:
    struct Round {
        std::vector<std::pair<const Deal*, int64_t>> deals;  // and how often
        std::map<std::string, int64_t> gain;
    };
    // None when nobody gets rich. The deals of a round can all be made at one time of the story.
    static std::optional<Round> Find(const std::vector<Deal>& deals);
};
