#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/tween/Tween.h"
#include "game/online/core/PremiumStore.h"
#include "game/overworld/MapScreen.h"
#include "game/ui/lists/OSAUIPremiumProducts.h"
#include "game/ui/parts/ScreenDialogs.h"

// The premium shop of phones: six categories, their products, a page about each, and the wait for the store's answer.
// It only tells of a purchase; the goods reach the player through the purchase log, also when it has stopped waiting.
class UIPremium : public Registered<UIPremium, MapScreen> {
  public:
    static void Declare(Fields<UIPremium>& fields);
    using Action = std::function<void()>;

    // A callback that is left out stays as it was. With a category, its products open at once and `onShown` is not
    // called.
    void Show(Action onShown, Action onClosed, PremiumShopCategory goToCategory);
    void Show(ManagerMap& map, const std::string& category) override;
    void UpdateControl() override;
    void Closed(CloseReason reason) override;

    void OnPurchaseSuccessful(const PlatformStore::PurchaseEvent& purchaseEvent);
    void OnPurchaseFailed(const PlatformStore::Product* product, PremiumStore::Reason reason, bool failedToRegister);

    enum class State {
        InitializingIAPs,
        Idle,
        TransitionShow,
        BrowsingCategories,
        TransitioningToProducts,
        TransitioningToProductInfo,
        BrowsingProducts,
        ViewingProductInfo,
        ClosingMenu,
        ProcessingPurchase,
        PurchaseResultPrompt,
        TransitioningToLumoBoxOpeningScene,
        ErrorPrompt
    };
    State currentState = State::Idle;

    std::vector<Ref<Object>> _categoryButtons;
    Ref<OSAUIPremiumProducts> _osa_products;
    Ref<Object> _canvasCategories, _canvasProducts, _canvasProductInfo, _canvasProcessing;
    Ref<Object> _noteSoldOut;               // in place of an empty list
    std::vector<SpritePtr> _productImages;  // named as the products' codes
    Ref<Object> _productInfo_Window, _productInfo_ButtonBuy, _productInfo_ButtonExtraInfo;
    Ref<Label> _productInfo_LabelTitle, _productInfo_LabelDetails, _productInfo_LabelPrice;
    Ref<Image> _productInfo_DisplayIcon;

  private:
    void WaitForStore();
    void IAPsInitialized();
    void BrowseCategories();
    void CloseMenu();
    Sequence ScaleCategories(float from, float to, double secondsBetween, double secondsEach);

    enum class Animations { Play, Skip };
    void ShowProducts(PremiumShopCategory category, Animations animations);
    Routine FillProducts(PremiumShopCategory category);
    void BrowseProducts();
    void CloseProductsView();
    void ShowProductInfo(const std::string& code);
    void ViewProductInfo();
    SpritePtr GetImageForProduct(std::string_view code) const;

    void TriggerPurchase(const std::string& code);
    void WaitForPurchase();
    bool IsAwaited(std::string_view outcome) const;
    void Prompt(State state, const std::string& text, Action then);
    void PromptAndBrowse(State state, const std::string& text);
    bool TriggerSceneChangeToLumoBoxOpeningIfNeeded();

    ScreenDialogs dialogs_{*this};
    Action onMenuShown_, onMenuClosed_;
    PremiumShopCategory goToCategoryUponOpening_ = PremiumShopCategory::NONE;
    std::string productCodeBeingViewed_;
    bool hasBoughtBox_ = false;
    Tween dt_categories, dt_products, dt_productInfo;
    float timeSpentProcessingPurchase_ = 0;
    float timeSpentInitializingIAPsThisAttempt_ = 0;
    float timeSpentInitializingIAPsTotal_ = 0;
};
