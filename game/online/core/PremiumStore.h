#pragma once

#include <functional>
#include <memory>

#include "game/online/core/PremiumCatalogue.h"

// The game's side of the platform's store: registers the catalogue, starts purchases, and hears how they end. What was
// bought goes into the purchase log and from there to the player, whether or not a screen still waits for it.
class PremiumStore final : public PlatformStore::Listener {
  public:
    using Reason = PlatformStore::PurchaseFailureReason;
    using OnPurchaseProcessedCallack = std::function<void(const PlatformStore::PurchaseEvent& purchaseEvent)>;
    using OnPurchaseFailedCallback =
        std::function<void(const PlatformStore::Product* product, Reason reason, bool failedToRegister)>;

    // Once, on phones. It stays for the whole run.
    static void Initialize(std::unique_ptr<PlatformStore> store);
    static inline std::unique_ptr<PremiumStore> instance;
    PlatformStore& Platform() const { return *store_; }

    // False while an earlier one has not been answered.
    static bool BeginPremiumInitialization();
    static bool IsPurchasingInitialized();
    // One purchase at a time: the callbacks of an earlier one are dropped. After false, none is called.
    static bool InitiatePremiumPurchase(std::string_view productID, OnPurchaseProcessedCallack callbackSuccess,
                                        OnPurchaseFailedCallback callbackFailure);

    // What the store has delivered, in its order and its words.
    static std::vector<const PremiumProductDefinition*> GetAvailablePremiumProductsForCategory(
        PremiumShopCategory category);
    static std::string GetLocalizedProductName(std::string_view productID);
    static std::string GetLocalizedProductDescription(std::string_view productID);
    static std::string GetLocalizedProductPriceString(std::string_view productID);

    void OnInitialized(PlatformStore::Controller& controller) override;
    void OnInitializeFailed(PlatformStore::InitializationFailureReason error) override;
    void OnInitializeFailed(PlatformStore::InitializationFailureReason error, std::string_view message) override;
    PlatformStore::PurchaseProcessingResult ProcessPurchase(const PlatformStore::PurchaseEvent& purchaseEvent) override;
    void OnPurchaseFailed(const PlatformStore::Product* product, Reason failureReason) override;

  private:
    static PlatformStore::Controller* Controller() { return instance ? instance->iapStoreController_ : nullptr; }
    static PlatformStore::Metadata MetadataOf(std::string_view productID);

    std::unique_ptr<PlatformStore> store_;
    PlatformStore::Controller* iapStoreController_ = nullptr;  // held while the store is ready
    bool isProcessingInitializationOfIAPs_ = false;
    OnPurchaseProcessedCallack callbackSuccessfulPurchase_;
    OnPurchaseFailedCallback callbackFailedPurchase_;
};
