#pragma once

#include <array>
#include <cstdint>
#include <string_view>
#include <vector>

#include "game/data/DatabaseCrafters.h"

class SaveData;

// The rules of crafting: shards go in, items come out. Whatever else a recipe names is neither asked for nor taken.
class Workshop {
  public:
    using Product = DatabaseCrafters::Entry::Product;
    static constexpr std::array<std::string_view, 8> shardIDs{"shard-fire",  "shard-water",  "shard-electric",
                                                              "shard-ghost", "shard-wind",   "shard-mineral",
                                                              "shard-plant", "shard-psychic"};
    static constexpr int32_t LargestAmount = 99;

    explicit Workshop(SaveData& save) : save_(save) {}

    // The strongest cores are left out until the story allows them.
    std::vector<const Product*> Offer(const DatabaseCrafters::Entry& crafter) const;
    static int64_t Needed(const Product& product, std::string_view shard, int32_t amount);
    // How many can be made of what is in the bag; at least one, which may then be refused.
    int32_t MostOf(const Product& product) const;
    // Never for a recipe without any shard.
    bool CanCreateProduct(const Product& product, int32_t amount) const;
    // False, and nothing is taken, when it can't be made.
    bool CreateProduct(const Product& product, int32_t amount);

  private:
    SaveData& save_;
};
