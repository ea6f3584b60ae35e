/*
 * Declares a shop screen that is opened by a shop's id and driven frame by frame through
 * UpdateControl. One enum names the stage the screen is in; cursor, amount and chosen product are
 * fields beside it, so the private steps for the list, the amount and the yes-or-no box share them
 * instead of passing them along. Whether the player buys or sells, and in which currency, is read
 * from the shop's entry on each question and not kept in flags of its own.
 */
#pragma once

#include <vector>

#include "game/menus/EventScreen.h"
#include "game/menus/shops/Merchant.h"
#include "game/ui/lists/OSAUIShop.h"
#include "game/ui/parts/PoseChange.h"
#include "game/ui/parts/ScreenDialogs.h"
#include "game/ui/UIVisor.h"
#include "game/ui/widgets/WidgetCategoriesItems.h"

// A merchant's counter. The player picks a product and an amount and agrees to the price: he buys for coins or for
// friendship points, or sells his shards, whichever the shop is for.
class UIShop : public Registered<UIShop, EventScreen> {
  public:
    static void Declare(Fields<UIShop>& fields);

    void Open(const std::string& shopID) override;
    void UpdateControl() override;

    enum class State {
        Transitioning,
        BrowsingItems,
        ChoosingAmount,
        ConfirmingPurchase,
        ConfirmationPopup,
        DisabledPopup
    };
    // A new screen starts in transition, with an amount of one and nothing picked.
    State currentState = State::Transitioning;
    int32_t cursorIndex = 0;
    int32_t amountToBuy = 1;
    int32_t confirmationCursorIndex = 1;  // 1: yes, 0: no
    // Not owned, and null at first: it may only be followed once a product has been picked.
    const Merchant::Product* productToBuy = nullptr;

    Ref<Canvas> _canvasScalerMain;
    Ref<Image> backgroundDisplay, body;
    Ref<WidgetCategoriesItems> categories;
    Ref<Object> itemsWindow, quantityWindow, platform, noItemsNotice;
    Ref<Label> labelPrompt, labelBuyWindowTitle;
    Ref<OSAUIShop> osa_items;
    SpritePtr itemSlotRegular, itemSlotHighlighted;
    Ref<UITransformStateStorage> state_showing, state_hidden, state_confirmation;

    Ref<Label> toBuyQuantityLabel, toBuyOwnedLabel, toBuyPriceLabel;
    Ref<Image> toBuyIcon;
    Ref<Object> mobileQuantityLeft, mobileQuantityRight, mobilePurchaseButton;
    Ref<Object> confirmationBox, confirmYes, confirmNo, confirmCursor;
    std::vector<SpritePtr> confirmationSprites;  // plain and chosen

    Ref<Object> _boxCoins;
    Ref<Label> labelCoins;
    Ref<Image> _displayCurrencyLarge;
    SpritePtr _iconCurrencyFriendshipLarge, _iconCurrencyFriendshipSmall;

  private:
    // The screen doesn't remove itself: it hands itself to the map's screens, which do the
    // closing.
    void RequestClose(MapScreens& screens) override { screens.ShopRequestsClose(*this); }
    Merchant Rules() const;
    // Named from the player's side, while the entry's flag is from the shop's: where the shop is
    // the buyer, the player sells.
    bool isSELLING() const { return shop_->isBuyer; }
    bool isFRIENDSHIP() const { return shop_->isFriendship; }
    Vec2 yOffsetForItemsWindow() const;

    // Coming and going
    void Initialize();
    void SuitPhone();
    void Enter();
    void BeginBrowsing();
    void Hide();
    void RefreshCoins();

    // The list
    void PopulateShop();
    void ShowListHints();
    void UpdateBrowsing();
    void MoveCursor(int32_t to);
    void SetListUsable(bool isUsable);
    void Pick();

    // The amount
    void OpenAmountWindow();
    void UpdateAmount();
    void RefreshToBuyWindow();
    void CloseAmountWindow();
    void ShowPurchaseButton(bool isShown);

    // Yes or no
    void OpenConfirmation();
    void UpdateConfirmation();
    void RefreshConfirmationIndex();
    void CancelConfirmation();
    PoseChange DismissBox(Vec2 amountPlace, Vec2 platformPlace);
    PoseChange SlideBackToAmount();
    void ChooseAmountAgain(float backButtonSeconds);
    void MakeDeal();
    void Refuse();
    void SlideBackToList();

    // Not owned. isSELLING() and isFRIENDSHIP() follow it without a check, so it has to be set
    // before either is asked.
    const DatabaseShops::Entry* shop_ = nullptr;
    Ref<UIVisor> visor;
    ScreenDialogs confirmation{*this};
};
