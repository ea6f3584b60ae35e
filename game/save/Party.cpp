/*
 * Holds a team as a list of shared units, saves and loads it, and applies changes to all its
 * members, such as restoring or the effects after a battle. A unit counts as living when it exists
 * and has HP above 0; the searches, charms and harmony changes all rest on that one test. Copies
 * get units of their own, while moves hand over the existing ones.
 */
#include "game/save/Party.h"

#include <algorithm>

#include "engine/core/Json.h"
#include "engine/core/Numbers.h"
#include "game/core/BinaryReader.h"
#include "game/core/BinaryWriter.h"
#include "game/save/creature/ItemKinds.h"
#include "game/save/SaveData.h"

namespace {

bool IsAlive(const UnitPtr& unit) {
    return unit != nullptr && unit->GetHP() > 0;
}

bool IsAnyoneAlive(const std::vector<UnitPtr>& units) {
    return std::ranges::any_of(units, IsAlive);
}

// How many percent a charm gives back; each copy in the bag counts. 0 while it isn't worn.
int32_t StrengthOfCharm(std::string_view id, const SaveData* game) {
    const DatabaseItems::Entry* charm = DatabaseItems::GetEntry(id);
    if (charm == nullptr || game == nullptr || !game->equipment.IsItemEquipped(charm, game)) return 0;
    // Two copies with an effect of 5 give 10 percent. The product is formed as a double so that it
    // can't overflow an integer, and a negative one counts as 0.
    return std::max(0,
                    Numbers::Truncate(double(game->inventory.GetQuantity(charm)) * ItemKinds::EffectValue(*charm, 0)));
}

int32_t Healed(int32_t value, int32_t most, int32_t percent) {
    // The heal is rounded down and cut at what is lacking: 10 percent of 45 is 4, so 20 becomes
    // 24, while 43 only rises to 45. The result is at least 1, even from 0.
    const int32_t heal = Numbers::Truncate(static_cast<float>(percent) / 100.0f * static_cast<float>(most));
    return std::max(value + std::min(heal, most - value), 1);
}

}  // namespace

Party::Party(const Party& other) {
    units.reserve(other.units.size());
    // Unit::Duplicate would cut their levels at the cap of a game that may not be theirs.
    for (const UnitPtr& unit : other.units) {
        // Empty slots stay empty, so the positions in the copy match those in the original.
        units.push_back(unit ? std::make_shared<Unit>(*unit) : nullptr);
        if (unit) units.back()->ClearBattleStatus();
    }
}

Party& Party::operator=(const Party& other) {
    // The full copy is made before the old units are let go, so assigning a party to itself works.
    // The temporary picks the move assignment; a plain assignment from other would call this
    // operator again.
    return *this = Party(other);
}

Party::Party(BinaryReader& reader) {
    const int32_t count = reader.Int();
    // A count below 0 isn't checked and gives an empty party.
    if (count > 0) reader.Checked(count);
    for (int32_t i = 0; i < count; ++i) units.push_back(std::make_shared<Unit>(reader));
}

void Party::ToBinary(BinaryWriter& writer) const {
    writer.Count(units.size());
    for (const UnitPtr& unit : units) unit->ToBinary(writer);
}

Party::Party(const Json& array) {
    // The first slot that isn't an object with at least two members ends the party. With slots 0,
    // 1 and 3 filled, only two units are read.
    for (int32_t i = 0; i < MostUnits && array[i].IsObject() && array[i].Size() > 1; ++i) {
        units.push_back(std::make_shared<Unit>(array[i]));
    }
}

void Party::ToJSON(JsonWriter& json) const {
    json.BeginArray();
    for (const UnitPtr& unit : units) unit->ToJSON(json);
    json.EndArray();
}

int32_t Party::FirstLivingUnitIndex() const {
    const auto first = std::ranges::find_if(units, IsAlive);
    return first == units.end() ? -1 : static_cast<int32_t>(first - units.begin());
}

int32_t Party::CountLivingUnits() const {
    return static_cast<int32_t>(std::ranges::count_if(units, IsAlive));
}

bool Party::WillRemovingMemberWillKeepPartyStillWithSomeoneAlive(const UnitPtr& unit) const {
    // Compares pointers, not contents. For a unit that isn't in the party the index equals the
    // size, which the other overload takes as nobody leaving.
    return WillRemovingMemberWillKeepPartyStillWithSomeoneAlive(
        static_cast<int32_t>(std::ranges::find(units, unit) - units.begin()));
}

bool Party::WillRemovingMemberWillKeepPartyStillWithSomeoneAlive(int32_t index) const {
    // Only the list of pointers is copied, so the party itself doesn't change. With an index out
    // of range the answer is whether anyone is alive now.
    std::vector<UnitPtr> others = units;
    if (index >= 0 && index < static_cast<int32_t>(others.size())) others.erase(others.begin() + index);
    return IsAnyoneAlive(others);
}

void Party::RestoreAllUnits(bool ignorePermadeath, const SaveData* game) {
    for (const UnitPtr& unit : units) unit->Restore(ignorePermadeath, game);
}

void Party::PartiallyRestoreAllUnits(float fraction, bool ignorePermadeath, const SaveData* game) {
    for (const UnitPtr& unit : units) unit->PartiallyRestore(fraction, ignorePermadeath, game);
}

void Party::ClearSecondaryAndBackgroundEffectsForAllUnits() {
    for (const UnitPtr& unit : units) {
        unit->battleStatus.RemoveSecondaryEffects();
        unit->battleStatus.RemoveBackgroundEffects();
    }
}

void Party::ClearBattleStatusForAllUnits() {
    for (const UnitPtr& unit : units) unit->ClearBattleStatus();
}

void Party::DecreaseEffectDurationsForAllUnits() {
    for (const UnitPtr& unit : units) unit->battleStatus.DecreaseEffectDurations();
}

void Party::UpdateHarmoniesAfterBattle(int32_t increaseIfAlive, int32_t decreaseIfFainted) {
    for (const UnitPtr& unit : units) {
        if (unit == nullptr) continue;
        // The signs are enforced: a survivor never loses harmony and a fainted unit never gains
        // any. With 3 and -2 they get +3 and -2; a positive second value leaves the fainted ones
        // alone.
        const int32_t change = IsAlive(unit) ? std::max(increaseIfAlive, 0) : std::min(decreaseIfFainted, 0);
        if (change != 0) unit->SetHarmony(unit->GetHarmony() + change);
    }
}

void Party::ExecutePostBattleCharms(const SaveData* game) {
    const int32_t health = StrengthOfCharm("special-charm-health", game);
    const int32_t energy = StrengthOfCharm("special-charm-energy", game);
    for (const UnitPtr& unit : units) {
        // Fainted units must be skipped, because Healed returns at least 1 and would bring them
        // back.
        if (!IsAlive(unit)) continue;
        if (health != 0) unit->hp = Healed(unit->GetHP(), unit->GetMaxHP(), health);
        if (energy != 0) unit->sta = Healed(unit->GetSTA(), unit->GetMaxSTA(), energy);
    }
}

void Party::ReportAsDefeatedByPlayer(SaveData* save) const {
    if (save == nullptr) return;
    for (const UnitPtr& unit : units) {
        // Empty slots are passed over. A species that occurs twice in the party is reported twice.
        if (unit) save->beatenMonsters.ReportDefeat(unit->GetData());
    }
}
