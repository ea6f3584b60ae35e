#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <vector>

#include "Battle.h"

// Lets two parties fight each other again and again, both played by the mind of the opponents. They take turns on the
// player's side, which has a little luck of its own.
class Duel {
  public:
    struct SkillRecord {
        int32_t uses = 0;
        int32_t knockouts = 0;
        int64_t damage = 0;
    };
    // Who stops nobody has won. Nobody goes on for so long but those who can't hurt each other.
    static constexpr int32_t MostTurns = 500;

    Duel(std::shared_ptr<Party> first, std::shared_ptr<Party> second);
    void Fight(int32_t times);

    const std::array<int32_t, 2>& GetWins() const { return wins_; }
    int32_t CountDraws() const { return draws_; }
    const std::vector<int32_t>& GetTurns() const { return turns_; }  // of each battle
    // Of both parties, by skill.
    const std::map<const DatabaseSkills::Entry*, SkillRecord>& GetSkills() const { return skills_; }

  private:
    void FightOnce(bool isFirstThePlayer);
    void Record(const BattleEvents& events);

    std::array<std::shared_ptr<Party>, 2> parties_;
    std::array<int32_t, 2> wins_{};
    int32_t draws_ = 0;
    std::vector<int32_t> turns_;
    std::map<const DatabaseSkills::Entry*, SkillRecord> skills_;
};
