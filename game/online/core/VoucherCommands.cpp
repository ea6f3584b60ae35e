/*
 * Turns one voucher line, already split into fields, into a change of the save or of what the
 * device keeps. Run finds the row in Commands by the first field, checks the number of fields and
 * calls the row's function, which can then index its required fields freely. The function parses
 * them, answers with the result that fits the first bad one, and adds a text to the presents for
 * what it gave. The commands that add creatures fill a Litter and share GiveLitter. Those that
 * take no fields and bring no presents are plain functions wrapped by OnSave or OnDevice.
 */
#include "game/online/core/VoucherCommands.h"

#include <fmt/format.h>

#include <algorithm>
#include <optional>

#include "engine/core/Numbers.h"
#include "engine/core/Settings.h"
#include "engine/core/Text.h"
#include "game/core/AssetDepot.h"
#include "game/core/GameStrings.h"
#include "game/core/SwitchNumbers.h"
#include "game/data/DatabaseItems.h"
#include "game/data/VoucherForms.h"
#include "game/online/core/GuestWords.h"
#include "game/online/core/MobileAccounts.h"
#include "game/online/core/PremiumCatalogue.h"
#include "game/online/core/PurchaseLog.h"
#include "game/online/core/RunningGame.h"
#include "game/save/FreeBoxSeeds.h"
#include "game/save/UnitGift.h"

namespace {

using Result = VoucherRedemption::ResultType;
using enum VoucherRedemption::ResultType;
using Words = const VoucherCommands::Fields&;
using Presents = VoucherRedemption::Presents;
using Numbers::ParseInt;

constexpr int32_t HighestLevel = 999;
constexpr int32_t MostProducts = 100;
constexpr int PartyHasRested = 18;  // in "ui-patch-113/vouchers"

// Has three answers: true for the first word, false for the second and nothing for any other text.
// With "cosmic" and "regular", "regular" gives an optional that holds false, while "gold" gives an
// empty one. Callers must therefore test the optional before its value; "!value" means an unknown
// word, not "no".
std::optional<bool> ParseChoice(std::string_view text, std::string_view yes, std::string_view no) {
    return text == yes || text == no ? std::optional(text == yes) : std::nullopt;
}

std::optional<bool> ParseCosmic(std::string_view text) {
    return ParseChoice(text, "cosmic", "regular");
}

std::optional<bool> ParseSwitchValue(std::string_view text) {
    return ParseChoice(text, "true", "false");
}

// --- Creatures

struct Litter {
    int32_t level = 0;
    bool isCosmic = false;
    // May hold null where the database gave no entry; GiveLitter refuses that.
    std::vector<const DatabaseMonsters::Entry*> species;
};

bool IsLevel(int32_t level) {
    return level >= 1 && level <= HighestLevel;
}

// Works in two passes, so that nobody is handed over unless every unit could be made. The callers
// pass their own results for a missing entry and a failed unit, because each command reports these
// under its own name. A species that is listed twice gives two units.
Result GiveLitter(SaveData* save, const Litter& litter, Presents& presents, Result noEntry, Result noUnit) {
    // Comes before the first pass, since making a unit already needs the save.
    if (save == nullptr) return NoActiveSaveData;
    std::vector<UnitPtr> units;
    for (const auto* species : litter.species) {
        if (species == nullptr) return noEntry;
        units.push_back(Unit::Create(species->name, litter.level, litter.isCosmic, save));
        if (units.back() == nullptr) return noUnit;
        save->ReportCapturedLumoran(species);
    }
    for (const UnitPtr& unit : units) {
        // Asked for each unit, as some of a litter may join the party while others go elsewhere.
        const bool joinsParty = UnitGift::Give(*save, unit) == UnitGift::Home::Party;
        presents.push_back(GuestWords::Introduce(unit->GetNickname(), joinsParty));
    }
    return Success;
}

// The level and the variant with which ranges and batches begin.
Result ReadLitter(Words words, Litter& litter) {
    const auto level = ParseInt(words[1]);
    if (!level) return AddPartyInvalidLevel;
    // A number outside 1 to 999 has its own result, apart from text that isn't a number.
    if (!IsLevel(*level)) return AddPartyLevelBeyondBounds;
    const auto isCosmic = ParseCosmic(words[2]);
    if (!isCosmic) return AddPartyBatchUnknownThirdArgument;
    // Replaces the whole litter, species included, so callers add their species only after this.
    litter = {*level, *isCosmic};
    return Success;
}

// For one creature the name comes before the level, unlike in ranges and batches:
// "add_party,pippo,5,cosmic".
Result AddParty(SaveData* save, Words words, Presents& presents) {
    if (!VoucherRedemption::IsLumoranNameValid(words[1])) return AddPartyInvalidLumoranName;
    const auto level = ParseInt(words[2]);
    if (!level) return AddPartyInvalidLevel;
    // The fourth field may be left out and then means regular. Both branches become an optional,
    // so the plain false turns into one that holds false, and the next line refuses only an
    // unknown word.
    const auto isCosmic = words.size() > 3 ? ParseCosmic(words[3]) : false;
    if (!isCosmic) return AddPartyUnknownFourthArgument;
    if (!IsLevel(*level)) return AddPartyLevelBeyondBounds;
    return GiveLitter(save, {*level, *isCosmic, {DatabaseMonsters::GetEntry(words[1])}}, presents,
                      AddPartyNullLumoranEntry, AddPartyNullUnit);
}

// Takes both ends of the range: "add_party_range,5,regular,3,6" asks for the IDs 3, 4, 5 and 6,
// all regular and at level 5.
Result AddPartyRange(SaveData* save, Words words, Presents& presents) {
    Litter litter;
    if (const Result result = ReadLitter(words, litter); result != Success) return result;
    const auto first = ParseInt(words[3]), last = ParseInt(words[4]);
    if (!first || !last) return AddPartyRangeInvalidID;
    if (*first < 1 && *last < *first) return AddPartyBadIDRange;
    for (int32_t id = *first; id <= *last; ++id) {
        // One unknown ID within the range refuses all of it, before any unit is made.
        if (!VoucherRedemption::IsLumoranIDValid(id)) return AddPartyRangeUnknownLumoranID;
        litter.species.push_back(DatabaseMonsters::GetEntry(id));
    }
    return GiveLitter(save, litter, presents, AddPartyRangeNullLumoranEntry, AddPartyRangeNullUnit);
}

Result AddPartyBatch(SaveData* save, Words words, Presents& presents) {
    Litter litter;
    if (const Result result = ReadLitter(words, litter); result != Success) return result;
    // The names start at the fourth field. There is at least one, because the command's row
    // demands four fields.
    for (const std::string& name : std::span(words).subspan(3)) {
        if (!VoucherRedemption::IsLumoranNameValid(name)) return AddPartyInvalidLumoranName;
        litter.species.push_back(DatabaseMonsters::GetEntry(name));
    }
    return GiveLitter(save, litter, presents, AddPartyBatchNullLumoranEntry, AddPartyBatchNullUnit);
}

// --- Goods

Result ReceiveItem(SaveData* save, Words words, Presents& presents) {
    if (!VoucherRedemption::IsItemNameValid(words[1])) return ReceiveItemInvalidItemName;
    // Text that isn't a number becomes 0 and is refused together with a real 0.
    const int32_t amount = ParseInt(words[2]).value_or(0);
    if (amount == 0) return ReceiveItemInvalidAmount;
    if (save == nullptr) return NoActiveSaveData;
    // The present is told only if the inventory took the item. The command succeeds either way, so
    // the lines after it still run.
    if (save->inventory.AddItem(words[1], amount))
        presents.push_back(DatabaseItems::GetEntry(words[1])->GetLocalizedReceive(amount));
    return Success;
}

// Needs no save, because the product goes into the purchase log and not into the story.
Result ReceivePremiumProduct(SaveData*, Words words, Presents& presents) {
    if (!VoucherRedemption::DoesPremiumProductIDExist(words[1])) return ReceivePremiumProductUnknownID;
    const int32_t amount = ParseInt(words[2]).value_or(0);
    if (amount < 1 || amount > MostProducts) return ReceivePremiumProductInvalidAmount;
    // The log comes first, so the player is told of a product only once it is registered.
    if (!PurchaseLog::RegisterProductPurchase(nullptr, words[1], amount)) return FailedToRegisterPremiumProductToLog;
    // The check at the top found this same ID in the catalogue, so the result is used without
    // another test for null.
    const std::string title = PremiumCatalogue::FindPremiumProductDefintionWithID(words[1])->LocalizedTitle();
    // One product shows its bare title, three show "x3" before it.
    presents.push_back(amount == 1 ? title : fmt::format("x{} {}", amount, title));
    return Success;
}

// The amount is the third field. The second must not be empty, but its content isn't used:
// "add_coins,x,50" brings 50.
Result AddCoins(SaveData* save, Words words, Presents& presents) {
    const int32_t amount = ParseInt(words[2]).value_or(0);
    if (words[1].empty() || amount < 1) return AddCoinsInvalidAmount;
    if (save == nullptr) return NoActiveSaveData;
    save->wallet.ReceiveCoins(amount, true);
    presents.push_back(DatabaseItems::GetEntry("coins")->GetLocalizedReceive(amount));
    return Success;
}

// Isn't wrapped by OnSave, because it has a present to tell.
Result RestoreParty(SaveData* save, Words, Presents& presents) {
    if (save == nullptr) return NoActiveSaveData;
    save->party.RestoreAllUnits(false, save);
    presents.push_back(GameStrings::Get("ui-patch-113/vouchers", PartyHasRested));
    return Success;
}

// --- The story

// Null for a map that isn't there.
Json MetaOfMap(int32_t mapID) {
    TextAsset meta = ServiceResources::LoadAsset<TextAsset>(fmt::format("migrated/maps/{}/meta", mapID));
    if (!meta) {
        // The map's own bundle is tried only when the resources don't have the file.
        const auto bundle = AssetDepot::RetrieveBundle("maps", fmt::format("{}/data", mapID), false, false, true);
        if (bundle) meta = bundle->Load<TextAsset>("meta");
    }
    return meta ? Json::Parse(meta.bytes, meta.name) : Json();
}

// A place that doesn't exist would make the slot unplayable.
Result Teleport(SaveData* save, Words words, Presents&) {
    const auto map = ParseInt(words[1]), x = ParseInt(words[2]), y = ParseInt(words[3]);
    if (!map) return TeleportInvalidMapID;
    if (!x) return TeleportInvalidCoordX;
    if (!y) return TeleportInvalidCoordY;
    // Numbers below 1 can't be maps here and are refused without a search for files.
    const Json meta = *map < 1 ? Json() : MetaOfMap(*map);
    if (!meta) return TeleportUnknownMapID;
    // Places count from 0, so a map with a WIDTH of 20 takes x from 0 to 19. The map has to be
    // known first, which is why its own check stands above.
    if (*x < 0 || *x >= meta["WIDTH"].Int()) return TeleportInvalidCoordX;
    if (*y < 0 || *y >= meta["HEIGHT"].Int()) return TeleportInvalidCoordY;
    if (save == nullptr) return NoActiveSaveData;
    // The three are written together after the last check, so a refused line never leaves the
    // player on a new map at old coordinates.
    save->mapID = *map;
    save->playerX = *x;
    save->playerY = *y;
    return Success;
}

// Both ends belong to the range.
bool IsSwitch(int32_t id) {
    return id >= 1 && id <= SwitchNumbers::Last;
}

Result Switch(SaveData* save, Words words, Presents&) {
    const auto id = ParseInt(words[1]);
    if (!id) return SwitchInvalidID;
    const auto value = ParseSwitchValue(words[2]);
    if (!value) return SwitchInvalidValue;
    if (!IsSwitch(*id)) return SwitchUnknownID;
    if (save == nullptr) return NoActiveSaveData;
    save->SetSwitch(*id, *value);
    return Success;
}

Result Switches(SaveData* save, Words words, Presents&) {
    const auto value = ParseSwitchValue(words[1]);
    if (!value) return SwitchInvalidValue;
    // The IDs are gathered first and set in one go, so a bad one at the end of the line leaves all
    // switches as they were. "switches,true,4,9" turns on 4 and 9.
    std::vector<int32_t> ids;
    for (const std::string& word : std::span(words).subspan(2)) {
        const auto id = ParseInt(word);
        if (!id) return SwitchInvalidID;
        if (!IsSwitch(*id)) return SwitchUnknownID;
        ids.push_back(*id);
    }
    if (save == nullptr) return NoActiveSaveData;
    save->SetSwitches(*value, ids);
    return Success;
}

Result SwitchesRange(SaveData* save, Words words, Presents&) {
    const auto first = ParseInt(words[1]), last = ParseInt(words[2]);
    if (!first || !last) return SwitchInvalidID;
    const auto value = ParseSwitchValue(words[3]);
    if (!value) return SwitchInvalidValue;
    // An end below 1 counts as an unknown switch; ends in the wrong order or beyond the last
    // switch count as a bad range. So 0 to 4 gives SwitchUnknownID, and 9 to 4 gives
    // SwitchesBadRange. Equal ends pass.
    if (*first < 1 || *last < 1) return SwitchUnknownID;
    if (*first > *last || *last > SwitchNumbers::Last) return SwitchesBadRange;
    if (save == nullptr) return NoActiveSaveData;
    save->SetSwitches(*value, *first, *last);
    return Success;
}

Result Variable(SaveData* save, Words words, Presents&) {
    if (words[1].empty()) return VariableIDInvalid;
    // 0 is a proper value here, so the optional itself is tested instead of falling back to 0 as
    // the amounts do.
    const auto value = ParseInt(words[2]);
    if (!value) return VariableValueNotNumeric;
    if (save == nullptr) return NoActiveSaveData;
    save->SetVariable(words[1], *value);
    return Success;
}

// --- Commands without fields

template <void (*Change)(SaveData&)>
Result OnSave(SaveData* save, Words, Presents&) {
    // Checked here once, so that the wrapped functions can take a reference and needn't ask again.
    if (save == nullptr) return NoActiveSaveData;
    Change(*save);
    return Success;
}

// Wraps an action that works without a save. As the action is a template argument, each use is a
// function of its own with the signature that the table stores.
template <void (*Change)()>
Result OnDevice(SaveData*, Words, Presents&) {
    Change();
    return Success;
}

void ClearParty(SaveData& save) {
    save.party.units.clear();
}

void ClearStorage(SaveData& save) {
    // Empties the places but keeps the boxes and their sizes.
    for (const auto& box : save.storage.boxes) std::ranges::fill(box->units, nullptr);
}

void ClearKilledEvents(SaveData& save) {
    save.permanentlyKilledEntities.RestoreAllKilledEntities();
}

void ClearNonces(SaveData& save) {
    save.ClearFreeLumoBoxNonces();
}

// The link goes too: the account's copy must not be replaced by what comes after.
void ClearAllSaveSlots() {
    // Slots count from 0, and the highest one is deleted too.
    for (int32_t slot = 0; slot <= SaveData::HighestSlot; ++slot) SaveData::DeleteSaveData(slot);
    SaveData::current = nullptr;
    MobileAccounts::ClearLinkedMobileAccount();
}

// Only leaves a wish for whoever called Execute. Execute clears it at the start of each payload,
// and a later bad line doesn't take it back.
void ReloadSaveFile() {
    VoucherRedemption::ShouldImmediatelyReloadActiveSaveFile = true;
}

// Both debugger commands end here, after changing the setting. RunningGame::link must be set by
// then, as it is used without a check.
void ApplyDebugger() {
    Settings::Save();
    RunningGame::link->followDebuggerSetting();
}

void SetDebugger() {
    Settings::SetBool("debugger", true);
    ApplyDebugger();
}

void RemoveDebugger() {
    // Takes the key out instead of storing false, so the setting is as if it had never been made.
    Settings::Remove("debugger");
    ApplyDebugger();
}

// One row of the table: the name in lower case, the function, and what to answer when the line is
// too short.
struct Command {
    std::string_view name;
    Result (*run)(SaveData* save, Words words, Presents& presents);
    // Counts the name as well: add_party has 3, so "add_party,pippo" is too short. With the
    // default of 1 a line can't be too short, since Run has refused empty ones. Surplus fields
    // aren't counted against a line.
    size_t leastFields = 1;
    Result tooFew = LineHasNoParts;
};
constexpr Command Commands[] = {
    {"add_party", AddParty, 3, AddPartyInsufficientArguments},
    {"add_party_range", AddPartyRange, 5, AddPartyInsufficientArguments},
    {"add_party_batch", AddPartyBatch, 4, AddPartyInsufficientArguments},
    {"receive_item", ReceiveItem, 3, ReceiveItemInsufficientArguments},
    {"teleport", Teleport, 4, TeleportInsufficientArguments},
    {"switch", Switch, 3, SwitchInsufficientArguments},
    {"switches", Switches, 4, SwitchInsufficientArguments},
    {"switches_range", SwitchesRange, 4, SwitchInsufficientArguments},
    {"receive_premium_product", ReceivePremiumProduct, 3, ReceivePremiumProductInsufficientArguments},
    {"variable", Variable, 3, VariableInsufficientArguments},
    {"add_coins", AddCoins, 3, AddCoinsInsufficientArguments},
    {"clear_party", OnSave<ClearParty>},
    {"clear_storage", OnSave<ClearStorage>},
    {"restore_party", RestoreParty},
    {"clear_all_permanently_killed_events", OnSave<ClearKilledEvents>},
    {"clear_free_lumobox_nonces", OnSave<ClearNonces>},
    {"clear_free_lumobox_seeds", OnDevice<FreeBoxSeeds::ClearFreeLumoBoxRNGSeeds>},
    {"clear_premium_products", OnDevice<PurchaseLog::ClearPremiumPurchasesLog>},
    {"clear_purchase_log", OnDevice<PurchaseLog::ClearPremiumPurchasesLog>},
    {"unlink_account", OnDevice<MobileAccounts::ClearLinkedMobileAccount>},
    {"clear_all_save_slots", OnDevice<ClearAllSaveSlots>},
    {"reload_save_file", OnDevice<ReloadSaveFile>},
    {"set_debugger", OnDevice<SetDebugger>},
    {"remove_debugger", OnDevice<RemoveDebugger>},
};
// Holds the table to the names in VoucherForms, in the same order. A new command needs a row at
// the same place in both, or the build stops here.
static_assert(std::ranges::equal(Commands, VoucherForms, {}, &Command::name, &VoucherForm::name));

}  // namespace

Result VoucherCommands::Run(SaveData* save, const Fields& fields, Presents& presents) {
    if (fields.empty()) return LineHasNoParts;
    const auto command = std::ranges::find(Commands, fields[0], &Command::name);
    if (command == std::end(Commands)) return UnknownCommand;
    // This check is what lets the functions index their fields, so leastFields must cover each
    // field that a function reads without asking for the size.
    return fields.size() < command->leastFields ? command->tooFew : command->run(save, fields, presents);
}
