/*
 * Runs a shop that sells for coins: a category fills the list, an item opens the sale panel, and
 * the buy button makes the deal. productToBuy links these steps, being null while the player
 * browses and set while a sale is open. Categories and items are ignored during a sale. SetSale
 * opens and ends it, and prices and totals come from a Merchant made afresh for the current save.
 */
#include "game/menus/older/ManagerShop.h"

#include <algorithm>

#include "engine/core/Text.h"
#include "engine/scene/Canvas.h"
#include "game/foundation/assets/Cache.h"
#include "game/menus/ChildViews.h"
#include "game/save/SaveData.h"
#include "game/ui/parts/Panel.h"

namespace {

// This screen knows neither buyers nor friendship nor vouchers.
Merchant ForCoins() {
    // Static, so that the empty shop outlives every Merchant made from it.
    static const DatabaseShops::Entry plainShop;
    return {plainShop, *SaveData::current, Merchant::Vouchers::Ignored};
}

}  // namespace

void ManagerShop::Declare(Fields<ManagerShop>& fields) {
    fields("itemScrollView", &ManagerShop::itemScrollView);
    fields("categoryButtons", &ManagerShop::categoryButtons);
    fields("itemsWindowRT", &ManagerShop::itemsWindowRT);
    fields("noItemsWindow", &ManagerShop::noItemsWindow);
    fields("salesWindowRT", &ManagerShop::salesWindowRT);
    fields("terrainDisplay", &ManagerShop::terrainDisplay);
    fields("terrainCitySprite", &ManagerShop::terrainCitySprite);
    fields("terrainWildSprite", &ManagerShop::terrainWildSprite);
    fields("buyButtonCostLabel", &ManagerShop::buyButtonCostLabel);
    fields("buyCounterLabel", &ManagerShop::buyCounterLabel);
    fields("fader", &ManagerShop::fader);
    fields.Action("PlusButtonPressed", &ManagerShop::PlusButtonPressed);
    fields.Action("MinusButtonPressed", &ManagerShop::MinusButtonPressed);
    fields.Action("BuyButtonPressed", &ManagerShop::BuyButtonPressed);
    fields.Action("CloseButtonPressed", &ManagerShop::CloseButtonPressed);
}

void ManagerShop::Open(const std::string& shopID) {
    shopData = DatabaseShops::GetEntry(shopID);
    if (shopData == nullptr) return CloseAsUnknown("shop", shopID);
    terrainDisplay->SetSprite(shopData->city ? terrainCitySprite : terrainWildSprite);
    BindNames(*categoryButtons, [this](const std::string& name) { CategoryButtonPressed(name); });
    CategoryButtonPressed("consumable");
    fader->FadeIn(0.5f, Black);
}

void ManagerShop::CategoryButtonPressed(const std::string& name) {
    const std::string category = CategoryOf(name);
    // Changing the category during a sale would replace the list behind the panel. Names that
    // CategoryOf doesn't know are ignored.
    if (productToBuy != nullptr || category.empty()) return;
    std::vector<const Merchant::Product*> products;
    for (const Merchant::Product& product : shopData->products) {
        // Pointers into the shop's own list, so they stay valid in the callbacks below, which copy
        // the vector.
        if (Text::EqualsIgnoringCase(product.data->category, category)) products.push_back(&product);
    }
    noItemsWindow->SetActive(products.empty());
    const auto fill = [products](Object& row, size_t i) {
        const DatabaseItems::Entry& item = *products[i]->data;
        ChildViews::SetIcon(row, "icon", Cache::GetItemIconSprite(item));
        ChildViews::SetText(row, "right/name", Text::Upper(item.id));
        ChildViews::SetText(row, "right/owned",
                            fmt::format("Owned: {}", SaveData::current->inventory.GetQuantity(&item)));
        ChildViews::SetText(row, "right/price", std::to_string(ForCoins().Price(*products[i])));
    };
    FillList(*itemScrollView, products.size(), fill, [this, products](size_t i) { ItemButtonPressed(*products[i]); });
}

void ManagerShop::ItemButtonPressed(const Merchant::Product& product) {
    if (productToBuy == nullptr) SetSale(&product);
}

// None ends it.
void ManagerShop::SetSale(const Merchant::Product* product) {
    // Set before SetAmount, which works out the cost from it. With null the cost label shows 0.
    productToBuy = product;
    SetAmount(1);
    Panel::Show(*salesWindowRT, product != nullptr);
    Panel::Dim(*itemsWindowRT, product != nullptr ? 0.7f : 1);
    // The list stays visible but dimmed during a sale, and takes no touches until the sale ends.
    itemsWindowRT->Get<Group>()->SetBlocksTouches(product == nullptr);
}

void ManagerShop::SetAmount(int32_t amount) {
    // The amount stops at both ends: minus at 1 leaves 1, and plus at the largest amount changes
    // nothing.
    amountToBuy = std::clamp(amount, 1, Merchant::LargestAmount);
    buyCounterLabel->SetText(std::to_string(amountToBuy));
    buyButtonCostLabel->SetText(std::to_string(Total()));
}

int64_t ManagerShop::Total() const {
    // With no sale open the total is 0, which also keeps BuyButtonPressed from dereferencing a
    // null product.
    return productToBuy != nullptr ? ForCoins().Total(*productToBuy, amountToBuy) : 0;
}

void ManagerShop::BuyButtonPressed() {
    // Returns with the sale still open, so the player can lower the amount and try again.
    if (Total() > SaveData::current->wallet.coins) return Tell("You don't have enough coins!");
    if (Total() > 0) {
        Tell(ForCoins().Deal(*productToBuy, amountToBuy) ? "Purchase successful!" : "Could not process purchase!");
        // The numbers owned may have changed with the deal, so the rows need to be refreshed.
        itemScrollView->Changed();
    }
    // Comes after the deal because it clears productToBuy. A failed deal ends the sale as well.
    SetSale(nullptr);
}

void ManagerShop::CloseButtonPressed() {
    // During a sale the button goes back to the list, and a second press leaves the shop.
    if (productToBuy != nullptr) return SetSale(nullptr);
    // The flag is set by the first press, so further ones during the fade don't start another.
    if (!std::exchange(LEAVING_SCENE, true)) fader->FadeOut(0.5f, Black, [this] { Close(); });
}
