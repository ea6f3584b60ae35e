/*
 * Sorts the creatures of several boxes as one list. Sort gathers them through EntryOf, which looks
 * up what they are compared by, orders them with IsLower and deals them out again box by box.
 * RankOf gives each element's group its place.
 */
#include "game/menus/storage/StorageSorter.h"

#include <algorithm>
#include <array>

#include "engine/core/Text.h"
#include "game/core/Markup.h"

namespace {

// What a creature is compared by, looked up once.
struct SortEntry {
    // The second number counts only for elements: the level within a group. Ranks are stored
    // negated, so that sorting downwards puts rank 3 (-3) before rank 7 (-7).
    std::pair<int64_t, int32_t> value;
    std::string nickname;
    UnitPtr unit;
};

SortEntry EntryOf(const UnitPtr& unit, StorageSorter::Criterion criterion) {
    if (criterion == StorageSorter::Nickname) return {.nickname = Markup::Unescape(unit->GetNickname()), .unit = unit};
    if (criterion == StorageSorter::Level) return {.value = {unit->level, 0}, .unit = unit};
    const DatabaseMonsters::Entry* species = unit->GetData();
    // Still needs an entry, or the creature would be missing when the boxes are refilled.
    if (species == nullptr) return {.unit = unit};
    if (criterion == StorageSorter::Number) return {.value = {species->uniqueID, 0}, .unit = unit};
    if (criterion == StorageSorter::Rarity) return {.value = {species->rarityIndex, 0}, .unit = unit};
    // "Descending" means the levels: the groups themselves then follow in rising rank.
    return {.value = {-int64_t{StorageSorter::RankOf(species->element)}, unit->level}, .unit = unit};
}

bool IsLower(const SortEntry& a, const SortEntry& b) {
    if (a.value != b.value) return a.value < b.value;
    // Nicknames are filled in only when sorting by them; otherwise both are empty and the two
    // count as equal.
    return a.nickname != b.nickname && Text::Compare(a.nickname, b.nickname) < 0;
}

}  // namespace

int32_t StorageSorter::RankOf(std::string_view element) {
    const std::string id = Text::LowerAscii(element);
    if (id == "normal") return 0;
    std::array<uint32_t, 2> sums{5381, 5381};
    // Characters take turns between two sums: of "fire", f and r go into the first, i and e into
    // the second. Unsigned sums may wrap; the result may be negative, so groups can stand before
    // "normal" too.
    for (size_t i = 0; i < id.size(); ++i) sums[i % 2] = (sums[i % 2] * 33) ^ static_cast<unsigned char>(id[i]);
    return static_cast<int32_t>(sums[0] + sums[1] * 1566083941u);
}

void StorageSorter::Sort(std::span<const StorageSystem::BoxPtr> boxes, Criterion criterion, Order order) {
    std::vector<SortEntry> entries;
    for (const StorageSystem::BoxPtr& box : boxes) {
        for (const UnitPtr& unit : box->units) {
            if (unit != nullptr) entries.push_back(EntryOf(unit, criterion));
        }
    }
    std::ranges::stable_sort(entries, [order](const SortEntry& a, const SortEntry& b) {
        // Descending swaps the arguments instead of negating the result. Equal entries are then
        // lower in neither direction, as a stable sort needs to keep their order.
        return order == Ascending ? IsLower(a, b) : IsLower(b, a);
    });
    // They came out of these very places, so all of them fit, and nothing below can fail.
    auto next = entries.begin();
    for (const StorageSystem::BoxPtr& box : boxes) {
        for (UnitPtr& place : box->units) place = next != entries.end() ? std::move((next++)->unit) : nullptr;
    }
}
