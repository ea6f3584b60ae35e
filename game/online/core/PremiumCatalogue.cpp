/*
 * Builds the list of premium products once, from a table of boxes and a table of items. Each row
 * becomes a definition with its store ids, its lines of text and a function that credits one
 * purchase to a save. Boxes are credited through `LumoboxCredit`, items go straight into the
 * inventory. Lookups return pointers into that one list, which stay valid because it is never
 * changed.
 */
#include "game/online/core/PremiumCatalogue.h"

#include <fmt/format.h>

#include <algorithm>

#include "game/core/GameStrings.h"
#include "game/online/core/LumoboxCredit.h"
#include "game/save/SaveData.h"

namespace {

using Box = Algorithms::LumoboxType;
using Category = PremiumShopCategory;

constexpr std::string_view ApplicationID = "com.quibinteractive.lumoran.sundermoor";
constexpr const char* ProductTexts = "ui-patch-113/premium-products";

// The code and the store's name are separate, as they can differ: "box_gold_5_plus_1" is
// "box_golden_5_plus_1" in the store. Neither may be derived from the other.
struct BoxPack {
    std::string_view code, storeName;
    int32_t titleLine;
    Box type;
    size_t count;
};
// The count includes the extra boxes, so "10_plus_3" has 13. Title lines are two apart because the
// description is on the line after each title.
constexpr BoxPack BoxPacks[] = {
    {"box_silver_1", "box_silver_single", 15, Box::SILVER, 1},
    {"box_silver_5_plus_1", "box_silver_5_plus_1", 17, Box::SILVER, 6},
    {"box_silver_10_plus_3", "box_silver_10_plus_3", 19, Box::SILVER, 13},
    {"box_gold_1", "box_gold_single", 21, Box::GOLD, 1},
    {"box_gold_5_plus_1", "box_golden_5_plus_1", 23, Box::GOLD, 6},
    {"box_gold_10_plus_3", "box_golden_10_plus_3", 25, Box::GOLD, 13},
    {"box_cosmic_1", "box_cosmic_single", 27, Box::COSMIC, 1},
    {"box_cosmic_5_plus_1", "box_cosmic_5_plus_1", 29, Box::COSMIC, 6},
    {"box_cosmic_10_plus_3", "box_cosmic_10_plus_3", 31, Box::COSMIC, 13},
};

struct ItemPack {
    std::string_view code;
    Category category;
    int32_t titleLine;
    std::string_view item;
    int32_t count;
    // A row that leaves this out is known to the store by its code; only "lumotrap_gold_1" has
    // another name. It has to stand after `code`, since members are filled in their order.
    std::string_view storeName = code;
};
constexpr ItemPack ItemPacks[] = {
    {"core_synergy_max", Category::CORES, 94, "core-synergy-max", 1},
    {"core_synergy_max_5_plus_1", Category::CORES, 96, "core-synergy-max", 6},
    {"core_destruction_max", Category::CORES, 70, "core-destruction-max", 1},
    {"core_destruction_max_5_plus_1", Category::CORES, 72, "core-destruction-max", 6},
    {"core_protection_max", Category::CORES, 74, "core-protection-max", 1},
    {"core_protection_max_5_plus_1", Category::CORES, 76, "core-protection-max", 6},
    {"core_experience_max", Category::CORES, 90, "core-experience-max", 1},
    {"core_experience_max_5_plus_1", Category::CORES, 92, "core-experience-max", 6},
    {"core_vitality_max", Category::CORES, 78, "core-vitality-max", 1},
    {"core_vitality_max_5_plus_1", Category::CORES, 80, "core-vitality-max", 6},
    {"core_greed_max", Category::CORES, 98, "core-greed-max", 1},
    {"core_greed_max_5_plus_1", Category::CORES, 100, "core-greed-max", 6},
    {"core_stamina_max", Category::CORES, 82, "core-stamina-max", 1},
    {"core_stamina_max_5_plus_1", Category::CORES, 84, "core-stamina-max", 6},
    {"core_immunity_max", Category::CORES, 86, "core-immunity-max", 1},
    {"core_immunity_max_5_plus_1", Category::CORES, 88, "core-immunity-max", 6},
    {"lumotrap_gold_1", Category::TRAPS, 38, "lumotrap-golden", 1, "lumotrap_gold_single"},
    {"lumotrap_gold_5_plus_1", Category::TRAPS, 40, "lumotrap-golden", 6},
    {"lumotrap_gold_10_plus_3", Category::TRAPS, 42, "lumotrap-golden", 13},
    {"lumotrap_gold_15_plus_5", Category::TRAPS, 44, "lumotrap-golden", 20},
    {"berry_growth_5_plus_1", Category::BERRIES, 59, "special-berry-growth", 6},
    {"berry_growth_10_plus_3", Category::BERRIES, 61, "special-berry-growth", 13},
    {"berry_growth_20_plus_5", Category::BERRIES, 63, "special-berry-growth", 25},
    {"berry_perfect_10_plus_5", Category::BERRIES, 53, "food-perfect", 15},
    {"berry_perfect_20_plus_10", Category::BERRIES, 55, "food-perfect", 30},
    {"berry_perfect_30_plus_15", Category::BERRIES, 57, "food-perfect", 45},
};

// A template because the two kinds of pack share the names of these members but no base. The
// category is passed in, as a `BoxPack` has none.
template <class Pack>
PremiumProductDefinition Define(const Pack& pack, Category category, PremiumProductDefinition::CreditPurchase credit) {
    const std::string id = fmt::format("{}.{}", ApplicationID, pack.storeName);
    return {.code = std::string(pack.code),
            .id_IOS = id,
            .id_ANDROID = id,
            .titleLocalization = {ProductTexts, pack.titleLine},
            .descriptionLocalization = {ProductTexts, pack.titleLine + 1},
            .hasOddsTable = category == Category::BOXES,
            .category = category,
            .OnCreditPurchase = std::move(credit)};
}

std::vector<PremiumProductDefinition> DefineAll() {
    std::vector<PremiumProductDefinition> products;
    for (const BoxPack& pack : BoxPacks) {
        // The function keeps its own copy of the row. For "box_silver_5_plus_1" it passes on six
        // times `SILVER`, which are credited together or not at all. A missing save is refused
        // there.
        products.push_back(Define(pack, Category::BOXES, [pack](SaveData* save) {
            return LumoboxCredit::CreditLumoboxPurchase(save, std::vector(pack.count, pack.type));
        }));
    }
    for (const ItemPack& pack : ItemPacks) {
        products.push_back(Define(pack, pack.category, [pack](SaveData* save) {
            // The save is tested here because its inventory is used directly. False, also from
            // `AddItem`, means that the purchase was not credited.
            return save != nullptr && save->inventory.AddItem(pack.item, pack.count);
        }));
    }
    return products;
}

}  // namespace

std::string PremiumProductDefinition::LocalizedTitle() const {
    // Looked up at each call, since the definition keeps only the file and the line.
    return GameStrings::Get(titleLocalization.first, titleLocalization.second);
}

std::string PremiumProductDefinition::LocalizedDescription() const {
    return GameStrings::Get(descriptionLocalization.first, descriptionLocalization.second);
}

const std::vector<PremiumProductDefinition>& PremiumCatalogue::PremiumProducts() {
    // Made at the first call, so other code may ask for it at any time, even while globals are
    // still being set up.
    static const std::vector<PremiumProductDefinition> products = DefineAll();
    return products;
}

const PremiumProductDefinition* PremiumCatalogue::FindPremiumProductDefintionWithID(std::string_view productCode) {
    const auto& products = PremiumProducts();
    // Compares the code, not the store's id: "box_gold_5_plus_1" is found, "box_golden_5_plus_1"
    // is not. An unknown code gives null, which callers have to test, as `LocalStore::MetadataOf`
    // does.
    const auto found = std::ranges::find(products, productCode, &PremiumProductDefinition::code);
    return found == products.end() ? nullptr : &*found;
}
