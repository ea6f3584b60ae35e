/*
 * Declares the state of a shop screen: the shop's entry, the product on sale in the window and the
 * amount wanted of it, beside the widgets that present them. The plus and minus buttons don't
 * write amountToBuy themselves, but hand the wanted amount to SetAmount.
 */
#pragma once

#include "engine/text/Label.h"
#include "game/menus/older/OlderScreen.h"
#include "game/menus/shops/Merchant.h"

// The older shop: a merchant's goods by category, all of them for coins.
class ManagerShop : public Registered<ManagerShop, OlderScreen> {
  public:
    static void Declare(Fields<ManagerShop>& fields);

    void Open(const std::string& shopID) override;
    void CategoryButtonPressed(const std::string& name);
    void ItemButtonPressed(const Merchant::Product& product);
    // From an amount of 1, plus asks for 2 and minus for 0; neither bounds the value before
    // passing it on.
    void PlusButtonPressed() { SetAmount(amountToBuy + 1); }
    void MinusButtonPressed() { SetAmount(amountToBuy - 1); }
    void BuyButtonPressed();
    void CloseButtonPressed();

    const DatabaseShops::Entry* shopData = nullptr;
    const Merchant::Product* productToBuy = nullptr;  // while the sales window is open
    int32_t amountToBuy = 1;

    Ref<ListView> itemScrollView;
    Ref<Object> categoryButtons, itemsWindowRT, noItemsWindow, salesWindowRT;
    Ref<Image> terrainDisplay;
    SpritePtr terrainCitySprite, terrainWildSprite;
    Ref<Label> buyButtonCostLabel, buyCounterLabel;
    Ref<FaderLayer> fader;

  private:
    void SetAmount(int32_t amount);
    int64_t Total() const;
    void SetSale(const Merchant::Product* product);
};
