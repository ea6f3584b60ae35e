/*
 * Sets up a new game and holds the plain reads and writes of its state: lent parties, story
 * switches and variables, species seen and owned, and marks left on maps. It also registers a
 * function that describes the player from whichever game is current when it is called. Lookups of
 * something that was never set answer false, 0 or an empty list and add no entry.
 */
#include "game/save/SaveData.h"

#include <algorithm>

#include "engine/core/Text.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/core/Markup.h"
#include "game/core/Player.h"
#include "game/save/AchievementChecks.h"
#include "game/save/PlayedGame.h"

namespace {

constexpr int32_t FirstCoins = 500;

// Texts, pictures and sounds ask for the player without knowing saved games.
std::optional<Player> DescribePlayer() {
    const SaveData* save = SaveData::current.get();
    if (save == nullptr) return std::nullopt;
    return Player{.name = save->playerName,
                  .isMale = save->IsPlayerMale(),
                  .volumeBGM = save->volumeBGM,
                  .volumeSFX = save->volumeSFX,
                  .isVezizevShownAsDurez = save->ShouldForcePlayerVezizevToLookLikeDurez()};
}
// The comma expression makes the call to Fill part of initialising this constant, so the
// registration needs no call from elsewhere.
[[maybe_unused]] const bool IsPlayerKnown = (Player::game.Fill({.describePlayer = DescribePlayer}), true);

// Both ends belong to the range: 179 to 196 are 18 maps, and 333 makes 19.
std::vector<int32_t> CadiumMapsWithMiasma() {
    constexpr int32_t First = 179;
    constexpr int32_t Last = 196;
    std::vector<int32_t> maps;
    for (int32_t map = First; map <= Last; ++map) maps.push_back(map);
    maps.push_back(333);
    return maps;
}

}  // namespace

std::shared_ptr<SaveData> SaveData::current;

SaveData* PlayedGame() {
    return SaveData::current.get();
}

const std::vector<int32_t> SaveData::cadiumMapsWithMiasmordMiasma = CadiumMapsWithMiasma();

SaveData::SaveData(int32_t slotNumber) : slotNumber(slotNumber) {
    // Done before anything is handed out, so the wallet already belongs to this game when the
    // first coins arrive.
    for (PartOfGame* part : std::initializer_list<PartOfGame*>{&wallet, &beatenTamers, &mining, &rematcher,
                                                               &achievements, &custom, &storage})
        part->BelongTo(*this);
    if (const GameStrings::Language* language = GameStrings::GuessSystemLanguage()) languageID = language->id;
    storage.boxes.push_back(std::make_shared<StorageSystem::Box>(Configuration::STORAGE_BOX_CAPACITY,
                                                                 StorageSystem::NamesOfBoxes().front()));
    wallet.ReceiveCoins(FirstCoins, false);
    inventory.AddItem("potion", 5);
    inventory.AddItem("ether", 3);
    inventory.AddItem("revive", 1);
}

std::string SaveData::GetPlayerName() const {
    return Markup::Escape(playerName);
}

void SaveData::LendParty(Party lent) {
    // Only the first loan sets the own party aside. After lending A and then B, A is dropped, B is
    // in play and the own party is still the stored one.
    if (!storedParty) storedParty = std::move(party);
    party = std::move(lent);
}

bool SaveData::GiveOwnPartyBack() {
    if (!storedParty) return false;
    // The exchange empties storedParty in the same step, so a second call returns false and
    // OwnParty answers with `party` again.
    party = *std::exchange(storedParty, std::nullopt);
    return true;
}

bool SaveData::GetSwitch(int32_t id) const {
    const auto found = switches.find(id);
    return found != switches.end() && found->second;
}

void SaveData::SetSwitch(int32_t id, bool value) {
    switches[id] = value;
    // Asked after the write, and also when the value stays the same. SetSwitches comes through
    // here for each ID, so a range of 20 switches asks 20 times.
    AchievementChecks::link->wantToCheckSwitches();
}

void SaveData::SetSwitches(bool value, std::span<const int32_t> ids) {
    for (const int32_t id : ids) SetSwitch(id, value);
}

void SaveData::SetSwitches(bool value, int32_t first, int32_t last) {
    for (int32_t id = first; id <= last; ++id) SetSwitch(id, value);
}

void SaveData::ClearGlobalSwitchesRelatedToAbyssalExpansion1000to1900() {
    // From the first ID not below 1000 up to the first one above 1900, so both 1000 and 1900 are
    // cleared. Erased switches read as false and no longer count in CountSwitches.
    switches.erase(switches.lower_bound(1000), switches.upper_bound(1900));
}

void SaveData::ClearGlobalSwitchesRelatedToAbyssalStoryExpansion1003to1900() {
    // Switches 1000 to 1002 survive here, unlike in the wider clearing above.
    switches.erase(switches.lower_bound(1003), switches.upper_bound(1900));
}

int32_t SaveData::GetVariable(std::string_view key) const {
    const auto found = variables.find(key);
    return found == variables.end() ? 0 : found->second;
}

void SaveData::SetVariable(std::string_view key, int32_t value) {
    variables[std::string(key)] = value;
}

bool SaveData::ReportSeenLumoran(const Species* species) {
    return species != nullptr && seenMonsters.insert(species).second;
}

// A captured species also becomes a seen one. The answer speaks of ownership alone: a species seen
// before but not yet owned still gives true.
bool SaveData::ReportCapturedLumoran(const Species* species) {
    ReportSeenLumoran(species);
    return species != nullptr && ownedMonsters.insert(species).second;
}

bool SaveData::ForgetSeenLumoran(const Species* species) {
    return species != nullptr && seenMonsters.erase(species) > 0;
}

bool SaveData::HasSeenLumoran(const Species* species) const {
    return species != nullptr && seenMonsters.contains(species);
}

bool SaveData::HasEverOwnedLumoran(const Species* species) const {
    return species != nullptr && ownedMonsters.contains(species);
}

const std::vector<std::string>& SaveData::GetPermanentlyKilledFlags(int32_t map) const {
    // Static because the method returns a reference, which has to outlive the call.
    static const std::vector<std::string> none;
    const auto found = permanentlyKilledFlags.find(map);
    return found == permanentlyKilledFlags.end() ? none : found->second;
}

void SaveData::AddPermanentlyKilledFlag(int32_t map, std::string_view flag) {
    permanentlyKilledFlags[map].push_back(Text::Lower(flag));
}

void SaveData::RemovePermanentlyKilledFlag(int32_t map, std::string_view flag) {
    const auto found = permanentlyKilledFlags.find(map);
    if (found == permanentlyKilledFlags.end()) return;
    const auto first = std::ranges::find(found->second, flag);
    if (first != found->second.end()) found->second.erase(first);
}

// The visitor gets the creatures themselves and may change them, although this method is const. It
// must not add or remove units or boxes, since that could invalidate the loops. While a party is
// lent, the lent one is visited.
void SaveData::ForEachUnit(const std::function<void(Unit&)>& visit) const {
    for (const UnitPtr& unit : party.units) {
        if (unit) visit(*unit);
    }
    for (const StorageSystem::BoxPtr& box : storage.boxes) {
        for (const UnitPtr& unit : box->units) {
            if (unit) visit(*unit);
        }
    }
}

void SaveData::ClearPermanentlyKilledFlagsFromMap(int32_t map) {
    permanentlyKilledFlags.erase(map);
}
