#pragma once

#include <algorithm>
#include <string_view>

#include "game/save/creature/ItemKinds.h"
#include "game/save/SaveData.h"

// What an item adds to the rewards of a battle by lying in the bag: 0.5 for a half on top.
namespace BagBonus {

// Of one of them.
inline float Of(std::string_view id) {
    const DatabaseItems::Entry* item = DatabaseItems::GetEntry(id);
    return item ? std::max(static_cast<float>(ItemKinds::EffectValue(*item, 0)) / 100.0f, 0.0f) : 0;
}

// Of all that are in the bag.
inline float Of(std::string_view id, const Inventory& bag) {
    const int32_t quantity = bag.GetQuantity(id);
    return quantity > 0 ? Of(id) * static_cast<float>(quantity) : 0;
}

}  // namespace BagBonus
