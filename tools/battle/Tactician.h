#pragma once

#include <cstdint>
#include <optional>

#include "game/battle/rules/Battle.h"

// Chooses for the player as a careful one would: the attack that hurts most, medicine in time, and a better partner
// against a bad match. It rolls no dice and remembers nothing, so the same state always gives the same choice.
class Tactician {
  public:
    enum class Aim { Win, Catch, Flee, Lose };
    // A trap is thrown in the place of an action.
    struct Plan {
        BattleAction action;
        const DatabaseItems::Entry* trap = nullptr;
    };

    explicit Tactician(const Battle& battle) : battle_(battle), state_(battle.GetState()) {}

    // For a battle that waits for an action or a replacement.
    Plan Decide(Aim aim) const;
    // The place of the skill that should make room for a new one; none when the new one is the weakest.
    static std::optional<int32_t> ChooseSkillToForget(const Unit& unit, const DatabaseSkills::Entry& learned);

  private:
    struct Attack {
        const DatabaseSkills::Entry* skill = nullptr;
        float damage = 0;
    };
    Unit& Mine() const { return state_.Fielded(BattleSide::Player); }
    Unit& Foe() const { return state_.Fielded(BattleSide::Enemy); }

    Plan Hunt() const;
    BattleAction Fight() const;
    float Matchup(const DatabaseSkills::Entry& skill, const Unit& target) const;
    // The hardest one that it can pay for, of those that do less than `limit`.
    Attack BestAttack(Unit& user, Unit& target, float limit = 1e9f) const;
    float Outlook(Unit& unit, int32_t freeHits) const;
    int32_t BestPartner(int32_t freeHits) const;
    const DatabaseItems::Entry* ChooseMedicine() const;
    const DatabaseItems::Entry* ChooseTrap() const;

    const Battle& battle_;
    const BattleState& state_;
};
