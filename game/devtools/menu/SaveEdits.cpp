/*
 * Changes a save in memory: its party, storage, items, switches, quests, species and custom mode.
 * Each function works on the save it is given and writes no slot, so keeping the result is up to
 * the caller. Functions that apply to many entries walk the game's databases and pick from them
 * with Matches or IsIn, while new creatures enter through SetParty for the party or Deposit for
 * the storage.
 */
#include "game/devtools/menu/SaveEdits.h"

#include <algorithm>
#include <limits>

#include "engine/core/Log.h"
#include "game/save/tables/DatabaseQuests.h"
#include "game/save/tables/DatabaseRewardsCollection.h"

namespace {

using Species = DatabaseMonsters::Entry;

constexpr int32_t GiftLevel = 50, EvolvingLevel = 95, DyingLevel = 5;
// Species up to 381 count as Base, those from 382 on as Abyssal.
constexpr int32_t LastBaseSpecies = 381;

void SetParty(SaveData& save, const SaveEdits::Names& species, int32_t level) {
    save.party.units.clear();
    for (const std::string_view name : species) save.party.units.push_back(Unit::Create(name, level, false));
}

bool Matches(const SaveEdits::ItemRule& rule, std::string_view id) {
    // An empty prefix or part is found in every id and so sets no condition. An empty exclusion
    // would be found too and reject everything, hence its own test.
    return id.starts_with(rule.prefix) && id.find(rule.part) != id.npos &&
           (rule.without.empty() || id.find(rule.without) == id.npos);
}

bool IsIn(SaveEdits::Origin origin, const Species& species) {
    // The two comparisons must agree: species 400 is not Base, so it matches when Abyssal is asked
    // for and fails when Base is.
    return origin == SaveEdits::Origin::All ||
           (origin == SaveEdits::Origin::Base) == (species.uniqueID <= LastBaseSpecies);
}

void Deposit(SaveData& save, const UnitPtr& unit) {
    save.storage.DepositAnywhere(unit, true);
    // Reported as captured too, since the deposit is made here without a capture in play.
    save.ReportCapturedLumoran(unit->GetData());
}

}  // namespace

// --- The party

void SaveEdits::SetStrongParty(SaveData& save, int32_t level) {
    SetParty(save, {"nibblux", "munchop", "glimmerai", "wolvarn", "dynamole", "stripane"}, level);
}

void SaveEdits::SetEvolvingParty(SaveData& save) {
    SetParty(save, {"dunavel", "veilcat", "claymund", "silvanel", "vanitor", "tidalune"}, EvolvingLevel);
    // Must follow SetParty, for it sets the experience of whoever is in the party at that moment.
    AlmostLevelUp(save);
}

void SaveEdits::SetDyingSingleParty(SaveData& save) {
    SetParty(save, {"pippo"}, DyingLevel);
    SetPartyHP(save, 1);
}

void SaveEdits::SetFirstUnit(SaveData& save, std::string_view species) {
    // The level is read before the first place is overwritten, so the creature about to be
    // replaced still counts.
    const UnitPtr unit = Unit::Create(species, save.GetHighestLevelInParty(), false);
    // An empty party gets one place, because front() on an empty vector is undefined.
    if (save.party.units.empty()) save.party.units.emplace_back();
    save.party.units.front() = unit;
}

void SaveEdits::AlmostLevelUp(SaveData& save) {
    // One point short of the next level: with nextEXP at 100, exp becomes 99.
    for (const UnitPtr& unit : save.party.units) unit->exp = unit->nextEXP - 1;
}

void SaveEdits::SetPartyLevel(SaveData& save, int32_t level) {
    for (const UnitPtr& unit : save.party.units) unit->ChangeLevel(level, &save, false, false);
}

void SaveEdits::SetPartyHP(SaveData& save, int32_t hp) {
    // Stored as given, without comparing it to the unit's maximum; the callers use 0 and 1.
    for (const UnitPtr& unit : save.party.units) unit->hp = hp;
}

void SaveEdits::RestoreParty(SaveData& save, Permadeath permadeath) {
    for (const UnitPtr& unit : save.party.units) unit->Restore(permadeath == Permadeath::Ignored);
}

void SaveEdits::ClearParty(SaveData& save) {
    save.party.units.clear();
}

void SaveEdits::ClearStorage(SaveData& save) {
    // Empties the places but keeps the boxes and their sizes.
    for (const auto& box : save.storage.boxes) std::ranges::fill(box->units, nullptr);
}

// --- Money and items

void SaveEdits::SpendAllCoins(SaveData& save) {
    save.wallet.SpendCoins(save.wallet.GetCoins());
}

void SaveEdits::GiveCoins(SaveData& save, int32_t amount) {
    save.wallet.ReceiveCoins(amount, true);
}

void SaveEdits::GiveItem(SaveData& save, std::string_view item, int32_t amount) {
    save.inventory.AddItem(item, amount);
}

void SaveEdits::GiveItems(SaveData& save, ItemRule rule, int32_t amount) {
    for (const auto& [id, item] : DatabaseItems::data) {
        if (Matches(rule, id)) save.inventory.AddItem(id, amount);
    }
}

void SaveEdits::DropItems(SaveData& save, ItemRule rule) {
    for (const auto& [id, item] : DatabaseItems::data) {
        // Asks for the largest amount there is instead of looking up how many are held.
        if (Matches(rule, id)) save.inventory.Consume(id, std::numeric_limits<int32_t>::max());
    }
}

void SaveEdits::GiveAllItems(SaveData& save, Specials specials, int32_t amount) {
    constexpr std::string_view NoItems[] = {"coins", "diamonds", "lumobox-silver", "lumobox-golden"};
    for (const auto& [id, item] : DatabaseItems::data) {
        // Money and boxes are in the database as items but are not handed out here, nor is an id
        // with "-boss-" in it, even when specials are included.
        if (std::ranges::count(NoItems, id) > 0 || id.find("-boss-") != id.npos) continue;
        if (specials == Specials::With || !id.starts_with("special-")) save.inventory.AddItem(id, amount);
    }
}

// --- The story

void SaveEdits::SetSwitches(SaveData& save, bool value, const Ids& ids) {
    save.SetSwitches(value, ids);
}

void SaveEdits::SetSwitchRange(SaveData& save, bool value, int32_t first, int32_t last) {
    save.SetSwitches(value, first, last);
}

// What a later objective says wins.
void SaveEdits::ChangeQuest(SaveData& save, QuestChange change, int32_t id) {
    const DatabaseQuests::Entry* quest = DatabaseQuests::GetEntry(id);
    if (quest == nullptr) return Log::Warning("[Debugger] There is no quest {}: nothing was changed.", id);
    for (const auto& objective : quest->objectives) {
        // Complete turns the off-switches off and the on-switches on; Clear turns both off;
        // Uncomplete touches only the on-switches. As the off-switches go first, a switch in both
        // lists of an objective ends up on after Complete.
        if (change != QuestChange::Uncomplete) save.SetSwitches(false, objective.offSwitches);
        save.SetSwitches(change == QuestChange::Complete, objective.onSwitches);
    }
}

void SaveEdits::ChangeAllQuests(SaveData& save, QuestChange change) {
    for (const auto& [id, quest] : DatabaseQuests::data) ChangeQuest(save, change, id);
}

void SaveEdits::ForgetClaimedRewards(SaveData& save) {
    for (const auto& reward : DatabaseRewardsCollection::rewards) save.SetSwitch(reward.switchID, false);
}

void SaveEdits::RestoreEntities(SaveData& save) {
    save.permanentlyKilledEntities.RestoreAllKilledEntities();
}

// --- Species

void SaveEdits::GiveSpecies(SaveData& save, const Names& names) {
    for (const std::string_view name : names) Deposit(save, Unit::Create(name, GiftLevel, false));
}

void SaveEdits::GiveEvery(SaveData& save, Origin origin, Variant variant) {
    for (const Species* species : DatabaseMonsters::data) {
        if (IsIn(origin, *species)) Deposit(save, Unit::Create(species->name, GiftLevel, variant == Variant::Cosmic));
    }
}

void SaveEdits::GiveEveryAtLevel(SaveData& save, int32_t level) {
    // Unlike GiveEvery, it takes all origins and a level of the caller's choice.
    for (const Species* species : DatabaseMonsters::data) Deposit(save, Unit::Create(species->name, level, false));
}

void SaveEdits::SetSeen(SaveData& save, Origin origin, bool isSeen) {
    for (const Species* species : DatabaseMonsters::data) {
        if (IsIn(origin, *species)) isSeen ? save.ReportSeenLumoran(species) : save.ForgetSeenLumoran(species);
    }
}

void SaveEdits::ClearLures(SaveData& save) {
    save.luring.ClearAllLures();
}

// --- The custom mode

void SaveEdits::SetCustomMode(SaveData& save, bool isActive) {
    save.custom.SetActive(isActive);
}

void SaveEdits::SetCustomLock(SaveData& save, bool isLocked) {
    // Unlocked means that the entry is absent, not that it is stored as false.
    save.custom.toggles.erase(Custom::SETTING_ID::locked);
    if (isLocked) save.custom.toggles[Custom::SETTING_ID::locked] = true;
}
