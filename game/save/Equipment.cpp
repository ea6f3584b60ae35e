/*
 * Keeps the player's choices by database entry and saves them by serialization code. A choice
 * counts only while the bag holds the item, which CanBeWorn checks for questions and changes
 * alike. It stays in the map when the item runs out, and applies again once the item is back.
 */
#include "game/save/Equipment.h"

#include "engine/core/Log.h"
#include "game/core/BinaryReader.h"
#include "game/core/BinaryWriter.h"
#include "game/save/SaveData.h"

namespace {

bool CanBeWorn(const DatabaseItems::Entry* item, const SaveData* save) {
    return item != nullptr && save != nullptr && item->isEquippable && save->inventory.GetQuantity(item) > 0;
}

}  // namespace

Equipment::Equipment(BinaryReader& reader) {
    const int32_t count = reader.Count();
    for (int32_t i = 0; i < count; ++i) {
        const int32_t code = reader.Int();
        const bool isEquipped = reader.Bool();
        const DatabaseItems::Entry* item = DatabaseItems::GetEntryBySerializationCode(code);
        if (item == nullptr) {
            Log::Warning("Equipment: could not load item with serialization code {}", code);
        } else if (!data.emplace(item, isEquipped).second) {
            Log::Warning("Equipment: duplicate entry with serialization code {}", code);
        }
    }
}

void Equipment::ToBinary(BinaryWriter& writer) const {
    // Sorted by code, and already filtered when its size is written, so the count matches the
    // entries that follow.
    std::map<int32_t, bool> choices;  // by code
    for (const auto& [item, isEquipped] : data) {
        if (item->isEquippable) choices.emplace(item->serializationID, isEquipped);
    }
    writer.Count(choices.size());
    for (const auto& [code, isEquipped] : choices) {
        writer.Int(code);
        writer.Bool(isEquipped);
    }
}

bool Equipment::IsItemEquipped(const DatabaseItems::Entry* item, const SaveData* save) const {
    if (!CanBeWorn(item, save)) return false;
    const auto choice = data.find(item);
    return choice == data.end() ? item->isEquippedByDefault : choice->second;
}

void Equipment::SetItemEquipped(const DatabaseItems::Entry* item, bool value, const SaveData* save) {
    if (CanBeWorn(item, save)) data[item] = value;
}

void Equipment::ToggleItemEquipment(const DatabaseItems::Entry* item, const SaveData* save) {
    // An item on by default gets a stored false at its first toggle. For one that can't be worn,
    // the question gives false and the setter then ignores the change.
    SetItemEquipped(item, !IsItemEquipped(item, save), save);
}

void Equipment::ResetEquipment() {
    data.clear();
}
