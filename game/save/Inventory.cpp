/*
 * Counts the items of the bag in one map, from item id to quantity. Changes by name go through
 * KeyOf, so that different spellings share a row, and sums go through Raise. Loading and consuming
 * end with Cleanup, which drops rows at 0 or below. The binary form names items by serialization
 * code, the JSON form by id.
 */
#include "game/save/Inventory.h"

#include <algorithm>

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "game/core/BinaryReader.h"
#include "game/core/BinaryWriter.h"
#include "game/save/Amounts.h"

namespace {

// The item's own id, so that it is found again whoever asks. Unknown ones keep theirs.
std::string KeyOf(std::string_view item) {
    const DatabaseItems::Entry* entry = DatabaseItems::GetEntry(item);
    return entry ? entry->id : Text::LowerAscii(item);
}

bool IsCapital(char letter) {
    return letter >= 'A' && letter <= 'Z';
}

void Raise(int32_t& quantity, int32_t amount) {
    quantity = Amounts::Add(quantity, amount);
}

}  // namespace

Inventory::Inventory(BinaryReader& reader) {
    const int32_t count = reader.Count();
    for (int32_t i = 0; i < count; ++i) {
        const int32_t code = reader.Int();
        const int32_t quantity = reader.Int();
        if (const DatabaseItems::Entry* item = DatabaseItems::GetEntryBySerializationCode(code)) {
            // A saved game can list an item twice; the amounts add up.
            Raise(content[item->id], quantity);
        } else {
            Log::Warning("Inventory: could not load item with serialization code {}", code);
        }
    }
    Cleanup();
}

void Inventory::ToBinary(BinaryWriter& writer) const {
    // Rows that lead to the same code are merged, and unknown items are dropped before the count
    // is written, so it matches the entries that follow.
    std::map<int32_t, int32_t> quantities;  // by code
    for (const auto& [id, quantity] : content) {
        if (const DatabaseItems::Entry* item = DatabaseItems::GetEntry(id)) {
            Raise(quantities[item->serializationID], quantity);
        } else {
            Log::Warning("Inventory: unknown item for serialization: {}", id);
        }
    }
    writer.Count(quantities.size());
    for (const auto& [code, quantity] : quantities) {
        writer.Int(code);
        writer.Int(quantity);
    }
}

Inventory::Inventory(const Json& json) {
    // Unlike the binary form, this keeps unknown items, under their lower-case names.
    for (const auto& [id, quantity] : json.Members()) Raise(content[KeyOf(id)], quantity.Int());
    Cleanup();
}

void Inventory::ToJSON(JsonWriter& json) const {
    json.BeginObject();
    for (const auto& [id, quantity] : content) json.Key(id).Value(std::to_string(quantity));
    json.EndObject();
}

int32_t Inventory::GetQuantity(std::string_view item) const {
    auto found = content.find(item);
    // The exact name is tried first, so a lower-case copy is built only for a name with capitals
    // that wasn't found.
    if (found == content.end() && std::ranges::any_of(item, IsCapital)) found = content.find(Text::LowerAscii(item));
    return found == content.end() ? 0 : found->second;
}

bool Inventory::AddItem(std::string_view item, int32_t amount) {
    if (amount <= 0 || !DatabaseItems::Exists(item)) return false;
    Raise(content[KeyOf(item)], amount);
    return true;
}

bool Inventory::Consume(std::string_view item, int32_t amount) {
    const auto found = content.find(KeyOf(item));
    if (found == content.end() || amount <= 0) return false;
    // Taking 5 from 3 leaves -2, and Cleanup then erases the row, so the iterator must not be used
    // after it.
    found->second -= amount;
    Cleanup();
    return true;
}

bool Inventory::EnsureItem(std::string_view item, int32_t amount) {
    // Sets the quantity rather than adding: for an amount of 5, a row of 3 becomes 5 and one of 7
    // stays. Unlike AddItem, it doesn't ask whether the item exists.
    if (GetQuantity(item) < amount) content[KeyOf(item)] = amount;
    return true;
}

void Inventory::CompletelyRemoveItem(std::string_view item) {
    content.erase(KeyOf(item));
}

int32_t Inventory::CountItems() const {
    int32_t sum = 0;
    for (const auto& [id, quantity] : content) Raise(sum, quantity);
    return sum;
}

void Inventory::RemoveItemsThatCannotBeCopiedByCustomMode() {
    std::erase_if(content, [](const auto& row) {
        const DatabaseItems::Entry* item = DatabaseItems::GetEntry(row.first);
        // Items that the database doesn't know stay in the bag.
        return item != nullptr && !item->canBeCopiedByCustomMode;
    });
}

void Inventory::Cleanup() {
    std::erase_if(content, [](const auto& row) { return row.second <= 0; });
}
