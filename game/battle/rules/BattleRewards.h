#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <utility>
#include <vector>

#include "game/save/Party.h"
#include "game/save/tables/DatabaseTamers.h"

// The ledger of one battle: who of the player's party has met whom, and what that is worth. It is paid out after a
// victory, once; after any other end nobody asks for it.
class BattleRewards {
  public:
    BattleRewards() = default;
    BattleRewards(std::shared_ptr<SaveData> game, std::shared_ptr<Party> party)
        : game(std::move(game)), party(std::move(party)) {}

    std::shared_ptr<SaveData> game;  // whose bag and wallet it is about
    std::shared_ptr<Party> party;
    int32_t coins = 0;
    std::array<int32_t, Party::MostUnits> experience{};  // by place in the party
    // Who was met, in that order, with the places that were on the field against them.
    std::vector<std::pair<UnitPtr, std::vector<int32_t>>> encounters;
    bool AppliedExperience = false;
    bool AppliedCoins = false;
    bool appliedSynergyCores = false;
    std::array<Unit::ExperienceApplicationResult, Party::MostUnits> experienceApplicationResults;

    // Records a meeting and counts everything anew: who has fainted by now leaves its share to the others.
    void ConsiderEncounter(int32_t slot, const UnitPtr& enemy, const DatabaseTamers::Entry* tamer);
    void ApplyExperience();
    void ApplyCoins();

  private:
    void Record(int32_t slot, const UnitPtr& enemy);
    void ApplySynergyCores();
    int32_t SlotCount() const;
};
