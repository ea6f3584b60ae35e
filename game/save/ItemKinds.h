#pragma once

#include <cstdint>
#include <string_view>

#include "DatabaseItems.h"
#include "Text.h"

// Rules go by the ids of items. Capitals and blanks around them don't matter there.
namespace ItemKinds {

inline bool IsCalled(const DatabaseItems::Entry& item, std::string_view id) {
    return Text::EqualsIgnoringCase(Text::Trim(item.id), id);
}

inline bool HasPrefix(const DatabaseItems::Entry& item, std::string_view prefix) {
    return Text::EqualsIgnoringCase(Text::Trim(item.id).substr(0, prefix.size()), prefix);
}

// 0 for an item that has no such value.
inline int32_t EffectValue(const DatabaseItems::Entry& item, size_t index) {
    return index < item.effectValues.size() ? item.effectValues[index] : 0;
}

}  // namespace ItemKinds
