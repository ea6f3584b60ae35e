#include "PurchaseLog.h"

#include <set>

#include "Json.h"
#include "Log.h"
#include "PremiumCatalogue.h"
#include "SaveData.h"
#include "Settings.h"
#include "Text.h"

namespace {

constexpr std::string_view LogKey = "mobile-iaps-log";

// Entries whose goods are in a running game whose slot could not be written. That game must not get them again; any
// other one does.
struct Unwritten {
    std::weak_ptr<SaveData> recipient;
    std::set<size_t> entries;
};
Unwritten unwritten;

Json ReadLog() {
    const Json log = Json::Parse(Settings::GetText(LogKey, "[]"), LogKey);
    return log.IsArray() ? log : Json();
}

bool IsPending(const Json& entry) {
    const std::string_view credited = entry["credited"].Text();
    return entry.IsObject() && (credited.empty() || Text::EqualsIgnoringCase(credited, "false"));
}

void WriteEntry(JsonWriter& json, std::string_view product, const char* credited) {
    json.BeginObject().Key("product").Value(product).Key("credited").Value(credited).EndObject();
}

void MarkCredited(const Json& log, const std::set<size_t>& entries) {
    JsonWriter json;
    json.BeginArray();
    for (size_t i = 0; i < log.Size(); ++i) {
        if (entries.contains(i)) {
            WriteEntry(json, log[i]["product"].Text(), "true");
        } else {
            json.Value(log[i]);
        }
    }
    Settings::SetText(LogKey, json.EndArray().Text());
    Settings::Save();
}

}  // namespace

bool PurchaseLog::RegisterProductPurchase(const PlatformStore::PurchaseEvent* purchaseEvent,
                                          std::string_view overridingProductCode, int32_t count) {
    std::string_view code = overridingProductCode;
    if (code.empty() && purchaseEvent && purchaseEvent->purchasedProduct) code = purchaseEvent->purchasedProduct->id;
    if (code.empty()) {
        Log::Error("[SERVICE MOBILE] Could not Register purchase: NULL product code! Event: {}",
                   purchaseEvent ? "PurchaseEvent" : "");
        return false;
    }
    const std::string before = Settings::GetText(LogKey, "[]");
    const Json log = ReadLog();
    JsonWriter json;
    json.BeginArray();
    for (const Json& entry : log) json.Value(entry);
    for (int32_t i = 0; i < count; ++i) WriteEntry(json, code, "false");
    Settings::SetText(LogKey, json.EndArray().Text());
    if (!Settings::Save()) {
        Settings::SetText(LogKey, before);
        return false;
    }
    Log::Info("[SERVICE MOBILE] Registered purchase to log. Count: {} / Code: {}",
              log.Size() + static_cast<size_t>(count), code);
    return true;
}

void PurchaseLog::CreditPendingPremiumPurchases(const std::shared_ptr<SaveData>& mainRecipientData) {
    if (mainRecipientData == nullptr || mainRecipientData->storedParty) return;
    if (unwritten.recipient.lock() != mainRecipientData) unwritten = {mainRecipientData, {}};
    const Json log = ReadLog();
    for (size_t i = 0; i < log.Size(); ++i) {
        if (!IsPending(log[i]) || unwritten.entries.contains(i)) continue;
        if (CreditPremiumPurchase(mainRecipientData.get(), log[i]["product"].Text())) unwritten.entries.insert(i);
    }
    if (unwritten.entries.empty()) return;
    if (!SaveData::PerformSaveData(mainRecipientData->slotNumber, *mainRecipientData)) return;
    MarkCredited(log, std::exchange(unwritten.entries, {}));
}

bool PurchaseLog::CreditPremiumPurchase(SaveData* mainRecipientData, std::string_view productCode) {
    const auto* product = PremiumCatalogue::FindPremiumProductDefintionWithID(productCode);
    return product != nullptr && product->OnCreditPurchase && product->OnCreditPurchase(mainRecipientData);
}

void PurchaseLog::ClearPremiumPurchasesLog() {
    unwritten = {};
    Settings::Remove(LogKey);
    Settings::Save();
}

std::string PurchaseLog::AsText() {
    const Json log = ReadLog();
    return log.IsArray() ? log.Write() : "[]";
}
