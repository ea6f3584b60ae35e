/*
 * Answers questions about the two sides and keeps what depends on who is fielded in step. Enter is
 * the one place here that changes the fielded creature, and it renews species, last skill and the
 * namesake mark along with it. Tell and TellWithBox read these to start an event, and Box adds the
 * current element and a count of the party.
 */
#include "game/battle/rules/BattleState.h"

#include "engine/core/Text.h"
#include "game/battle/rules/Vitals.h"
#include "game/save/SaveData.h"

namespace {

// Capitals are as long as their small letters.
bool AreAlike(const std::string& one, const std::string& other) {
    return one.size() == other.size() && Text::Upper(one) == Text::Upper(other);
}

}  // namespace

// The index is tested while it is still signed; -1 would turn into a huge place once cast.
Unit* BattleState::At(BattleSide side, int32_t index) const {
    const std::vector<UnitPtr>& units = Of(side).party->units;
    return index >= 0 && index < static_cast<int32_t>(units.size()) ? units[static_cast<size_t>(index)].get() : nullptr;
}

void BattleState::Enter(BattleSide side, int32_t index) {
    // Has to be set first, because Fielded looks it up in the next line. Fielded doesn't check the
    // place as At does, so the index must exist in the party.
    Of(side).current = index;
    Of(side).species = Fielded(side).GetData();
    Of(side).lastSkill = 0;
    // The other side goes through At, so an empty party there gives null and no namesakes.
    Unit* other = At(Other(side), Of(Other(side)).current);
    areNamesakes_ = other && AreAlike(Fielded(side).GetPlainNickname(), other->GetPlainNickname());
    if (side == BattleSide::Enemy) game->ReportSeenLumoran(Of(side).species);
}

bool BattleState::GetsUpAgain(BattleSide side) const {
    return side == BattleSide::Enemy ? infoScene.IsBossUnbeatable() : infoScene.IsHeroUnbeatable(Of(side).current);
}

void BattleState::RefreshBoss() {
    Unit& boss = Fielded(BattleSide::Enemy);
    // The limit is exact: at 49 STA the boss gets the change of 100, at 50 nothing happens.
    if (infoScene.IsZurovStory() && boss.GetSTA() <= 49) Vitals::ChangeSTA(boss, 100);
}

BattleEvent& BattleState::Tell(BattleEvents& events, BattleEvent::Kind kind, BattleSide side) const {
    BattleEvent& event = events.emplace_back();
    event.kind = kind;
    event.side = side;
    event.name = Fielded(side).GetPlainNickname();
    event.areNamesakes = areNamesakes_;
    return event;
}

BattleEvent& BattleState::TellWithBox(BattleEvents& events, BattleEvent::Kind kind, BattleSide side) const {
    BattleEvent& event = Tell(events, kind, side);
    event.boxes[static_cast<size_t>(side)] = Box(side);
    return event;
}

UnitSnapshot BattleState::Box(BattleSide side) const {
    UnitSnapshot box(Fielded(side), Of(side).species);
    box.element = ElementOf(side);
    // A party with 12, 0 and 5 HP adds 3 to partySize and 2 to livingInParty.
    for (const UnitPtr& unit : Of(side).party->units) {
        ++box.partySize;
        box.livingInParty += unit->hp > 0;
    }
    return box;
}

std::string_view BattleState::ElementOf(BattleSide side) const {
    // The scene's element goes to the enemy's first place alone; whoever stands in another place
    // has that of its species. The view returned is no copy, and it is empty when the species is
    // unknown.
    if (side == BattleSide::Enemy && Of(side).current == 0) {
        if (infoScene.is_zurov_final_showdown_vezizev && infoScene.zurov_final_showdown_vezizev_element) {
            return infoScene.zurov_final_showdown_vezizev_element->id;
        }
        if (infoScene.is_zurov_airship_regular && infoScene.zurov_airship_regular_element) {
            return infoScene.zurov_airship_regular_element->id;
        }
    }
    const DatabaseMonsters::Entry* species = Of(side).species;
    return species ? std::string_view(species->element) : std::string_view();
}
