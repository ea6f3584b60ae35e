/*
 * Heals, lends and swaps the party in the current save, and sets achievements. A story battle
 * begins with ReplaceParty, which builds new units and lends them to the save; GiveBack ends the
 * loan and heals the party that returns. ReceiveDurez works on the present party instead and puts
 * one creature in front. Parties() binds these to their verbs.
 */
#include <algorithm>

#include "game/core/GameStrings.h"
#include "game/core/Switches.h"
#include "game/overworld/ManagerMap.h"
#include "game/overworld/verbs/EventVerbs.h"
#include "game/save/Lodging.h"

// The hero's companions: healed, exchanged for a battle of the story, and given back.

namespace {

using Call = VerbTable::Call;

constexpr int32_t HighestEndgameLevel = 89;

struct Fighter {
    const char* species;
    std::vector<int32_t> skills;
};

void ReplaceParty(const std::vector<Fighter>& fighters) {
    SaveData& save = *SaveData::current;
    // Read before the loan, while the present party still counts. The lower of cap and highest
    // level is taken, but at least 1: cap 40 and highest 55 give 40.
    const int32_t level = std::max(std::min(save.GetLevelCap(), save.GetHighestLevelInParty()), 1);
    Party party;
    for (const Fighter& fighter : fighters) {
        const UnitPtr unit = Unit::Create(fighter.species, level, false);
        unit->skills = fighter.skills;
        save.ReportSeenLumoran(unit->GetData());
        party.units.push_back(unit);
    }
    save.LendParty(std::move(party));
}

void ReplaceForDurez(const Call&) {
    ReplaceParty({{"durez", {3, 153, 164, 128}}});
    SaveData::current->ReportCapturedLumoran(DatabaseMonsters::GetEntry("durez"));
}

void ReplaceForVezizev(const Call&) {
    // The nickname below goes to the unit in front, so vezizev must stay first in this list.
    ReplaceParty({{"vezizev", {3, 153, 164, 128}},
                  {"frosmere", {58, 37, 38, 117}},
                  {"bouldorn", {19, 98, 91, 93}},
                  {"cinderhorn", {1, 49, 24, 25}},
                  {"zephral", {36, 134, 59, 6}},
                  {"quarrim", {41, 21, 94, 53}}});
    // It fights against its other half.
    SaveData::current->party.units.front()->SetNickname(GameStrings::Get("revision-b/169-inside-final-battle", 1));
}

void GiveBack(const Call&) {
    // Heals only when GiveOwnPartyBack reports true; otherwise the present party stays as it is.
    if (SaveData::current->GiveOwnPartyBack()) SaveData::current->party.RestoreAllUnits(false);
}

// A full party's first creature makes room. The script says so: to its player it is the best friend of all.
void ReceiveDurez(const Call&) {
    SaveData& save = *SaveData::current;
    // The average still includes the creature that may leave below. An average of 95 gives 89.
    const int32_t level = std::clamp(save.GetAverageLevelInParty(), 1, HighestEndgameLevel);
    auto& units = save.party.units;
    const bool isFull = std::ssize(units) >= Party::MostUnits;
    if (isFull) {
        // The first unit must be stored and remembered before erase, which drops it from the list
        // and moves the others up.
        save.storage.DepositAnywhere(units.front(), true);
        Lodging::Remember(save, *units.front());
        units.erase(units.begin());
    }
    // Written in both cases, so that true from earlier does not linger when there was room.
    save.SetSwitch(Switches::CheckHolds, isFull);
    units.insert(units.begin(), Unit::Create("durez", level, false));
}

void HealPart(const Call& call) {
    const int32_t percent = call.line.Int(1).value_or(0);
    if (percent < 1 || percent > 100) return;
    // The float divisor matters: 25 gives 0.25, whole numbers would give 0. A missing number has
    // read as 0 and ended above.
    for (const UnitPtr& unit : SaveData::current->party.units) unit->PartiallyHeal(percent / 100.0f, false);
}

void Restore(const Call&) {
    SaveData::current->party.RestoreAllUnits(false);
}

template <auto Change>
void Achieve(const Call& call) {
    if (const int32_t id = call.line.Int(1).value_or(0); id > 0) Change(SaveData::current->achievements, id);
}

}  // namespace

EventVerbs::List EventVerbs::Parties() {
    using T = VerbTable;
    // Captures nothing and is constexpr, so it can be the template argument of Achieve.
    constexpr auto Unlock = [](Achievements& achievements, int32_t id) {
        achievements.ExecuteAchievementUnlock(id, true);
    };
    constexpr auto Lock = [](Achievements& achievements, int32_t id) { achievements.ExecuteAchievementLock(id); };
    return {{"restore_party", T::Simply<Restore>},
            {"restoreparty", T::Simply<Restore>},
            {"restore_party_by_percentage", T::Simply<HealPart>},
            {"replace_party_for_durez", T::Simply<ReplaceForDurez>},
            {"replace_party_for_vezizev", T::Simply<ReplaceForVezizev>},
            {"restore_party_from_durez", T::Simply<GiveBack>},
            {"receive_durez_endgame", T::Simply<ReceiveDurez>},
            {"unlock_achievement", T::Simply<Achieve<Unlock>>},
            {"lock_achievement", T::Simply<Achieve<Lock>>}};
}
