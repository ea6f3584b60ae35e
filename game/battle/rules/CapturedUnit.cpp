#include "CapturedUnit.h"

#include "Log.h"
#include "PostBattle.h"
#include "SaveData.h"
#include "Text.h"

namespace {

constexpr int32_t NamesakeAchievement = 46;

bool Deposit(const UnitPtr& unit) {
    const StorageSystem::BoxPtr box =
        SaveData::current ? SaveData::current->storage.DepositAnywhere(unit, true) : nullptr;
    if (box == nullptr) {
        Log::Error("Could not deposit unit!");
        return false;
    }
    Log::Info("Deposited to box {}", box->GetName());
    return true;
}

}  // namespace

CapturedUnit::CapturedUnit(const Unit& caught) : unit_(Unit::Duplicate(caught, false)) {
    unit_->RemoveAllCores(false);
    unit_->RecalculateInternalStats();
    PostBattle::ReportOwned(*unit_);
}

bool CapturedUnit::Rename(Unit& unit, std::string_view text) {
    const std::string_view name = Text::Trim(text);
    if (!unit.SetNickname(name)) return false;
    SaveData* game = SaveData::current.get();
    if (game && Text::Lower(name) == Text::Lower(Text::Trim(game->playerName))) {
        game->achievements.QueueUnlock(NamesakeAchievement, false);
    }
    return true;
}

bool CapturedUnit::JoinParty(const UnitPtr& unit) {
    if (SaveData::current == nullptr || SaveData::current->party.units.size() >= Party::MostUnits) return false;
    SaveData::current->party.units.push_back(unit);
    return true;
}

bool CapturedUnit::GoToStorage(const UnitPtr& unit) {
    return Deposit(unit);
}

bool CapturedUnit::Replace(const UnitPtr& unit, int32_t index) {
    if (SaveData::current == nullptr) return false;
    std::vector<UnitPtr>& units = SaveData::current->party.units;
    if (index < 0 || index >= static_cast<int32_t>(units.size())) return false;
    UnitPtr& place = units[static_cast<size_t>(index)];
    if (!Deposit(place)) return false;
    place = unit;
    return true;
}
