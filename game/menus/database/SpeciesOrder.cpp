/*
 * Sorts species by number, rarity or name, or with those of one element first.
 */
#include "game/menus/database/SpeciesOrder.h"

#include <algorithm>
#include <array>

#include "engine/core/Text.h"

namespace {

using SortedSpecies = const DatabaseMonsters::Entry*;

// Callers pass these values as numbers. From 3 on each order stands for an element: 4 is "fire",
// at index 4 - 3 = 1.
enum { ByNumber, ByRarity, ByName, ByFirstElement };
// The size follows from Count: one name too many doesn't compile, one too few leaves an empty name
// at the end.
constexpr std::array<std::string_view, SpeciesOrder::Count - ByFirstElement> OrderElements{
    "normal", "fire", "water", "plant", "mineral", "wind", "electric", "ghost", "psychic"};

}  // namespace

std::string_view SpeciesOrder::ElementOf(int32_t order) {
    return order < ByFirstElement ? "" : OrderElements.at(static_cast<size_t>(order - ByFirstElement));
}

void SpeciesOrder::Sort(DatabaseMonsters::List& entries, int32_t order) {
    if (order == ByNumber) {
        std::ranges::sort(entries, {}, &DatabaseMonsters::Entry::uniqueID);
    } else if (order == ByRarity) {
        std::ranges::sort(entries, {}, [](SortedSpecies one) { return std::pair(one->rarityIndex, one->uniqueID); });
    } else if (order == ByName) {
        std::ranges::sort(entries,
                          [](SortedSpecies a, SortedSpecies b) { return Text::Compare(a->name, b->name) < 0; });
    } else {
        SortMonsterEntriesByElement(entries, ElementOf(order));
    }
}

void SpeciesOrder::SortMonsterEntriesByElement(DatabaseMonsters::List& entries, std::string_view element) {
    // False sorts before true, so species of the wanted element come first, and both groups run by
    // number.
    std::ranges::sort(entries, {},
                      [element](SortedSpecies one) { return std::pair(one->element != element, one->uniqueID); });
}
