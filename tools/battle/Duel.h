#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <map>
#include <vector>

#include "game/battle/rules/Battle.h"
#include "tools/battle/PlayStyle.h"

// Lets two sides fight each other again and again. Every battle gets new
// parties, so that no lucky draw of skills or levels decides them all.
class Duel {
  public:
    struct SkillRecord {
        int32_t uses = 0;
        int32_t knockouts = 0;
        int64_t damage = 0;
    };
    // Who stops nobody has won. Nobody goes on for so long but those who can't hurt each other.
    static constexpr int32_t MostTurns = 500;

    // Makes the next battle, with the first side as the player's.
    using Setup = std::function<InitializationProfile()>;
    // The player's side has a little luck of its own, so a fair comparison gives it to both in turn, and plays both
    // with the mind of the opponents.
    explicit Duel(Setup setup) : setup_(std::move(setup)) {}
    // Or the first side keeps it, and plays in a style of its own.
    Duel(Setup setup, const PlayStyle& style) : setup_(std::move(setup)), style_(&style) {}
    void Fight(int32_t times);

    const std::array<int32_t, 2>& GetWins() const { return wins_; }
    double FirstSidesShare() const { return static_cast<double>(wins_[0]) / static_cast<double>(turns_.size()); }
    int32_t CountDraws() const { return draws_; }
    // Battles in which someone on the field could no longer pay for its dearest attack.
    int32_t CountBreathless() const { return breathless_; }
    const std::vector<int32_t>& GetTurns() const { return turns_; }  // of each battle
    int32_t GetUsualTurns() const;                                   // as many as the battle in the middle took
    // Of both parties, by skill.
    const std::map<const DatabaseSkills::Entry*, SkillRecord>& GetSkills() const { return skills_; }

  private:
    void FightOnce(size_t player);
    void Record(const BattleEvents& events);

    Setup setup_;
    const PlayStyle* style_ = nullptr;
    std::array<int32_t, 2> wins_{};
    int32_t draws_ = 0;
    int32_t breathless_ = 0;
    std::vector<int32_t> turns_;
    std::map<const DatabaseSkills::Entry*, SkillRecord> skills_;
};
