#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "game/online/core/PlatformStore.h"

class SaveData;

enum class PremiumShopCategory : int32_t { NONE, BOXES, TRAPS, BOOSTERS, BERRIES, CORES, OTHER };

// One thing that the premium shop sells.
struct PremiumProductDefinition {
    // True when one purchase has reached the save. There may be no save.
    using CreditPurchase = std::function<bool(SaveData* recipient)>;

    std::string code;  // what the store, the purchase log and vouchers know it by
    std::string id_IOS;
    std::string id_ANDROID;
    PlatformStore::ProductType productType = PlatformStore::ProductType::Consumable;
    std::pair<std::string, int32_t> titleLocalization;  // file and line
    std::pair<std::string, int32_t> descriptionLocalization;
    bool hasOddsTable = false;
    bool showInPremiumShop = true;
    PremiumShopCategory category = PremiumShopCategory::NONE;
    CreditPurchase OnCreditPurchase;

    std::string LocalizedTitle() const;
    std::string LocalizedDescription() const;
};

// Everything that can be bought: boxes, cores, traps and berries. It never changes while the game runs.
class PremiumCatalogue {
  public:
    static constexpr std::string_view TitleSuffix = "(Lumoran: Sundermoor)";  // stores put it behind every title

    static const std::vector<PremiumProductDefinition>& PremiumProducts();
    static const PremiumProductDefinition* FindPremiumProductDefintionWithID(std::string_view productCode);
};
