/*
 * Changes the current party on behalf of the menus and keeps the save consistent while doing so.
 * The methods work directly on SaveData::current, which must exist, and check their conditions
 * themselves, so a caller may ask FindObstacleToRelease for the reason first and call Release
 * later.
 */
#include "game/menus/team/PartyCare.h"

#include <algorithm>

#include "engine/core/Text.h"
#include "game/battle/rules/CapturedUnit.h"
#include "game/core/GameStrings.h"
#include "game/foundation/ManagerAchievements.h"
#include "game/save/SaveData.h"

UnitPtr PartyCare::MemberAt(int32_t index) {
    const std::vector<UnitPtr>& units = SaveData::current->party.units;
    return index >= 0 && index < std::ssize(units) ? units[static_cast<size_t>(index)] : nullptr;
}

std::string PartyCare::TextAbout(Unit& unit, std::string_view file, int line) {
    return Text::Replace(GameStrings::Get(file, line), "[nickname]", Text::Upper(unit.GetNickname()));
}

PartyCare::Obstacle PartyCare::FindObstacleToRelease(const UnitPtr& unit) {
    const Party& party = SaveData::current->party;
    // The count is tested first, so a lone creature gets this reason and not the one about
    // survivors.
    if (party.units.size() < 2) return Obstacle::OnlyCompanion;
    if (!party.WillRemovingMemberWillKeepPartyStillWithSomeoneAlive(unit)) return Obstacle::NobodyElseAlive;
    return Obstacle::None;
}

void PartyCare::Release(const UnitPtr& unit) {
    SaveData& save = *SaveData::current;
    const auto place = std::ranges::find(save.party.units, unit);
    if (place == save.party.units.end() || FindObstacleToRelease(unit) != Obstacle::None) return;
    // The cores return to the bag before the creature goes, or they would be lost with it.
    unit->RemoveAllCores(&save.inventory);
    // While it is still there: what counts as owned depends on it.
    save.ReportRelease(unit->GetData(), unit->IsCosmic());
    save.party.units.erase(place);
}

void PartyCare::Rename(Unit& unit, std::string_view name) {
    CapturedUnit::Rename(unit, name, *SaveData::current);
}

bool PartyCare::ReplaceCore(Unit& unit, int32_t slot, const DatabaseItems::Entry* core) {
    if (slot < 0 || slot >= Unit::MostCores) return false;
    Inventory& bag = SaveData::current->inventory;
    const DatabaseItems::Entry* old = unit.GetCore(slot);
    // The old core goes into the bag before the new one is counted. Asking for the same kind with
    // none left in the bag therefore works: the count is 1 again, and it is put back in.
    if (old != nullptr) {
        unit.EquipCore(nullptr, slot);
        bag.AddItem(old, 1);
    }
    // With nothing to put in, the result tells whether at least the old core came out.
    if (bag.GetQuantity(core) < 1) return old != nullptr;
    bag.Consume(core->id, 1);
    unit.EquipCore(core, slot);
    ManagerAchievements::WantToCheckMonsters();
    return true;
}
