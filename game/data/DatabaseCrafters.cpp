/*
 * Reads the crafting stations and ties their recipes to item records. Initialize walks through
 * stations and products, and ReadProduct looks up each item through DatabaseItems, so the items
 * have to be loaded first. The products hold plain pointers to those records and don't own them.
 */
#include "game/data/DatabaseCrafters.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "game/core/TableFile.h"

namespace {

Table<std::string, DatabaseCrafters::Entry> crafters;

DatabaseCrafters::Entry::Product ReadProduct(std::string_view key, const Json& recipe) {
    DatabaseCrafters::Entry::Product product{DatabaseItems::GetEntry(key), {}};
    // An unknown product is logged but stays in the list with null data.
    if (product.data == nullptr) Log::Error("Unknown item to be crafted: {}", key);
    for (const auto& [id, count] : recipe.Members()) {
        // Only known items become ingredients, and a count of -2 becomes 0.
        if (const auto* ingredient = DatabaseItems::GetEntry(id))
            product.ingredients.Add(ingredient, std::max(count.Int(), 0));
    }
    return product;
}

}  // namespace

const Table<std::string, DatabaseCrafters::Entry>& DatabaseCrafters::data = crafters;

void DatabaseCrafters::Initialize() {
    crafters = {};
    for (const auto& [key, value] : TableFile::ReadObject("crafters").Members()) {
        Entry* crafter = TableFile::AddRecord(crafters, "crafters", key);
        if (crafter == nullptr) continue;
        for (const auto& [item, recipe] : value["products"].Members()) {
            crafter->products.push_back(ReadProduct(item, recipe));
        }
    }
}

const DatabaseCrafters::Entry* DatabaseCrafters::GetEntry(std::string_view crafterID) {
    return FindId(crafters, crafterID);
}
