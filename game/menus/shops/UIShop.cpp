/*
 * Runs a shop that sells goods for coins, buys the player's own, or trades for the friendship
 * currency. UpdateControl gives each frame to the handler for currentState, and Transitioning
 * keeps choices out while pieces slide or the list steps. The path leads from the list to the
 * amount, to yes or no, and to a popup that ends back in the list or, when refused, at the amount.
 * Pick sets productToBuy, which the later stages dereference. Prices, limits and the deal come
 * from the Merchant that Rules builds over the shop entry and the current save.
 */
#include "game/menus/shops/UIShop.h"

#include <algorithm>

#include "engine/core/Text.h"
#include "engine/input/BusyMoment.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/foundation/assets/Cache.h"
#include "game/foundation/audio/SFX.h"
#include "game/foundation/input/ManagerInput.h"
#include "game/menus/ChildViews.h"
#include "game/save/SaveData.h"
#include "game/ui/parts/AmountInput.h"
#include "game/ui/parts/Panel.h"
#include "game/ui/parts/ScreenInput.h"
#include "game/ui/parts/SecondTap.h"
#include "game/ui/parts/Upcoming.h"
#include "game/ui/screen/ServiceMobile.h"
#include "game/ui/widgets/IconDisplay.h"

namespace {

using Activation = UITransformStateStorage::Activation;

constexpr const char* ShopTexts = "ui/shop";
// Line numbers within ShopTexts; names without a number count on, so HintLeave is 10, Sell is 14
// and TooFewItems is 18.
enum ShopLine {
    TitleBuy = 1,
    HintBuy,
    HintLeaveAmount,
    PromptBuy,
    Owned,
    Price,
    HintUp,
    HintDown,
    HintPick,
    HintLeave,
    PromptSell = 13,
    Sell,
    TooFewCoins = 17,
    TooFewItems
};

constexpr int ShopVisorOrder = 3;
constexpr int32_t ShardCategory = 3, FriendshipCategory = 1;
constexpr Vec2 PlatformRise{0, 150};  // makes room for the amount
constexpr Vec2 BesideButton{-185, 0};
constexpr float ProductIconSize = 100;
constexpr float WaitingGoodsAlpha = 0.5f;
// Used twice in Enter, for filling the list and for letting its window appear, so that the window
// is not seen before it has rows.
constexpr double SecondsUntilFilled = 0.1;
constexpr float RowAtTheTop = 0.14f;  // of the list, for the middle of a row that shows whole

// The amount is 64 bits wide because the totals of a deal are.
std::string WithAmount(std::string_view file, int line, int64_t amount) {
    return Text::Replace(GameStrings::Get(file, line), "[amount]", std::to_string(amount));
}

}  // namespace

void UIShop::Declare(Fields<UIShop>& fields) {
    fields("_canvasScalerMain", &UIShop::_canvasScalerMain);
    fields("backgroundDisplay", &UIShop::backgroundDisplay);
    fields("body", &UIShop::body);
    fields("categories", &UIShop::categories);
    fields("itemsWindow", &UIShop::itemsWindow);
    fields("quantityWindow", &UIShop::quantityWindow);
    fields("platform", &UIShop::platform);
    fields("noItemsNotice", &UIShop::noItemsNotice);
    fields("labelPrompt", &UIShop::labelPrompt);
    // May be absent from the layout, so RefreshToBuyWindow tests it before use.
    fields("labelBuyWindowTitle", &UIShop::labelBuyWindowTitle).Optional();
    fields("osa_items", &UIShop::osa_items);
    fields("itemSlotRegular", &UIShop::itemSlotRegular);
    fields("itemSlotHighlighted", &UIShop::itemSlotHighlighted);
    fields("state_showing", &UIShop::state_showing);
    fields("state_hidden", &UIShop::state_hidden);
    fields("state_confirmation", &UIShop::state_confirmation);
    fields("toBuyQuantityLabel", &UIShop::toBuyQuantityLabel);
    fields("toBuyOwnedLabel", &UIShop::toBuyOwnedLabel);
    fields("toBuyPriceLabel", &UIShop::toBuyPriceLabel);
    fields("toBuyIcon", &UIShop::toBuyIcon);
    fields("mobileQuantityLeft", &UIShop::mobileQuantityLeft);
    fields("mobileQuantityRight", &UIShop::mobileQuantityRight);
    fields("mobilePurchaseButton", &UIShop::mobilePurchaseButton);
    fields("confirmationBox", &UIShop::confirmationBox);
    fields("confirmYes", &UIShop::confirmYes);
    fields("confirmNo", &UIShop::confirmNo);
    fields("confirmCursor", &UIShop::confirmCursor);
    // Exactly two, since RefreshConfirmationIndex picks with a bool: 0 for the plain button, 1 for
    // the chosen one.
    fields("confirmationSprites", &UIShop::confirmationSprites).Count(2, 2);
    fields("_boxCoins", &UIShop::_boxCoins);
    fields("labelCoins", &UIShop::labelCoins);
    fields("_displayCurrencyLarge", &UIShop::_displayCurrencyLarge);
    fields("_iconCurrencyFriendshipLarge", &UIShop::_iconCurrencyFriendshipLarge);
    fields("_iconCurrencyFriendshipSmall", &UIShop::_iconCurrencyFriendshipSmall);
}

Merchant UIShop::Rules() const {
    // Dereferences shop_, so it must not be called before Open has found the entry.
    return {*shop_, *SaveData::current};
}

// The list of a friendship shop takes the place of the categories.
Vec2 UIShop::yOffsetForItemsWindow() const {
    // Enter and Hide both add this to the stored place, so the list leaves along the line on which
    // it came.
    return {0, isFRIENDSHIP() ? 100.0f : 0.0f};
}

void UIShop::UpdateControl() {
    switch (currentState) {
        case State::Transitioning:
            // A step through the list also counts as Transitioning, so presses made while it
            // scrolls are postponed; presses during the other slides are not.
            if (osa_items->List().IsScrolling()) BusyMoment::PostponePresses();
            return;
        case State::BrowsingItems:
            return UpdateBrowsing();
        case State::ChoosingAmount:
            return UpdateAmount();
        case State::ConfirmingPurchase:
            return UpdateConfirmation();
        case State::ConfirmationPopup:
        case State::DisabledPopup:
            confirmation.UpdateControl();
    }
}

// --- Coming and going

void UIShop::Open(const std::string& shopID) {
    shop_ = DatabaseShops::GetEntry(shopID);
    // Has to come before everything else, as the loop below and Rules both dereference the entry.
    if (shop_ == nullptr) return CloseAsUnknown("shop", shopID);
    for (const Merchant::Product& product : shop_->products) Upcoming::Icon(product.data, upcoming_);
    Initialize();
    RefreshCoins();
    SuitPhone();
    Enter();
    ShowListHints();
    ScreenInput::ShowBackButton(0.2f);
    SFX::Play("p1-ui-shop-open");
}

void UIShop::Initialize() {
    visor = UIVisor::Open(Owner(), ShopVisorOrder, "inventory", ShopTexts, isSELLING() ? Sell : TitleBuy);
    confirmation.secondsToClose = 0.35f;
    body->SetEnabled(false);
    labelPrompt->SetText(GameStrings::Get(ShopTexts, isSELLING() ? PromptSell : PromptBuy));
    mobilePurchaseButton->SetActive(Configuration::IsGameplayPlatformMobile());
    ChildViews::SetText(*mobilePurchaseButton, "label", GameStrings::Get(ShopTexts, isSELLING() ? Sell : HintBuy));
    // Set before the cursor is refreshed or a category locked, so the handler is in place by then.
    // Each change of category fills the list anew.
    categories->action_categoryChanged = [this] { PopulateShop(); };
    categories->RefreshCursor();
    // Selling and friendship shops offer no choice of category. Selling keeps the locked one in
    // sight, while a friendship shop makes the categories invisible and puts its list there.
    if (isSELLING()) {
        categories->Lock(ShardCategory);
    } else if (isFRIENDSHIP()) {
        categories->Lock(FriendshipCategory);
        categories->group->SetAlpha(0);
    }
    if (!isFRIENDSHIP()) return;
    _displayCurrencyLarge->SetSprite(_iconCurrencyFriendshipLarge);
    platform->GetOrAdd<Group>().SetAlpha(0);
}

void UIShop::SuitPhone() {
    const ServiceMobile::ResolutionProfile* profile = ServiceMobile::PhoneProfile();
    if (profile == nullptr) return;
    // A negative ratio means that the profile leaves the scale alone, while 0 is applied. For the
    // coins box below, a position of zero means the same.
    if (profile->shopCanvasScalingRatio >= 0) _canvasScalerMain->ScaleToMatch(profile->shopCanvasScalingRatio);
    if (profile->shopCoinsBoxPosition != Vec2{}) _boxCoins->Rect().SetPosition(profile->shopCoinsBoxPosition);
}

void UIShop::Enter() {
    currentState = State::Transitioning;
    backgroundDisplay->SetColor({0, 0, 0, 0});
    PoseChange::Put(*state_hidden, {categories, itemsWindow, platform});
    // These two start out deactivated as well as out of place, because neither is needed until a
    // product is picked.
    PoseChange::Put(*state_hidden, {quantityWindow, confirmationBox}, Activation::Deactivate);
    Panel::Appear(*itemsWindow, Panel::Briefly, SecondsUntilFilled);
    // The offset is no part of the stored states, so the list gets a Move to a computed place
    // where the other pieces use StateMove.
    const Vec2 listPlace = state_showing->GetAnchoredPosition(*itemsWindow) + yOffsetForItemsWindow();
    PoseChange(*this)
        .StateMove(*state_showing, {categories}, 0.6, 0.1)
        .StateMove(*state_showing, {platform}, 0.6, 0.2)
        .Insert(0, Tween::Fade(*backgroundDisplay, 0.8f, 0.9))
        .Insert(0, Tween::Move(*itemsWindow, listPlace, 0.6))
        .CallAt(SecondsUntilFilled, [this] { PopulateShop(); })
        .CallAt(1, [this] { BeginBrowsing(); });
}

void UIShop::BeginBrowsing() {
    // Asked once the shop has slid in. If shops are disabled the list never becomes usable, and
    // the popup's end leads straight to Hide.
    const bool isForbidden = SaveData::current->custom.ShouldDisableShops();
    currentState = isForbidden ? State::DisabledPopup : State::BrowsingItems;
    if (!isForbidden) return;
    confirmation.secondsToClose = 0.3f;
    confirmation.Tell(GameStrings::Get("ui-patch-112/custom-shop", 2), {.then = [this] { Hide(); }});
}

void UIShop::Hide() {
    currentState = State::Transitioning;
    Panel::Leave(*_boxCoins);
    if (visor) visor->Hide();
    // The list needs its offset here too, hence a Move beside the StateMove of the others. Its
    // rows are cleared at 0.6, after the half-second slide, so it does not go blank while still in
    // view.
    const Vec2 listPlace = state_hidden->GetAnchoredPosition(*itemsWindow) + yOffsetForItemsWindow();
    PoseChange(*this)
        .StateMove(*state_hidden, {categories, platform}, 0.5)
        .Insert(0, Tween::Fade(*backgroundDisplay, 0, 0.5))
        .Insert(0, Tween::Move(*itemsWindow, listPlace, 0.5))
        .CallAt(0.6, [this] {
            osa_items->SetItems({});
            Close();
        });
    SFX::PlayGenericMenuClose();
    ScreenInput::HideBackButton(0.3f);
}

void UIShop::RefreshCoins() {
    labelCoins->SetText(std::to_string(Rules().GetCurrentCurrencyAmount()));
}

// --- The list

// With the cursor on the first row.
void UIShop::PopulateShop() {
    const Merchant merchant = Rules();
    // Back to 0 to agree with the rows below: rows.empty() is true just for the first one pushed,
    // which is thereby the marked row.
    cursorIndex = 0;
    std::vector<MyListItemModel> rows;
    for (const Merchant::Product* product : merchant.Offer(categories->GetCategory())) {
        rows.push_back({product, rows.empty(), itemSlotRegular, itemSlotHighlighted, merchant.Price(*product),
                        isFRIENDSHIP() ? _iconCurrencyFriendshipSmall : nullptr});
    }
    noItemsNotice->SetActive(rows.empty());
    osa_items->SetItems(std::move(rows));
    osa_items->List().JumpTo(0);
}

void UIShop::ShowListHints() {
    if (!visor) return;
    visor->SetBottomBlocks({{"UP", {ShopTexts, HintUp}},
                            {"DOWN", {ShopTexts, HintDown}},
                            {"A", {ShopTexts, HintPick}},
                            {"B", {ShopTexts, HintLeave}}});
}

void UIShop::UpdateBrowsing() {
    // With an empty list, confirm does nothing, back still leaves, and a step falls through to the
    // categories, so the player can get out of an empty category.
    const bool hasRows = !osa_items->Data.empty();
    const int tapped = ScreenInput::TappedRow(*osa_items, &MyListItemViewsHolder::root);
    if (tapped >= 0) {
        // A tap selects the row and picks it in the same frame; the state is not held back for
        // this scroll.
        MoveCursor(tapped);
        osa_items->ScrollTo(tapped, {.viewAt = RowAtTheTop});
    }
    if (tapped >= 0 || ScreenInput::Confirm()) {
        if (hasRows) Pick();
    } else if (ScreenInput::Back()) {
        Hide();
    } else if (const int step = ScreenInput::ListStep(); step != 0 && hasRows) {
        MoveCursor(cursorIndex + step);
        SFX::PlayGenericCursorMove();
        // No choice is taken until the scroll reports that it is done, which keeps the cursor and
        // the visible rows together when steps follow quickly.
        currentState = State::Transitioning;
        osa_items->ScrollTo(cursorIndex, {.done = [this] { currentState = State::BrowsingItems; }});
    } else if (!isSELLING()) {
        categories->UpdateControl();
    }
}

void UIShop::MoveCursor(int32_t to) {
    // Keeps the index that Select returns and not the one asked for, so a step past either end
    // needs no check by the caller.
    cursorIndex = osa_items->Select(to);
}

// With the categories above it, where there is a choice of them.
void UIShop::SetListUsable(bool isUsable) {
    Panel::Dim(*itemsWindow, isUsable ? 1 : WaitingGoodsAlpha);
    if (isSELLING() || isFRIENDSHIP()) return;
    isUsable ? categories->ActivateControl() : categories->DeactivateControl(WaitingGoodsAlpha);
}

void UIShop::Pick() {
    // Needs at least one row, which UpdateBrowsing makes sure of.
    productToBuy = osa_items->Data[static_cast<size_t>(cursorIndex)].product;
    // At least one can be traded past this point, so the amount window may open with 1. Otherwise
    // the popup explains and the list takes over again.
    if (Rules().MostOf(*productToBuy) > 0) return OpenAmountWindow();
    currentState = State::ConfirmationPopup;
    confirmation.Tell(GameStrings::Get(ShopTexts, TooFewItems),
                      {.then = [this] { currentState = State::BrowsingItems; }});
}

// --- The amount

void UIShop::OpenAmountWindow() {
    currentState = State::Transitioning;
    SetListUsable(false);
    amountToBuy = 1;
    // Reads productToBuy and amountToBuy, so both must be set by now.
    RefreshToBuyWindow();
    ShowPurchaseButton(true);
    // Puts the platform at its normal place, from which it then rises by PlatformRise: from a
    // height of 20, say, to 170. The rise ends at 0.6, before input opens at 0.7.
    PoseChange::Put(*state_showing, {platform});
    PoseChange::Put(*state_hidden, {quantityWindow});
    PoseChange(*this)
        .StateMove(*state_showing, {quantityWindow}, 0.5)
        .Insert(0.1, Tween::Move(*platform, state_showing->GetAnchoredPosition(*platform) + PlatformRise, 0.5))
        .CallAt(0.7, [this] { currentState = State::ChoosingAmount; });
    if (visor)
        visor->SetBottomBlocks({{"A", {ShopTexts, isSELLING() ? Sell : HintBuy}}, {"B", {ShopTexts, HintLeaveAmount}}});
    SFX::PlayGenericSelect();
    ScreenInput::ShowBackButton(0.2f);
}

void UIShop::UpdateAmount() {
    if (ScreenInput::Confirm() || ScreenInput::Tapped(mobilePurchaseButton)) return OpenConfirmation();
    if (ScreenInput::Back()) return CloseAmountWindow();
    const int step = AmountInput::Step(mobileQuantityLeft.Get(), mobileQuantityRight.Get());
    if (step == 0) return;
    // Held between 1 and the most that can be traded: with a limit of 12, 9 plus a step of 10
    // gives 12, and 3 minus 10 gives 1. The lower bound is applied last, so the amount stays at 1
    // even if the limit were 0.
    amountToBuy = std::max(std::min(amountToBuy + step, Rules().MostOf(*productToBuy)), 1);
    RefreshToBuyWindow();
}

void UIShop::RefreshToBuyWindow() {
    const DatabaseItems::Entry& item = *productToBuy->data;
    IconDisplay::Show(*toBuyIcon, Cache::GetItemIconSprite(item), ProductIconSize);
    toBuyOwnedLabel->SetText(WithAmount(ShopTexts, Owned, SaveData::current->inventory.GetQuantity(&item)));
    // The sprite tag draws the currency's icon within the label, right after the number.
    const char* currency = isFRIENDSHIP() ? " <sprite=2>" : " <sprite=0>";
    toBuyPriceLabel->SetText(WithAmount(ShopTexts, Price, Rules().Total(*productToBuy, amountToBuy)) + currency);
    toBuyQuantityLabel->SetText(std::to_string(amountToBuy));
    if (labelBuyWindowTitle) labelBuyWindowTitle->SetText(Text::Upper(item.GetLocalizedSingularName()));
}

void UIShop::CloseAmountWindow() {
    currentState = State::Transitioning;
    SetListUsable(true);
    // From here until the next Pick there is no product, so nothing that reads it, such as
    // RefreshToBuyWindow, may run. The state set above keeps UpdateAmount away meanwhile.
    productToBuy = nullptr;
    amountToBuy = 1;
    PoseChange(*this)
        .StateMove(*state_hidden, {quantityWindow}, 0.2)
        .StateMove(*state_showing, {platform}, 0.2, 0.1)
        .CallAt(0.35, [this] { currentState = State::BrowsingItems; });
    ShowListHints();
    SFX::PlayGenericBack();
    ScreenInput::ShowBackButton(0.2f);
}

// It keeps its place, and the price beside it too.
void UIShop::ShowPurchaseButton(bool isShown) {
    // An invisible button cannot start a purchase during the question, because its taps are read
    // in UpdateAmount alone.
    Panel::Dim(*mobilePurchaseButton, isShown ? 1 : 0);
}

// --- Yes or no

void UIShop::OpenConfirmation() {
    currentState = State::Transitioning;
    if (isSELLING()) {
        PoseChange::Put(*state_confirmation, {confirmationBox});
        SecondTap::Keeps(*confirmNo, *confirmYes);
    }
    PoseChange::Put(*state_hidden, {confirmationBox});
    // 1 stands for yes and 0 for no. The question opens on yes, so a second confirm press
    // completes the deal.
    confirmationCursorIndex = 1;
    RefreshConfirmationIndex();
    ShowPurchaseButton(false);
    PoseChange(*this)
        .StateMove(*state_confirmation, {confirmationBox}, 0.25)
        .StateMove(*state_confirmation, {quantityWindow}, 0.25, 0.05)
        .StateMove(*state_confirmation, {platform}, 0.25, 0.1)
        .CallAt(0.3, [this] {
            // The button stays until the box has arrived, though back is also read as an input in
            // UpdateConfirmation.
            ScreenInput::HideBackButton();
            currentState = State::ConfirmingPurchase;
        });
    SFX::PlayGenericSelect();
}

void UIShop::UpdateConfirmation() {
    // The order matters: no is first and yes second, so the index of the tapped button is already
    // the cursor's value.
    const int tapped = ScreenInput::TappedOf(std::vector{confirmNo, confirmYes});
    if (tapped >= 0) {
        confirmationCursorIndex = tapped;
        RefreshConfirmationIndex();
    }
    if (tapped >= 0 || ScreenInput::Confirm()) return confirmationCursorIndex == 1 ? MakeDeal() : CancelConfirmation();
    if (ScreenInput::Back()) return CancelConfirmation();
    if (!ScreenInput::Left() && !ScreenInput::Right()) return;
    // Turns 1 into 0 and 0 into 1, so left and right do the same and the cursor wraps round.
    confirmationCursorIndex = 1 - confirmationCursorIndex;
    RefreshConfirmationIndex();
}

void UIShop::RefreshConfirmationIndex() {
    const Ref<Object> chosen = confirmationCursorIndex == 1 ? confirmYes : confirmNo;
    for (const Ref<Object>& button : {confirmYes, confirmNo}) {
        if (Image* image = button->Get<Image>()) image->SetSprite(confirmationSprites[button == chosen]);
        ChildViews::SetColor(*button, "label", button == chosen ? Color{1, 1, 1, 1} : Color{0, 0, 0, 1});
    }
    // The cursor stands 185 to the left of the chosen button: for a button at x 300 it goes to
    // 115.
    confirmCursor->Rect().SetPosition(chosen->Rect().Position() + BesideButton);
    confirmCursor->SetActive(ManagerInput::IsCursorWanted());
}

void UIShop::CancelConfirmation() {
    currentState = State::Transitioning;
    // The slides end by 0.35 at the latest, and the amount is usable again from 0.3. The window
    // still holds the same product and amount.
    SlideBackToAmount().CallAt(0.3, [this] { ChooseAmountAgain(0.1f); });
    SFX::PlayGenericBack();
}

// Takes the box away and moves the other two pieces to the given places. It returns the running
// change so that a caller can add its own step, as CancelConfirmation does; the state is left to
// the caller.
PoseChange UIShop::DismissBox(Vec2 amountPlace, Vec2 platformPlace) {
    PoseChange slides(*this);
    slides.StateMove(*state_hidden, {confirmationBox}, 0.25)
        .DeactivateAt(0.3, {confirmationBox})
        .Insert(0.05, Tween::Move(*quantityWindow, amountPlace, 0.25))
        .Insert(0.1, Tween::Move(*platform, platformPlace, 0.25));
    return slides;
}

PoseChange UIShop::SlideBackToAmount() {
    // The platform goes back to its raised place, since the amount window is open again below it.
    return DismissBox(state_showing->GetAnchoredPosition(*quantityWindow),
                      state_showing->GetAnchoredPosition(*platform) + PlatformRise);
}

void UIShop::ChooseAmountAgain(float backButtonSeconds) {
    currentState = State::ChoosingAmount;
    ShowPurchaseButton(true);
    ScreenInput::ShowBackButton(backButtonSeconds);
}

void UIShop::MakeDeal() {
    // Set before the deal, because success and refusal both end in a dialog that gets its input in
    // this state.
    currentState = State::ConfirmationPopup;
    Merchant merchant = Rules();
    // Worked out before the deal, so the message names the sum as it stood, whatever the deal does
    // to prices or stock.
    const int64_t total = merchant.Total(*productToBuy, amountToBuy);
    if (!merchant.Deal(*productToBuy, amountToBuy)) return Refuse();

    if (isSELLING()) SFX::PlayGenericSelect();
    SFX::Play(isSELLING() ? "money-earn" : "purchase");
    RefreshCoins();
    RefreshToBuyWindow();
    // The purchase may have been the last of its kind, or a voucher that lowers all prices.
    if (merchant.IsSoldOut(*productToBuy)) PopulateShop();
    // Rows keep a copy of their price, so each has to be asked for again; NotifyChanged then makes
    // the list show it.
    for (MyListItemModel& row : osa_items->Data) row.displayPrice = merchant.Price(*row.product);
    osa_items->NotifyChanged();
    confirmation.Tell(
        isSELLING() ? WithAmount("items-patch-1/coins", total == 1 ? 6 : 7, total)
                    : productToBuy->data->GetLocalizedReceive(amountToBuy),
        {.atOnce = [this] { SlideBackToList(); }, .then = [this] { currentState = State::BrowsingItems; }});
}

void UIShop::Refuse() {
    // Selling is tested first because there the goods run short and not the money; the other two
    // cases differ in the currency that is lacking.
    const std::string reason = isSELLING()      ? GameStrings::Get(ShopTexts, TooFewItems)
                               : isFRIENDSHIP() ? GameStrings::Get("ui-patch-200/shop-friendship", 2)
                                                : GameStrings::Get(ShopTexts, TooFewCoins);
    // The return value of SlideBackToAmount is not needed, as the dialog's own end calls
    // ChooseAmountAgain. Product and amount are kept, so the player can try a smaller one.
    confirmation.Tell(reason, {.atOnce = [this] { SlideBackToAmount(); }, .then = [this] { ChooseAmountAgain(0.2f); }});
}

void UIShop::SlideBackToList() {
    SetListUsable(true);
    // Unlike SlideBackToAmount, this sends the amount window out of sight and the platform to its
    // normal place without the rise. The state is not touched here: the dialog's end returns it to
    // the list.
    DismissBox(state_hidden->GetAnchoredPosition(*quantityWindow), state_showing->GetAnchoredPosition(*platform));
    ShowListHints();
    ScreenInput::ShowBackButton(0.3f);
}
