#include "BattleState.h"

#include "SaveData.h"
#include "Vitals.h"

Unit* BattleState::At(BattleSide side, int32_t index) const {
    const std::vector<UnitPtr>& units = Of(side).party->units;
    return index >= 0 && index < static_cast<int32_t>(units.size()) ? units[static_cast<size_t>(index)].get() : nullptr;
}

void BattleState::Enter(BattleSide side, int32_t index) {
    Of(side).current = index;
    if (side == BattleSide::Enemy && SaveData::current) SaveData::current->ReportSeenLumoran(Fielded(side).GetData());
}

bool BattleState::GetsUpAgain(BattleSide side) const {
    return side == BattleSide::Enemy ? infoScene.IsBossUnbeatable() : infoScene.IsHeroUnbeatable(Of(side).current);
}

void BattleState::RefreshBoss() {
    Unit& boss = Fielded(BattleSide::Enemy);
    if (infoScene.IsZurovStory() && boss.GetSTA() <= 49) Vitals::ChangeSTA(boss, 100);
}

std::string_view BattleState::ElementOf(BattleSide side) const {
    if (side == BattleSide::Enemy && Of(side).current == 0) {
        if (infoScene.is_zurov_final_showdown_vezizev && infoScene.zurov_final_showdown_vezizev_element) {
            return infoScene.zurov_final_showdown_vezizev_element->id;
        }
        if (infoScene.is_zurov_airship_regular && infoScene.zurov_airship_regular_element) {
            return infoScene.zurov_airship_regular_element->id;
        }
    }
    const DatabaseMonsters::Entry* species = Fielded(side).GetData();
    return species ? std::string_view(species->element) : std::string_view();
}
