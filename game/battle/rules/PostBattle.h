#pragma once

#include <deque>
#include <optional>
#include <vector>

#include "game/battle/rules/BattleRewards.h"

// What follows a victory: the ledger is paid out, and what the party has learnt from it is told in a row of prompts.
// Then some may evolve.
class PostBattle {
  public:
    using Result = Unit::ExperienceApplicationResult;
    struct Prompt {
        enum class Kind { LevelUp, LearnSkill, ReplaceSkill };
        Kind kind;
        UnitPtr unit;
        const Result* progress = nullptr;              // of a level up
        const DatabaseSkills::Entry* skill = nullptr;  // of the others
    };

    // Pays it out.
    explicit PostBattle(BattleRewards& rewards);

    // The next one, as it is shown; none when all is told. A skill for which there is room is learnt with its prompt.
    std::optional<Prompt> Next();
    // The answer to a replacement. Without one the new skill is given up.
    static void Replace(const Prompt& prompt, int32_t slot);

    // In the order of the party, once the prompts are through.
    const std::vector<UnitPtr>& GetEvolving() const { return evolving_; }
    // False when it doesn't evolve after all; it stays as it is then.
    // Both its shapes count as seen and owned.
    static bool Evolve(Unit& unit, SaveData& game);

  private:
    void Queue(const UnitPtr& unit, const Result& result);

    std::shared_ptr<SaveData> game_;
    std::deque<Prompt> QUEUE;
    std::vector<UnitPtr> evolving_;
};
