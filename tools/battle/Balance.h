#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "game/data/DatabaseMonsters.h"
#include "game/data/DatabaseSkills.h"
#include "tools/battle/Duel.h"

// Measures, in many duels, whether the tables are fair. Shares go from 0 to 1.
class Balance {
  public:
    explicit Balance(int32_t battlesAPair) : battles_(battlesAPair) {}

    // How often each of the families wins against the others, in the stage that it has at that level.
    std::vector<double> RateFamilies(const DatabaseMonsters::List& firstStages, int32_t level) const;
    // How often common creatures of each element win against any others of the same level.
    std::map<std::string, double> RateElements(int32_t level) const;
    // How often each common family wins against any others of the same level, by its first stage.
    std::vector<std::pair<double, const DatabaseMonsters::Entry*>> RateEveryFamily(int32_t level) const;
    // By how much one's chances change when a battle begins with that skill in place of an attack: for anybody, for
    // those of its element, or against them or ordinary ones, whichever suits it best.
    double RateOpening(const DatabaseSkills::Entry& skill, int32_t level) const;
    // The same for who keeps that skill up all the time, in a long battle against someone with a boss's staying power.
    double RateHabit(const DatabaseSkills::Entry& skill, int32_t level) const;
    // In how many battles between parties of that size someone runs short of stamina.
    double RateBreathlessness(int32_t partySize, int32_t level) const;

  private:
    // By how much a style changes one's chances in such meetings.
    double RateStyle(const PlayStyle& style, const Duel::Setup& meet) const;

    int32_t battles_;
};
