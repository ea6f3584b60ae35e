/*
 * Decides what a crafter offers and how many can be made, and swaps shards for the product.
 * Checking and taking both ask Needed, so they work with the same numbers. CreateProduct repeats
 * the whole check before it touches the bag, so callers need not have asked.
 */
#include "game/menus/shops/Workshop.h"

#include <algorithm>

#include "game/save/SaveData.h"

namespace {

constexpr int32_t CraftedCoreAchievement = 39, CraftedTrapAchievement = 41;

// Null for a shard the item table doesn't know as well as for one the recipe doesn't use; Needed
// makes 0 of both.
const int32_t* FindIngredient(const Workshop::Product& product, std::string_view shard) {
    const DatabaseItems::Entry* item = DatabaseItems::GetEntry(shard);
    return item != nullptr ? product.ingredients.Find(item) : nullptr;
}

}  // namespace

std::vector<const Workshop::Product*> Workshop::Offer(const DatabaseCrafters::Entry& crafter) const {
    std::vector<const Product*> offer;
    for (const Product& product : crafter.products) {
        if (product.data == nullptr) continue;
        if (!product.data->id.ends_with("max") || save_.CanSynthesizeMaxCores()) offer.push_back(&product);
    }
    return offer;
}

// Widened before multiplying, so a big recipe can't overflow 32 bits.
int64_t Workshop::Needed(const Product& product, std::string_view shard, int32_t amount) {
    const int32_t* count = FindIngredient(product, shard);
    return count != nullptr ? int64_t{*count} * amount : 0;
}

int32_t Workshop::MostOf(const Product& product) const {
    // Counts down from the top. With 17 shards at 5 apiece, 4 would need 20, so it stops at 3.
    int32_t most = LargestAmount;
    while (most > 1 && !CanCreateProduct(product, most)) most--;
    return most;
}

bool Workshop::CanCreateProduct(const Product& product, int32_t amount) const {
    const auto isIngredient = [&](std::string_view shard) { return FindIngredient(product, shard) != nullptr; };
    const auto isEnough = [&](std::string_view shard) {
        // A kind the recipe doesn't use needs 0, so having none of it is no obstacle.
        return save_.inventory.GetQuantity(shard) >= Needed(product, shard, amount);
    };
    return product.data != nullptr && amount > 0 && std::ranges::any_of(shardIDs, isIngredient) &&
           std::ranges::all_of(shardIDs, isEnough);
}

bool Workshop::CreateProduct(const Product& product, int32_t amount) {
    if (!CanCreateProduct(product, amount)) return false;
    for (const std::string_view shard : shardIDs) {
        const int64_t needed = Needed(product, shard, amount);
        if (needed > 0) save_.inventory.Consume(shard, static_cast<int32_t>(needed));
    }
    save_.inventory.AddItem(product.data, amount);
    // Queued once per call, however many were made.
    if (product.data->IsCore()) {
        save_.achievements.QueueUnlock(CraftedCoreAchievement, false);
    } else if (product.data->IsLumotrap()) {
        save_.achievements.QueueUnlock(CraftedTrapAchievement, false);
    }
    return true;
}
