/*
 * Reads the rarities from the "rarity" table and finds them by number; Initialize fills the table
 * that the lookups read.
 */
#include "game/data/DatabaseRarity.h"

#include "game/core/GameStrings.h"
#include "game/core/TableFile.h"

namespace {

Table<int32_t, DatabaseRarity::Entry> rarities;

}  // namespace

const Table<int32_t, DatabaseRarity::Entry>& DatabaseRarity::data = rarities;

void DatabaseRarity::Initialize() {
    rarities = {};
    for (const auto& [key, value] : TableFile::ReadObject("rarity").Members()) {
        const auto id = TableFile::NumberOf("rarity", key);
        // A key that gives no number is left out, and the rest are still read.
        if (!id) continue;
        if (!rarities.Add(*id, Entry{*id, value["name"].String()})) TableFile::ReportTwice("rarity", key);
    }
}

std::string DatabaseRarity::Entry::GetLocalizedName() const {
    // The id picks the text here; systemName has no part in it.
    return GameStrings::Get("ui/rarity", id);
}

const DatabaseRarity::Entry* DatabaseRarity::GetEntry(int32_t rarityIndex) {
    return data.Find(rarityIndex);
}

bool DatabaseRarity::Exists(int32_t rarityIndex) {
    return data.Has(rarityIndex);
}
