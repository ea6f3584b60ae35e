#include "CapturedUnit.h"

#include "Log.h"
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
    if (SaveData::current == nullptr) return;
    SaveData::current->ReportSeenLumoran(unit_->GetData());
    SaveData::current->ReportCapturedLumoran(unit_->GetData());
}

bool CapturedUnit::Rename(std::string_view text) {
    const std::string_view name = Text::Trim(text);
    if (!unit_->SetNickname(name)) return false;
    SaveData* game = SaveData::current.get();
    if (game && !game->playerName.empty() &&
        Text::Lower(unit_->nickname) == Text::Lower(Text::Trim(game->playerName))) {
        game->achievements.QueueUnlock(NamesakeAchievement, false);
    }
    return true;
}

bool CapturedUnit::HasRoomInParty() {
    return SaveData::current && SaveData::current->party.units.size() < Party::MostUnits;
}

bool CapturedUnit::JoinParty(const UnitPtr& unit) {
    if (!HasRoomInParty()) return false;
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
