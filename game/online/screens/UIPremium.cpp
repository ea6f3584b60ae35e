/*
 * Runs the premium shop as a state machine on currentState, from waiting for the store through
 * categories, products and product details to a purchase. UpdateControl lets an open dialog go
 * first and then calls the one handler that fits the state; in the other states no handler runs,
 * and a tween, a routine or a dialog sets what comes next. Show goes on at once if the store is
 * ready and otherwise leaves the waiting to WaitForStore. A purchase ends with success, failure or
 * a time-out, each shown in a dialog that leads back to the products. Once a box has been bought,
 * the browsing handlers switch to the scene that opens it.
 */
#include "game/online/screens/UIPremium.h"

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/graphics/Screen.h"
#include "game/core/GameStrings.h"
#include "game/foundation/audio/AudioManager.h"
#include "game/foundation/audio/SFX.h"
#include "game/online/core/OnlineSettings.h"
#include "game/overworld/ManagerMap.h"
#include "game/save/SaveData.h"
#include "game/ui/parts/Panel.h"
#include "game/ui/parts/ScreenInput.h"

namespace {

using Category = PremiumShopCategory;
using Overlay = UICancellationOverlayMobile;

constexpr const char* ShopTexts = "ui-patch-113/premium-shop";
constexpr int Thanks = 21, Failed = 23, NoAnswer = 24, NotNoted = 25, Cancelled = 43, Declined = 44;
constexpr int NoStore = 14;  // in "ui-patch-114/premium-shop"

// In the order of _categoryButtons, since BrowseCategories uses the index of the tapped button
// here: index 2 opens TRAPS.
constexpr Category ButtonCategories[] = {Category::BOXES,   Category::BOOSTERS, Category::TRAPS,
                                         Category::BERRIES, Category::CORES,    Category::OTHER};
// IsAwaited uses the number of a state as the index, so the names must keep the order of State and
// cover all of it.
constexpr std::string_view StateNames[] = {"InitializingIAPs",
                                           "Idle",
                                           "TransitionShow",
                                           "BrowsingCategories",
                                           "TransitioningToProducts",
                                           "TransitioningToProductInfo",
                                           "BrowsingProducts",
                                           "ViewingProductInfo",
                                           "ClosingMenu",
                                           "ProcessingPurchase",
                                           "PurchaseResultPrompt",
                                           "TransitioningToLumoBoxOpeningScene",
                                           "ErrorPrompt"};

// The first limit is for the whole wait, the second for the pause between two attempts to start
// the store within it.
constexpr float SecondsForStore = 10, SecondsBetweenAttempts = 1, SecondsForPurchase = 20;
constexpr double SecondsOfList = 0.15;
constexpr double SecondsOfShade = 0.3;  // a dialog's
constexpr int32_t AddedForUnwrittenLog = 100;

void ShowBackButtonOfCategories() {
    Overlay::Show(Overlay::ButtonPlacement::BOTTOM_RIGHT, 0.15f, nullptr, Overlay::ButtonStyle::REGULAR,
                  Overlay::ButtonSkin::SHOP);
}

// Declined and cancelled payments have texts of their own without a number, and are tested first,
// so they read the same whether or not registering failed. Any other reason shows its number: a
// reason with the value 3 appears as 3, or as 103 when the purchase could not be registered.
std::string ExplainFailure(PremiumStore::Reason reason, bool failedToRegister) {
    if (reason == PremiumStore::Reason::PaymentDeclined) return GameStrings::Get(ShopTexts, Declined);
    if (reason == PremiumStore::Reason::UserCancelled) return GameStrings::Get(ShopTexts, Cancelled);
    const int32_t number = static_cast<int32_t>(reason) + (failedToRegister ? AddedForUnwrittenLog : 0);
    return Text::Replace(GameStrings::Get(ShopTexts, failedToRegister ? NotNoted : Failed), "[number]",
                         std::to_string(number));
}

}  // namespace

void UIPremium::Declare(Fields<UIPremium>& fields) {
    constexpr int Buttons = std::size(ButtonCategories);
    // Both bounds are the size of ButtonCategories, because the index of a button is used to read
    // that array.
    fields("_categoryButtons", &UIPremium::_categoryButtons).Count(Buttons, Buttons);
    fields("_osa_products", &UIPremium::_osa_products);
    fields("_canvasCategories", &UIPremium::_canvasCategories);
    fields("_canvasProducts", &UIPremium::_canvasProducts);
    fields("_canvasProductInfo", &UIPremium::_canvasProductInfo);
    fields("_canvasProcessing", &UIPremium::_canvasProcessing);
    fields("_noteSoldOut", &UIPremium::_noteSoldOut);
    fields("_productImages", &UIPremium::_productImages);
    fields("_productInfo_Window", &UIPremium::_productInfo_Window);
    fields("_productInfo_ButtonBuy", &UIPremium::_productInfo_ButtonBuy);
    fields("_productInfo_ButtonExtraInfo", &UIPremium::_productInfo_ButtonExtraInfo);
    fields("_productInfo_LabelTitle", &UIPremium::_productInfo_LabelTitle);
    fields("_productInfo_LabelDetails", &UIPremium::_productInfo_LabelDetails);
    fields("_productInfo_LabelPrice", &UIPremium::_productInfo_LabelPrice);
    fields("_productInfo_DisplayIcon", &UIPremium::_productInfo_DisplayIcon);
}

// --- Opening and closing

void UIPremium::Show(ManagerMap& map, const std::string& category) {
    // Only BoxesCategory leads straight to its products; any other text opens the categories. The
    // map is captured by reference, so it must outlive this screen's use of the callback.
    Show(
        nullptr, [this, &map] { map.screens.Close(*this); },
        category == MapScreens::BoxesCategory ? Category::BOXES : Category::NONE);
}

void UIPremium::Show(Action onShown, Action onClosed, PremiumShopCategory goToCategory) {
    currentState = State::TransitionShow;
    AudioManager::StartPremiumShopBGM();
    hasBoughtBox_ = false;
    // An empty callback leaves the earlier one in place. CloseProductsView relies on this when it
    // comes back here with two nulls.
    if (onShown) onMenuShown_ = std::move(onShown);
    if (onClosed) onMenuClosed_ = std::move(onClosed);
    Panel::Show(*_canvasCategories, true);
    Panel::Show(*_canvasProducts, false);
    // Kept in a field because the store may be ready only seconds later, when IAPsInitialized
    // reads it.
    goToCategoryUponOpening_ = goToCategory;
    if (PremiumStore::IsPurchasingInitialized()) return IAPsInitialized();
    currentState = State::InitializingIAPs;
    Panel::Appear(*_canvasProcessing);
    // WaitForStore lets the player leave during the wait, so the button has to be there already.
    ShowBackButtonOfCategories();
}

void UIPremium::WaitForStore() {
    if (PremiumStore::IsPurchasingInitialized()) {
        Panel::Leave(*_canvasProcessing);
        // Hidden at once, because the page that follows brings up the button again when its
        // animation is done.
        Overlay::Hide(0);
        return IAPsInitialized();
    }
    if (Overlay::CheckForTrigger()) return CloseMenu();
    // Two clocks run side by side. The one for the attempt returns to 0 after each second and
    // triggers another attempt, while the total goes on to 10 seconds and then ends the wait with
    // a dialog that closes the shop.
    timeSpentInitializingIAPsThisAttempt_ += Time::Delta();
    timeSpentInitializingIAPsTotal_ += Time::Delta();
    if (timeSpentInitializingIAPsTotal_ >= SecondsForStore) {
        timeSpentInitializingIAPsTotal_ = 0;
        Log::Error("[UIPremium] Over 10 seconds spent initializing IAPs. Throwing error now.");
        SFX::PlayGenericBack();
        return Prompt(State::ErrorPrompt, GameStrings::Get("ui-patch-114/premium-shop", NoStore),
                      [this] { CloseMenu(); });
    }
    if (timeSpentInitializingIAPsThisAttempt_ < SecondsBetweenAttempts) return;
    timeSpentInitializingIAPsThisAttempt_ = 0;
    // The attempt is made either way; its result only decides whether the warning is written.
    if (PremiumStore::BeginPremiumInitialization()) {
        Log::Warning("[UIPremium] A total of {} seconds spent waiting for IAP initialization. Recalling now...",
                     timeSpentInitializingIAPsTotal_);
    }
}

void UIPremium::IAPsInitialized() {
    currentState = State::TransitionShow;
    dt_categories.Kill();
    // This way bypasses onMenuShown_, which is called only when the categories have appeared, and
    // again whenever the player returns to them from the products.
    if (goToCategoryUponOpening_ != Category::NONE) return ShowProducts(goToCategoryUponOpening_, Animations::Skip);
    // With six buttons the last one starts after 5 * 0.08 = 0.4 seconds and is done at 0.55. Only
    // then does the state allow taps.
    ScaleCategories(0, 1, 0.08, 0.15).OnEnd([this] {
        currentState = State::BrowsingCategories;
        if (onMenuShown_) onMenuShown_();
        ShowBackButtonOfCategories();
    });
}

// One button after the other.
Sequence UIPremium::ScaleCategories(float from, float to, double secondsBetween, double secondsEach) {
    // Ends an animation still under way, so that two sequences don't scale the same buttons.
    dt_categories.Kill();
    Sequence sequence(*this);
    double at = 0;
    for (const Ref<Object>& button : _categoryButtons) {
        // Every button takes the starting scale at once, even those whose turn comes later;
        // otherwise they would show their old size until then. The sequence is returned so that
        // the caller can attach what follows its end.
        button->Rect().SetScale(from);
        sequence.Insert(at, Tween::Scale(*button, to, secondsEach).SetEase(Ease::Linear));
        at += secondsBetween;
    }
    dt_categories = sequence;
    return sequence;
}

void UIPremium::CloseMenu() {
    currentState = State::ClosingMenu;
    SFX::PlayGenericMenuClose();
    // The shop can be closed while it still waits for the store, with this page in front.
    Panel::Leave(*_canvasProcessing);
    Overlay::Hide(0.2f);
    // Their own scale: a shop that never opened has nothing to put away.
    ScaleCategories(_categoryButtons[0]->Rect().Scale().x, 0, 0.07, 0.11).OnEnd([this] {
        // The music stops and the owner is told only when the last button has shrunk, after 5 *
        // 0.07 + 0.11 = 0.46 seconds.
        AudioManager::StopPremiumShopBGM();
        if (onMenuClosed_) onMenuClosed_();
    });
}

void UIPremium::Closed(CloseReason reason) {
    if (SaveData::current) SaveData::current->temp_isAcceptingLumoBoxOpeningAnimationEnqueues = false;
    // CloseMenu and the switch to the box scene stop the music and hide the back button
    // themselves. A map load can come without either, so that is done here.
    if (reason != CloseReason::MapLoad) return;
    currentState = State::Idle;
    AudioManager::StopPremiumShopBGM();
    Overlay::Hide(0);
}

// --- Browsing

void UIPremium::UpdateControl() {
    // While a dialog takes the input, the handler of the state behind it must not see the same
    // tap.
    if (dialogs_.UpdateControl()) return;
    if (currentState == State::InitializingIAPs) return WaitForStore();
    if (currentState == State::BrowsingCategories) return BrowseCategories();
    if (currentState == State::BrowsingProducts) return BrowseProducts();
    if (currentState == State::ViewingProductInfo) return ViewProductInfo();
    if (currentState == State::ProcessingPurchase) WaitForPurchase();
}

void UIPremium::BrowseCategories() {
    // Comes before any tap is read, so a bought box is opened before the player can go elsewhere.
    if (TriggerSceneChangeToLumoBoxOpeningIfNeeded()) return;
    if (const int tapped = ScreenInput::TappedOf(_categoryButtons); tapped >= 0) {
        SFX::PlayGenericSelect();
        return ShowProducts(ButtonCategories[tapped], Animations::Play);
    }
    if (Overlay::CheckForTrigger()) CloseMenu();
}

void UIPremium::ShowProducts(PremiumShopCategory category, Animations animations) {
    currentState = State::TransitioningToProducts;
    Overlay::Hide(0.1f);
    dt_categories.Kill();
    // A list still shrinking or growing from before would work against the scale that FillProducts
    // sets.
    dt_products.Kill();
    // The list is filled after the buttons have shrunk, which takes 5 * 0.04 + 0.08 = 0.28
    // seconds, or at once when the animation is skipped.
    const auto fill = [this, category] { Start(FillProducts(category), "products"); };
    if (animations == Animations::Skip) return fill();
    ScaleCategories(1, 0, 0.04, 0.08).OnEnd(fill);
}

Routine UIPremium::FillProducts(PremiumShopCategory category) {
    // Full width but no height: the list stays invisible while it is filled, and then unfolds
    // vertically.
    _osa_products->Rect().SetScale(Vec2{1, 0});
    _noteSoldOut->SetActive(false);
    Panel::Show(*_canvasCategories, false);
    Panel::Show(*_canvasProducts, true);
    // The list needs time to set itself up, and its data is touched only when it says it is ready.
    co_await Until([this] { return _osa_products->IsInitialized(); });
    _osa_products->Data.clear();
    for (const PremiumProductDefinition* product : PremiumStore::GetAvailablePremiumProductsForCategory(category)) {
        if (product->showInPremiumShop)
            _osa_products->Data.push_back({product->code, GetImageForProduct(product->code)});
    }
    _osa_products->NotifyChanged();
    // An empty list has no first row to jump to, so the sold-out note appears instead.
    _osa_products->Data.empty() ? Panel::Appear(*_noteSoldOut) : _osa_products->List().JumpTo(0);
    dt_products = Tween::Scale(_osa_products->Owner(), 1, SecondsOfList);
    co_await Until([this] { return !dt_products.IsRunning(); });
    Overlay::Show(Overlay::ButtonPlacement::TOP_RIGHT, 0.1f, nullptr, Overlay::ButtonStyle::SMALL,
                  Overlay::ButtonSkin::SHOP);
    // Set last, so rows can't be tapped before the list has its full height.
    currentState = State::BrowsingProducts;
}

SpritePtr UIPremium::GetImageForProduct(std::string_view code) const {
    // An image belongs to a product when its name equals the product's code. Empty entries are
    // skipped, and without a match the result is null, which ShowProductInfo answers by switching
    // the icon off.
    const auto found =
        std::ranges::find_if(_productImages, [code](const SpritePtr& image) { return image && image->name == code; });
    return found == _productImages.end() ? nullptr : *found;
}

void UIPremium::BrowseProducts() {
    if (TriggerSceneChangeToLumoBoxOpeningIfNeeded()) return;
    if (Overlay::CheckForTrigger()) {
        SFX::PlayGenericBack();
        return CloseProductsView();
    }
    // Only the rows in view are asked. A row's place on screen is not its place in the list, so
    // ItemIndex is used to find the product.
    for (int i = 0; i < _osa_products->VisibleCount(); ++i) {
        const OSA_ViewHolder_UIPremiumProducts& row = *_osa_products->VisibleViews(i);
        const std::string& code = _osa_products->Data[static_cast<size_t>(row.ItemIndex)].productCode;
        if (ScreenInput::Tapped(row.proxyInfo)) return ShowProductInfo(code);
        if (ScreenInput::Tapped(row.buttonPurchase)) return TriggerPurchase(code);
    }
}

void UIPremium::CloseProductsView() {
    currentState = State::TransitionShow;
    Overlay::Hide(0.1f);
    _osa_products->Rect().SetScale(1);
    dt_products = Tween::Scale(_osa_products->Owner(), 0, SecondsOfList).OnEnd([this] {
        // Show runs again for the way back: the store is ready by now, and NONE makes it open the
        // categories.
        Show(nullptr, nullptr, Category::NONE);
    });
}

void UIPremium::ShowProductInfo(const std::string& code) {
    // Expects a code that the catalogue knows. The codes come from the rows, which FillProducts
    // made from product definitions.
    const PremiumProductDefinition& product = *PremiumCatalogue::FindPremiumProductDefintionWithID(code);
    SFX::PlayGenericCursorMove();
    productCodeBeingViewed_ = code;
    _productInfo_LabelTitle->SetText(product.LocalizedTitle());
    _productInfo_LabelDetails->SetText(product.LocalizedDescription());
    _productInfo_LabelPrice->SetText(PremiumStore::GetLocalizedProductPriceString(code));
    const SpritePtr image = GetImageForProduct(code);
    _productInfo_DisplayIcon->SetSprite(image);
    _productInfo_DisplayIcon->SetEnabled(image != nullptr);
    if (image != nullptr) _productInfo_DisplayIcon->UseNativeSize();
    // The button for the odds needs both a product with such a table and a page to open.
    _productInfo_ButtonExtraInfo->SetActive(product.hasOddsTable && !OnlineSettings::boxOddsPage.empty());
    Panel::Appear(*_canvasProductInfo);
    _productInfo_Window->Rect().SetScale(0);
    currentState = State::TransitioningToProductInfo;
    dt_productInfo.Kill();
    // The window overshoots to 0.8 and settles at 0.6, its final size. It takes input after 0.14 +
    // 0.17 = 0.31 seconds.
    dt_productInfo = Sequence(*this)
                         .Append(Tween::Scale(*_productInfo_Window, 0.8f, 0.14))
                         .Append(Tween::Scale(*_productInfo_Window, 0.6f, 0.17))
                         .OnEnd([this] { currentState = State::ViewingProductInfo; });
}

void UIPremium::ViewProductInfo() {
    if (Overlay::CheckForTrigger()) {
        // The list stayed in place behind the details, so going back needs no refilling, only the
        // state and the page.
        currentState = State::BrowsingProducts;
        Panel::Leave(*_canvasProductInfo);
        SFX::PlayGenericBack();
    } else if (ScreenInput::Tapped(_productInfo_ButtonBuy) && !productCodeBeingViewed_.empty()) {
        TriggerPurchase(productCodeBeingViewed_);
    } else if (ScreenInput::Tapped(_productInfo_ButtonExtraInfo)) {
        SFX::PlayGenericSelect();
        Screen::OpenUrl(OnlineSettings::boxOddsPage);
    }
}

// --- Buying

// One that can't start is ended by the time-out. The store may answer when this screen is long gone.
void UIPremium::TriggerPurchase(const std::string& code) {
    SFX::PlayGenericSelect();
    Panel::Appear(*_canvasProcessing);
    Overlay::FadeOut();  // it does nothing meanwhile, and comes back with the dialog that ends the wait
    timeSpentProcessingPurchase_ = 0;
    // Set before the purchase starts, since IsAwaited turns away any outcome that arrives in
    // another state, even one that came at once.
    currentState = State::ProcessingPurchase;
    const Ref<UIPremium> shop = this;
    PremiumStore::InitiatePremiumPurchase(
        code,
        [shop](const PlatformStore::PurchaseEvent& purchaseEvent) {
            if (shop.Live()) shop->OnPurchaseSuccessful(purchaseEvent);
        },
        [shop](const PlatformStore::Product* product, PremiumStore::Reason reason, bool failedToRegister) {
            if (shop.Live()) shop->OnPurchaseFailed(product, reason, failedToRegister);
        });
}

void UIPremium::WaitForPurchase() {
    timeSpentProcessingPurchase_ += Time::Delta();
    // After 20 seconds the dialog changes the state, so an answer that arrives while it is up is
    // only logged.
    if (timeSpentProcessingPurchase_ < SecondsForPurchase) return;
    SFX::PlayGenericBack();
    PromptAndBrowse(State::ErrorPrompt, GameStrings::Get(ShopTexts, NoAnswer));
}

bool UIPremium::IsAwaited(std::string_view outcome) const {
    if (currentState == State::ProcessingPurchase) return true;
    Log::Warning(
        "[UIPremium] A Purchase {} callback was triggered, but the scene's state isn't ProcessingPurchase anymore: {}",
        outcome, StateNames[static_cast<size_t>(currentState)]);
    return false;
}

// The slot has been written together with the crediting.
void UIPremium::OnPurchaseSuccessful(const PlatformStore::PurchaseEvent& purchaseEvent) {
    if (!IsAwaited("Successful")) return;
    SFX::Play("purchase");
    // The product may be missing from the catalogue. The player is thanked all the same, but no
    // box is noted.
    const auto* product = PremiumCatalogue::FindPremiumProductDefintionWithID(purchaseEvent.purchasedProduct->id);
    // Only ever switched on here, so buying something else afterwards doesn't make the shop forget
    // the box.
    if (product != nullptr && product->category == Category::BOXES) hasBoughtBox_ = true;
    PromptAndBrowse(State::PurchaseResultPrompt, GameStrings::Get(ShopTexts, Thanks));
}

void UIPremium::OnPurchaseFailed(const PlatformStore::Product*, PremiumStore::Reason reason, bool failedToRegister) {
    if (IsAwaited("Failed")) PromptAndBrowse(State::PurchaseResultPrompt, ExplainFailure(reason, failedToRegister));
}

void UIPremium::Prompt(State state, const std::string& text, Action then) {
    currentState = state;
    // While the dialog darkens them, so that the shelf doesn't light up in between.
    for (const Ref<Object>& page : {_canvasProcessing, _canvasProductInfo}) Panel::Leave(*page, SecondsOfShade);
    // The first step sets a state for which UpdateControl has no handler, and the second is the
    // caller's own, which decides where the player ends up.
    dialogs_.Tell(text, {.atOnce = [this] { currentState = State::TransitioningToProducts; }, .then = std::move(then)});
}

void UIPremium::PromptAndBrowse(State state, const std::string& text) {
    // A purchase made from the details also ends at the list, since Prompt has put the details
    // away.
    Prompt(state, text, [this] { currentState = State::BrowsingProducts; });
}

bool UIPremium::TriggerSceneChangeToLumoBoxOpeningIfNeeded() {
    // A box must have been bought since the last Show and an opening must be queued in the save.
    // Openings queued for other reasons don't take the player out of the shop.
    if (!hasBoughtBox_ || !SaveData::current || SaveData::current->temp_queuedLumoboxOpenings.empty()) return false;
    currentState = State::TransitioningToLumoBoxOpeningScene;
    AudioManager::StopPremiumShopBGM();
    Overlay::Hide(0);
    if (ManagerMap::instance) ManagerMap::instance->screens.RequestSwitchFromPremiumShopSceneToLumoBoxScene();
    // Tells the browsing handler to read no more input in this update.
    return true;
}
