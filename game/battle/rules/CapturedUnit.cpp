/*
 * Makes a separate creature out of the one that was caught and finds a place for it in the party
 * or in a box. The constructor copies and registers it; after that the player's choices go through
 * the static methods, which also work for any other creature.
 */
#include "game/battle/rules/CapturedUnit.h"

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "game/save/FirstFriends.h"
#include "game/save/SaveData.h"

namespace {

constexpr int32_t NamesakeAchievement = 46;

}  // namespace

// unit_ is declared before game_, so `game` is still filled when the copy is made. In the body it
// has been moved away, hence game_.
CapturedUnit::CapturedUnit(const Unit& caught, std::shared_ptr<SaveData> game)
    : unit_(Unit::Duplicate(caught, false, game.get())), game_(std::move(game)) {
    unit_->RemoveAllCores(nullptr);
    // Follows the removal of the cores, so that the stats are worked out without them.
    unit_->RecalculateInternalStats();
    game_->ReportCapturedLumoran(unit_->GetData());
    if (const auto* species = unit_->GetData()) FirstFriends::Remember(*game_, FirstFriends::Guest, *species);
}

bool CapturedUnit::Rename(Unit& unit, std::string_view text, SaveData& game) {
    const std::string_view name = Text::Trim(text);
    if (!unit.SetNickname(name)) return false;
    // Spaces at the ends and capitals don't matter here: " Mia" matches a hero called "mia". A
    // refused name has already returned and unlocks nothing.
    if (Text::Lower(name) == Text::Lower(Text::Trim(game.playerName))) {
        game.achievements.QueueUnlock(NamesakeAchievement, false);
    }
    return true;
}

bool CapturedUnit::JoinParty(const UnitPtr& unit, SaveData& game) {
    if (game.party.units.size() >= Party::MostUnits) return false;
    game.party.units.push_back(unit);
    return true;
}

bool CapturedUnit::GoToStorage(const UnitPtr& unit, SaveData& game) {
    const StorageSystem::BoxPtr box = game.storage.DepositAnywhere(unit, true);
    if (box == nullptr) {
        Log::Error("Could not deposit unit!");
        return false;
    }
    Log::Info("Deposited to box {}", box->GetName());
    return true;
}

bool CapturedUnit::Replace(const UnitPtr& unit, int32_t index, SaveData& game) {
    std::vector<UnitPtr>& units = game.party.units;
    if (index < 0 || index >= static_cast<int32_t>(units.size())) return false;
    UnitPtr& place = units[static_cast<size_t>(index)];
    // The old member is deposited before its place is overwritten; if no box takes it, it stays in
    // the party.
    if (!GoToStorage(place, game)) return false;
    place = unit;
    return true;
}
