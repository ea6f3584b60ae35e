#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "game/data/DatabaseItems.h"

class BinaryReader;
class BinaryWriter;
class Json;
class JsonWriter;

// The player's bag: how many there are of each item.
class Inventory {
  public:
    Inventory() = default;
    explicit Inventory(BinaryReader& reader);
    void ToBinary(BinaryWriter& writer) const;
    explicit Inventory(const Json& json);
    void ToJSON(JsonWriter& json) const;

    std::map<std::string, int32_t, std::less<>> content;  // by item id

    int32_t GetQuantity(std::string_view item) const;
    int32_t GetQuantity(const DatabaseItems::Entry* item) const { return item ? GetQuantity(item->id) : 0; }
    // False for an unknown item, or an amount below 1.
    bool AddItem(std::string_view item, int32_t amount);
    bool AddItem(const DatabaseItems::Entry* item, int32_t amount) { return item && AddItem(item->id, amount); }
    // False when there are none. More than there are takes them all: ask for the quantity first.
    bool Consume(std::string_view item, int32_t amount);
    // Raises the quantity to `amount` if it is lower.
    bool EnsureItem(std::string_view item, int32_t amount);
    void CompletelyRemoveItem(std::string_view item);
    void CompletelyRemoveItem(const DatabaseItems::Entry* item) {
        if (item) CompletelyRemoveItem(item->id);
    }
    int32_t CountItems() const;
    void RemoveItemsThatCannotBeCopiedByCustomMode();
    void Cleanup();

    int32_t ComputeChecksum() const;
};
