#pragma once

#include <cctype>
#include <cstdint>
#include <string_view>

#include "engine/core/Text.h"
#include "game/data/DatabaseItems.h"

// Rules go by the ids of items. Capitals and blanks around them don't matter there.
namespace ItemKinds {

inline std::string_view IdOf(const DatabaseItems::Entry& item) {
    // Hardly any id has blanks, and battles ask often.
    const std::string_view id = item.id;
    const bool isClean = !id.empty() && std::isalnum(static_cast<unsigned char>(id.front())) &&
                         std::isalnum(static_cast<unsigned char>(id.back()));
    return isClean ? id : Text::Trim(id);
}

inline bool IsCalled(const DatabaseItems::Entry& item, std::string_view id) {
    return Text::EqualsIgnoringCase(IdOf(item), id);
}

inline bool HasPrefix(const DatabaseItems::Entry& item, std::string_view prefix) {
    return Text::EqualsIgnoringCase(IdOf(item).substr(0, prefix.size()), prefix);
}

// 0 for an item that has no such value.
inline int32_t EffectValue(const DatabaseItems::Entry& item, size_t index) {
    return index < item.effectValues.size() ? item.effectValues[index] : 0;
}

}  // namespace ItemKinds
