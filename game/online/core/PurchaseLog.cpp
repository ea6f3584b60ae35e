/*
 * Keeps a list of purchases in the settings and makes sure that each entry's goods end up in a
 * slot on the disk. Registering appends pending entries; crediting gives them to a running game
 * and remembers their indices in memory. Before a slot with such goods is written, a seal with the
 * slot's sum is stored, and once it is written the entries are marked as credited and the seal
 * goes. If the game dies in between, SettleInterrupted compares the seal with the slots at the
 * next start. Entries are known by their index, so the log must only grow or be cleared as a
 * whole.
 */
#include "game/online/core/PurchaseLog.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <set>

#include "engine/core/Digest.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/core/Settings.h"
#include "engine/core/Text.h"
#include "game/online/core/PremiumCatalogue.h"
#include "game/save/format/SlotFiles.h"
#include "game/save/SaveData.h"
#include "game/save/SlotWitness.h"

namespace {

constexpr std::string_view LogKey = "mobile-iaps-log";
constexpr std::string_view NumbersKey = "mobile-iaps-numbers";  // of the purchases that came from the store
constexpr std::string_view SealKey = "mobile-iaps-seal";
constexpr std::string_view NotInCloudKey = "mobile-iaps-not-in-cloud";  // numbers of entries

// Entries whose goods are in a running game, while no slot is known to hold them. That game must not get them again;
// any other one does.
struct Carried {
    std::weak_ptr<SaveData> recipient;
    std::set<size_t> entries;

    // With no entries the save counts as an ordinary one. A recipient that has been destroyed
    // locks to null and so matches no save.
    bool IsIn(const SaveData& save) const { return !entries.empty() && recipient.lock().get() == &save; }
};
Carried carried;

// Whether the file doesn't know yet which entries are credited, though a slot may hold them.
bool isFileBehind = false;

// Anything stored that is not an array is read as an empty value, so the next registration starts
// a new list.
Json ReadLog() {
    const Json log = Json::Parse(Settings::GetText(LogKey, "[]"), LogKey);
    return log.IsArray() ? log : Json();
}

// An object without a "credited" text counts as pending, and so does "False" in any case. Any
// other text, such as "true", means done.
bool IsPending(const Json& entry) {
    const std::string_view credited = entry["credited"].Text();
    return entry.IsObject() && (credited.empty() || Text::EqualsIgnoringCase(credited, "false"));
}

// A store's file of unfinished purchases has the number of each behind its product. Earlier builds took both for the
// product's name.
std::string_view ProductOf(const Json& entry) {
    // "abc 17" gives "abc". Without a space, find returns npos and substr keeps the whole name.
    const std::string_view name = entry["product"].Text();
    return name.substr(0, name.find(' '));
}

void WriteEntry(JsonWriter& json, std::string_view product, const char* credited) {
    json.BeginObject().Key("product").Value(product).Key("credited").Value(credited).EndObject();
}

// Changes the settings in memory only; the caller has to Commit. Entries that aren't named are
// copied as they are, which keeps every index valid.
void MarkCredited(const std::set<size_t>& entries) {
    const Json log = ReadLog();
    JsonWriter json;
    json.BeginArray();
    for (size_t i = 0; i < log.Size(); ++i) {
        if (entries.contains(i)) {
            WriteEntry(json, ProductOf(log[i]), "true");
        } else {
            json.Value(log[i]);
        }
    }
    Settings::SetText(LogKey, json.EndArray().Text());
    // With "1" stored and entries 0 and 2, this gives "1 0 2". The trim removes the leading space
    // when nothing was stored before.
    Settings::SetText(NotInCloudKey,
                      Text::Trim(fmt::format("{} {}", Settings::GetText(NotInCloudKey), fmt::join(entries, " "))));
}

// A failed save leaves the flag set, and IsSlotForbidden then tries again before the next slot is
// written.
void Commit() {
    isFileBehind = !Settings::Save();
}

// The sum of a slot's bytes, followed by the entries that it holds. It is written before the slot is, so that a slot
// with this sum proves that they are credited, whatever happened after.
std::string SealFor(std::string_view bytes) {
    // A sum of 812 with entries 0 and 2 carried gives "812 0 2", which SettleInterrupted takes
    // apart again.
    return fmt::format("{} {}", Digest::Fast(bytes), fmt::join(carried.entries, " "));
}

// Asked before a slot is written. The seal must reach the disk first, or a kill right after the
// slot's writing would leave goods in it that the log still calls pending, and they would be given
// twice.
bool IsSlotForbidden(const SaveData& save, std::string_view bytes) {
    if (carried.IsIn(save)) {
        Settings::SetText(SealKey, SealFor(bytes));
        isFileBehind = true;
    }
    // Also holds back saves that carry nothing: while the file is behind, the sealed slot may be
    // the only proof of a credit, and overwriting it would destroy that proof.
    if (isFileBehind) Commit();
    return isFileBehind;
}

void SettleWritten(const SaveData& save) {
    if (!carried.IsIn(save)) return;
    // The exchange empties the carried entries, so that the next write of this save needs no seal.
    // Marking and removing the seal go to the disk in one Commit; if that fails, the old seal
    // still stands there.
    MarkCredited(std::exchange(carried.entries, {}));
    Settings::Remove(SealKey);
    Commit();
}

// Looks through all slots, 0 and the highest included, because the seal doesn't say which one was
// being written. Slots that can't be read are passed over.
bool IsInAnySlot(const std::string& sum) {
    for (int32_t slot = 0; slot <= SaveData::HighestSlot; ++slot) {
        const auto bytes = SlotFiles::Read(slot);
        if (bytes && std::to_string(Digest::Fast(*bytes)) == sum) return true;
    }
    return false;
}

}  // namespace

bool PurchaseLog::RegisterProductPurchase(const PlatformStore::PurchaseEvent* purchaseEvent,
                                          std::string_view overridingProductCode, int32_t count) {
    std::string_view code = overridingProductCode;
    // The overriding code wins; the event's product is used only without one.
    if (code.empty() && purchaseEvent && purchaseEvent->purchasedProduct) code = purchaseEvent->purchasedProduct->id;
    if (code.empty()) {
        Log::Error("[SERVICE MOBILE] Could not Register purchase: NULL product code! Event: {}",
                   purchaseEvent ? "PurchaseEvent" : "");
        return false;
    }
    const std::string number = purchaseEvent ? purchaseEvent->transactionID : "";
    const std::string numbers = Settings::GetText(NumbersKey);
    // Whole numbers are compared, so "12" is not found in "123". The answer is true because the
    // purchase is already logged, and the store may then close it. A purchase without a number
    // can't be recognized this way.
    if (!number.empty() && std::ranges::count(Text::Split(numbers, ' '), number) > 0) {
        Log::Info("[SERVICE MOBILE] The store presents purchase {} again", number);
        return true;
    }
    const std::string before = Settings::GetText(LogKey, "[]");
    const Json log = ReadLog();
    JsonWriter json;
    json.BeginArray();
    for (const Json& entry : log) json.Value(entry);
    // A count of 3 appends three separate entries, each of which is credited on its own.
    for (int32_t i = 0; i < count; ++i) WriteEntry(json, code, "false");
    Settings::SetText(LogKey, json.EndArray().Text());
    if (!number.empty()) Settings::SetText(NumbersKey, numbers.empty() ? number : numbers + " " + number);
    if (!Settings::Save()) {
        // Both texts are put back in memory too, otherwise a later Commit would write a purchase
        // that the caller was told had failed.
        Settings::SetText(LogKey, before);
        Settings::SetText(NumbersKey, numbers);
        return false;
    }
    Log::Info("[SERVICE MOBILE] Registered purchase to log. Count: {} / Code: {}",
              log.Size() + static_cast<size_t>(count), code);
    return true;
}

void PurchaseLog::CreditPendingPremiumPurchases(const std::shared_ptr<SaveData>& mainRecipientData) {
    if (mainRecipientData == nullptr || mainRecipientData->storedParty) return;
    // For another game the list starts empty: what the earlier one carried was not known to be in
    // a slot, so it is still pending and this one gets it. The same game keeps its list.
    if (carried.recipient.lock() != mainRecipientData) carried = {mainRecipientData, {}};
    const Json log = ReadLog();
    for (size_t i = 0; i < log.Size(); ++i) {
        // Carried entries still read "false" in the log until a slot is written, so without the
        // second test a repeated call would give them again.
        if (!IsPending(log[i]) || carried.entries.contains(i)) continue;
        if (CreditPremiumPurchase(mainRecipientData.get(), ProductOf(log[i]))) carried.entries.insert(i);
    }
    // Also runs when nothing new was given but entries are still carried from a write that failed,
    // so each call is another attempt to get them into the slot.
    if (!carried.entries.empty()) SaveData::PerformSaveData(mainRecipientData->slotNumber, *mainRecipientData);
}

// False for a code that the catalogue doesn't know, for a product without a credit function, and
// when that function refuses. The entry then stays pending.
bool PurchaseLog::CreditPremiumPurchase(SaveData* mainRecipientData, std::string_view productCode) {
    const auto* product = PremiumCatalogue::FindPremiumProductDefintionWithID(productCode);
    return product != nullptr && product->OnCreditPurchase && product->OnCreditPurchase(mainRecipientData);
}

void PurchaseLog::FollowSlots() {
    SlotWitness::link.Fill({.forbids = IsSlotForbidden, .isWritten = SettleWritten});
}

void PurchaseLog::SettleInterrupted() {
    carried = {};
    isFileBehind = false;
    const std::vector<std::string> seal = Text::Split(Settings::GetText(SealKey), ' ');
    // An empty first part means that no seal was left behind, so nothing was interrupted.
    if (seal[0].empty()) return;
    // If a slot has the sealed sum, its write was finished and the entries are marked. If none
    // has, they stay pending and are given to the next game that takes purchases.
    if (IsInAnySlot(seal[0])) {
        std::set<size_t> entries;
        // Part 0 is the sum, so the entries begin at 1. A part that isn't a number becomes the
        // largest size_t, which matches no entry.
        for (size_t i = 1; i < seal.size(); ++i)
            entries.insert(static_cast<size_t>(Numbers::ParseInt(seal[i]).value_or(-1)));
        MarkCredited(entries);
    }
    Settings::Remove(SealKey);
    Commit();
}

// The seal and the cloud list hold indices into the log, so they have to go with it. The store's
// purchase numbers stay, and a purchase presented again is therefore not logged anew.
void PurchaseLog::ClearPremiumPurchasesLog() {
    carried = {};
    Settings::Remove(LogKey);
    Settings::Remove(SealKey);
    Settings::Remove(NotInCloudKey);
    Commit();
}

std::vector<std::string> PurchaseLog::ListNotInCloud() {
    const Json log = ReadLog();
    std::vector<std::string> products;
    for (const std::string& entry : Text::Split(Settings::GetText(NotInCloudKey), ' ')) {
        const auto number = Numbers::ParseInt(entry);
        // Numbers that don't parse or lie beyond the log are skipped, which also covers an empty
        // list.
        if (number && *number >= 0 && static_cast<size_t>(*number) < log.Size())
            products.emplace_back(log[static_cast<size_t>(*number)]["product"].Text());
    }
    return products;
}

void PurchaseLog::ReportSameInCloud() {
    Settings::Remove(NotInCloudKey);
    Commit();
}

std::string PurchaseLog::AsText() {
    const Json log = ReadLog();
    return log.IsArray() ? log.Write() : "[]";
}
