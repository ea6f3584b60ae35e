#pragma once

#include <cstdint>
#include <vector>

#include "game/data/DatabaseMonsters.h"

class SaveData;
class Unit;

// The rules of learning a skill again: which ones a creature's tree holds, and what a lesson costs.
class SkillMaster {
  public:
    struct Lesson {
        const DatabaseSkills::Entry* skill = nullptr;
        int32_t level = 0;  // from which on it can be learned
        int32_t price = 0;
    };
    enum class Verdict { Possible, AlreadyKnown, NotTaught, LevelTooLow, TooFewCoins };

    explicit SkillMaster(SaveData& save) : save_(save) {}

    std::vector<Lesson> LessonsFor(const Unit& unit) const;
    int32_t GetPriceForSkill(int32_t level) const;
    // 0 when the tree doesn't hold it.
    static int32_t GetRequiredLevelForSkill(const DatabaseSkills::Entry* skill,
                                            const DatabaseMonsters::Entry::Skilltree& tree);
    Verdict Check(const Unit& unit, const Lesson& lesson) const;
    // Replaces the skill on that card, or adds one when the card is empty. Answers where it stands now; -1, and nothing
    // has changed, when the lesson is not possible.
    int32_t Teach(Unit& unit, const Lesson& lesson, int32_t card);

  private:
    SaveData& save_;
};
