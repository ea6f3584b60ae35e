/*
 * Works out what a shop offers and at what price, and settles deals straight on the save. Deal
 * checks the amount against MostOf, multiplies the price by it and hands the total to Buy or Sell,
 * which refuse before they change the save. The flag isBuyer turns the direction round, and
 * isFriendship swaps the currency and switches off category filter and vouchers.
 */
#include "game/menus/shops/Merchant.h"

#include <algorithm>
#include <limits>

#include "game/save/SaveData.h"

namespace {

constexpr std::string_view Voucher = "special-discount-voucher";
constexpr int64_t LargestDiscount = 99;  // percent

}  // namespace

std::vector<const Merchant::Product*> Merchant::Offer(std::string_view category) const {
    std::vector<const Product*> offer;
    for (const Product& product : shop_.products) {
        if ((shop_.isFriendship || product.data->category == category) && !IsSoldOut(product))
            offer.push_back(&product);
    }
    return offer;
}

bool Merchant::IsSoldOut(const Product& product) const {
    // Judged by the bag alone: once the item has left it, the product is on offer again.
    return !shop_.isBuyer && product.limitedToOne && save_.inventory.GetQuantity(product.data) > 0;
}

int32_t Merchant::GetPriceForProduct(const Product& product, bool isBuying) const {
    if (!isBuying || shop_.isFriendship || vouchers_ == Vouchers::Ignored) return product.price;
    const DatabaseItems::Entry* voucher = DatabaseItems::GetEntry(Voucher);
    if (voucher == nullptr || voucher->effectValues.empty()) return product.price;
    const int64_t percent = int64_t{save_.inventory.GetQuantity(voucher)} * voucher->effectValues.front();
    if (percent <= 0) return product.price;
    const auto base = static_cast<float>(product.price);
    // With a price of 250 and 3 vouchers of effect 5, 15 percent comes off: 212.5, cut to 212.
    const float reduced = base + static_cast<float>(std::min(percent, LargestDiscount)) / -100 * base;
    return std::max(static_cast<int32_t>(reduced), 1);
}

int32_t Merchant::MostOf(const Product& product) const {
    if (shop_.isBuyer) return std::min(save_.inventory.GetQuantity(product.data), LargestAmount);
    if (product.limitedToOne) return IsSoldOut(product) ? 0 : 1;
    return LargestAmount;
}

int32_t Merchant::GetCurrentCurrencyAmount() const {
    return shop_.isFriendship ? save_.GetFriendshipPoints() : save_.wallet.coins;
}

bool Merchant::Deal(const Product& product, int32_t amount) {
    if (amount < 1 || amount > MostOf(product)) return false;
    const int64_t total = Total(product, amount);
    return shop_.isBuyer ? Sell(product, amount, total) : Buy(product, amount, total);
}

bool Merchant::Buy(const Product& product, int32_t amount, int64_t total) {
    // AddItem stands last, so it runs once the total is known to be covered, and a refusal by it
    // costs nothing.
    if (total < 0 || total > GetCurrentCurrencyAmount() || !save_.inventory.AddItem(product.data, amount)) return false;
    if (shop_.isFriendship) {
        save_.ChangeFriendshipPoints(-static_cast<int32_t>(total));
    } else {
        save_.wallet.SpendCoins(static_cast<int32_t>(total));
    }
    return true;
}

bool Merchant::Sell(const Product& product, int32_t amount, int64_t total) {
    // Refused here because the wallet is paid in 32 bits: 99 pieces at 30000000 would not fit.
    if (total < 0 || total > std::numeric_limits<int32_t>::max()) return false;
    save_.wallet.ReceiveCoins(static_cast<int32_t>(total), true);
    save_.inventory.Consume(product.data->id, amount);
    if (product.data->IsShard()) save_.achievements.IncrementVariable("total_shards_sold", amount);
    return true;
}
