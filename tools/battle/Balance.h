#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "game/data/DatabaseMonsters.h"

// Measures, in many duels, whether the tables are fair. Shares go from 0 to 1.
class Balance {
  public:
    explicit Balance(int32_t battlesAPair) : battles_(battlesAPair) {}

    // How often each of the families wins against the others, in the stage that it has at that level.
    std::vector<double> RateFamilies(const DatabaseMonsters::List& firstStages, int32_t level) const;
    // How often common creatures of each element win against any others of the same level.
    std::map<std::string, double> RateElements(int32_t level) const;
    // In how many battles between parties of that size someone runs short of stamina.
    double RateBreathlessness(int32_t partySize, int32_t level) const;

  private:
    int32_t battles_;
};
