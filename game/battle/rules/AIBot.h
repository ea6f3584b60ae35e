#pragma once

#include <cstdint>
#include <vector>

#include "game/battle/rules/BattleAction.h"
#include "game/battle/rules/BattleState.h"

// Decides what one side does: the opponent's, and in trials also the player's. It looks at the battle and changes
// nothing in it.
class AIBot {
  public:
    using Skills = std::vector<const DatabaseSkills::Entry*>;
    using Units = std::vector<Unit*>;

    explicit AIBot(const BattleState& battle, BattleSide side = BattleSide::Enemy);

    // A skill, an exchange, or nothing when there is nobody left.
    BattleAction ProcessDecision();
    // Who comes after one has fainted: a place in the party. -1: there is nobody.
    int32_t ChooseLumoranReplacement() const;

    Unit& MyCurrentUnit() const { return battle_.Fielded(side_); }
    Unit& CurrentEnemyUnit() const { return battle_.Fielded(Other(side_)); }

    Units GetLivingUnits(const Unit* excluded) const;
    // The one that is strong against `enemyUnit`, else a normal one, else anyone. The weakest of them first.
    static Unit* GetMostAppropiateSwitch(const Units& units, const Unit& enemyUnit);
    // Those that the table knows. Who knows none can still kick.
    static Skills GetSkills(const Unit& unit);
    static Skills GetAffordableSkills(Unit& unit);
    static Skills FilterDamagingSkills(const Skills& skills);
    // The one that hits hardest. At the end of its strength it may rather heal itself.
    static const DatabaseSkills::Entry* BestSkill(Unit& user, const Unit& target, const Skills& skills);

  private:
    int32_t IndexOf(const Unit* unit) const;
    int32_t SwitchChance() const;
    BattleAction UseSomeSkill();
    const DatabaseSkills::Entry* ChooseSkill();  // none when there isn't even the kick
    const DatabaseSkills::Entry* RollSkill(const Skills& affordable) const;
    const DatabaseSkills::Entry* RollForTheAbyss(const Skills& affordable);

    const BattleState& battle_;
    BattleSide side_;
    bool isWild_;
    int32_t turnsSinceLastSwitch_ = 0;
    std::vector<int32_t> skillHistory_;  // the last three, in the abyss
};
