#pragma once

#include <cstdint>
#include <vector>

#include "game/save/creature/Unit.h"
#include "game/save/PlayedGame.h"

// A team of creatures: the player's, a tamer's, or a wild one alone. The first one leads.
class Party {
  public:
    static constexpr int32_t MostUnits = 6;  // of the player

    Party() = default;
    // A copy has creatures of its own.
    Party(const Party& other);
    Party& operator=(const Party& other);
    Party(Party&&) = default;
    Party& operator=(Party&&) = default;

    explicit Party(BinaryReader& reader);
    void ToBinary(BinaryWriter& writer) const;
    explicit Party(const Json& array);
    void ToJSON(JsonWriter& json) const;

    std::vector<UnitPtr> units;

    int32_t FirstLivingUnitIndex() const;  // -1: none
    int32_t CountLivingUnits() const;
    // Whether someone could still stand up without this one.
    bool WillRemovingMemberWillKeepPartyStillWithSomeoneAlive(const UnitPtr& unit) const;
    bool WillRemovingMemberWillKeepPartyStillWithSomeoneAlive(int32_t index) const;

    void RestoreAllUnits(bool ignorePermadeath, const SaveData* game = PlayedGame());
    // A fraction of 0 restores fully.
    void PartiallyRestoreAllUnits(float fraction, bool ignorePermadeath, const SaveData* game = PlayedGame());
    void ClearSecondaryAndBackgroundEffectsForAllUnits();
    void ClearBattleStatusForAllUnits();
    void DecreaseEffectDurationsForAllUnits();

    void UpdateHarmoniesAfterBattle(int32_t increaseIfAlive, int32_t decreaseIfFainted);
    // What the healing charms of a game give back.
    void ExecutePostBattleCharms(const SaveData* game = PlayedGame());
    // For the records of the player who beat this party.
    void ReportAsDefeatedByPlayer(SaveData* save) const;
};
