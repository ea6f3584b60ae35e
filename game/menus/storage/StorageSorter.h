#pragma once

#include <cstdint>
#include <span>
#include <string_view>

#include "game/save/StorageSystem.h"

// Sorts the creatures of boxes, without any window.
class StorageSorter {
  public:
    // Both in the order of their buttons.
    enum Criterion { Level, Number, Rarity, Nickname, Element, Criteria };
    enum Order { Descending, Ascending, Orders };

    // Packs all their creatures into the boxes from the first place on; those that compare equal keep their order. The
    // new order is complete before any box changes. Species that the tables don't know count as number 0.
    static void Sort(std::span<const StorageSystem::BoxPtr> boxes, Criterion criterion, Order order);

    // Where an element's group stands when sorting by `Element`: a hash of its id.
    static int32_t RankOf(std::string_view element);
};
