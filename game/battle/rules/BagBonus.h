#pragma once

#include <algorithm>
#include <string_view>

#include "ItemKinds.h"
#include "SaveData.h"

// What an item adds to the rewards of a battle by lying in the bag: 0.5 for a half on top, 0 when there is none.
namespace BagBonus {

// However many there are.
inline float Once(const Inventory& bag, std::string_view id) {
    const DatabaseItems::Entry* item = bag.GetQuantity(id) > 0 ? DatabaseItems::GetEntry(id) : nullptr;
    return item ? std::max(static_cast<float>(ItemKinds::EffectValue(*item, 0)) / 100.0f, 0.0f) : 0;
}

inline float ForEach(const Inventory& bag, std::string_view id) {
    return Once(bag, id) * static_cast<float>(bag.GetQuantity(id));
}

}  // namespace BagBonus
