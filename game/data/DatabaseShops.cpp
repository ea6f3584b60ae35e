/*
 * Reads the merchants from the "shops" table, each with its goods as pointers to records of
 * DatabaseItems. Initialize adds a shop to the table first and then fills it in place, with
 * ReadProducts for what it sells.
 */
#include "game/data/DatabaseShops.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "game/core/TableFile.h"

namespace {

Table<std::string, DatabaseShops::Entry> shops;

void ReadProducts(const Json& json, DatabaseShops::Entry& shop) {
    DatabaseItems::List once;
    // Compared by record address below. A null in this list matches nothing, because the loop
    // skips null items before it searches.
    for (const Json& item : json["only-once"]) once.push_back(DatabaseItems::GetEntry(item.Text()));
    for (const auto& [key, price] : json["products"].Members()) {
        const DatabaseItems::Entry* item = DatabaseItems::GetEntry(key);
        if (item == nullptr) {
            Log::Error("Unknown shop item: {}", key);
            continue;
        }
        shop.products.push_back({price.Int(), item, std::ranges::find(once, item) != once.end()});
    }
}

}  // namespace

const Table<std::string, DatabaseShops::Entry>& DatabaseShops::data = shops;

void DatabaseShops::Initialize() {
    shops = {};
    for (const auto& [key, value] : TableFile::ReadObject("shops").Members()) {
        Entry* shop = TableFile::AddRecord(shops, "shops", key);
        if (shop == nullptr) continue;
        ReadProducts(value, *shop);
        shop->bodyID = Text::LowerAscii(value["body"].Text());
        shop->isBuyer = value["buyer"].Bool();
        // Both flags come from the one "type" text, so at most one of them is set.
        shop->city = Text::EqualsIgnoringCase(value["type"].Text(), "city");
        shop->isFriendship = Text::EqualsIgnoringCase(value["type"].Text(), "friendship");
    }
}

const DatabaseShops::Entry* DatabaseShops::GetEntry(std::string_view shopID) {
    return FindId(shops, shopID);
}
