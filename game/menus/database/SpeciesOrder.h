#pragma once

#include <cstdint>
#include <string_view>

#include "game/data/DatabaseMonsters.h"

// The twelve orders of the encyclopedia: by number, rarity and name, and then one for each element, whose species come
// first.
class SpeciesOrder {
  public:
    static constexpr int32_t Count = 12;
    static void Sort(DatabaseMonsters::List& entries, int32_t order);
    // Empty for the first three.
    static std::string_view ElementOf(int32_t order);
    static void SortMonsterEntriesByElement(DatabaseMonsters::List& entries, std::string_view element);
};
