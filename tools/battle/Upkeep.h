#pragma once

#include <vector>

#include "game/battle/rules/Battle.h"

// Plays patiently with skills that hurt nobody: renews each of them whenever it has run out, mends in time, and attacks
// in between. Remembers nothing.
class Upkeep {
  public:
    using Skills = std::vector<const DatabaseSkills::Entry*>;
    // What goes before, when there isn't the stamina for both.
    enum class Thrift { AttackFirst, UpkeepFirst };

    Upkeep(Skills skills, Thrift thrift) : skills_(std::move(skills)), thrift_(thrift) {}

    BattleAction Decide(const Battle& battle) const;

  private:
    Skills skills_;
    Thrift thrift_;
};
