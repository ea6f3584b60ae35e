#pragma once

#include <cstdint>
#include <vector>

#include "game/data/DatabaseShops.h"

class SaveData;

// The rules of one shop: what it offers, at which price, and the deal itself, which happens whole or not at all.
//
//     if (!Merchant(shop, save).Deal(product, 3)) ...
class Merchant {
  public:
    using Product = DatabaseShops::Entry::Product;
    static constexpr int32_t LargestAmount = 99;

    enum class Vouchers { Accepted, Ignored };
    Merchant(const DatabaseShops::Entry& shop, SaveData& save, Vouchers vouchers = Vouchers::Accepted)
        : shop_(shop), save_(save), vouchers_(vouchers) {}

    // Those of one category, or all in a friendship shop; without what is sold once and was sold.
    std::vector<const Product*> Offer(std::string_view category) const;
    bool IsSoldOut(const Product& product) const;
    // Of one piece. Vouchers lower it when the player buys for coins.
    int32_t GetPriceForProduct(const Product& product, bool isBuying) const;
    int32_t Price(const Product& product) const { return GetPriceForProduct(product, !shop_.isBuyer); }
    int64_t Total(const Product& product, int32_t amount) const { return int64_t{Price(product)} * amount; }
    // How many can change hands at once, whatever the player can pay.
    int32_t MostOf(const Product& product) const;
    // Friendship points or coins.
    int32_t GetCurrentCurrencyAmount() const;

    // The player buys, or sells to a buyer. False, and nothing has changed, when he lacks the means.
    bool Deal(const Product& product, int32_t amount);

  private:
    bool Buy(const Product& product, int32_t amount, int64_t total);
    bool Sell(const Product& product, int32_t amount, int64_t total);

    const DatabaseShops::Entry& shop_;
    SaveData& save_;
    Vouchers vouchers_;
};
