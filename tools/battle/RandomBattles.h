#pragma once

#include <cstdint>
#include <set>
#include <string>

#include "game/battle/rules/Battle.h"

// Fights battles that nobody would: anyone against anyone, in every scene, with every skill, item and effect, and a
// player who does whatever comes to mind. Whatever they bring, each of them has to end, and nothing may leave its
// range.
class RandomBattles {
  public:
    static constexpr int32_t MostTurns = 5000;

    // True when all went well; `GetProblem` says what didn't, with the seed that shows it again.
    bool Fight(int32_t count, uint64_t firstSeed);
    const std::string& GetProblem() const { return problem_; }

    int64_t CountTurns() const { return turns_; }
    // What has occurred in them.
    const std::set<int32_t>& GetSkills() const { return skills_; }
    const std::set<std::string>& GetEffects() const { return effects_; }
    const std::set<std::string>& GetItems() const { return items_; }
    const std::set<BattleEnd::Kind>& GetEnds() const { return ends_; }
    const std::set<BattleEvent::Kind>& GetEvents() const { return events_; }

  private:
    void FightOnce(uint64_t seed);
    void Record(const BattleEvents& events);
    void Check(const BattleState& battle);
    void Check(Unit& unit);
    void Expect(bool isRight, std::string_view what);

    std::string problem_;
    int64_t turns_ = 0;
    std::set<int32_t> skills_;
    std::set<std::string> effects_;
    std::set<std::string> items_;
    std::set<BattleEnd::Kind> ends_;
    std::set<BattleEvent::Kind> events_;
};
