#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

// The in-app purchase service of a phone, as far as the game uses it. Payment dialogs and receipts are its own affair.
// All notices come later, on the main thread. A purchase that was not answered `Complete` is presented again after the
// next initialization.
class PlatformStore {
  public:
    enum class ProductType { Consumable };
    enum class InitializationFailureReason { PurchasingUnavailable, NoProductsAvailable, AppNotKnown };
    // The numbers are shown to the player.
    enum class PurchaseFailureReason : int32_t {
        PurchasingUnavailable,
        ExistingPurchasePending,
        ProductUnavailable,
        SignatureInvalid,
        UserCancelled,
        PaymentDeclined,
        DuplicateTransaction,
        Unknown
    };
    enum class PurchaseProcessingResult { Complete, Pending };
    static std::string_view NameOf(InitializationFailureReason reason);
    static std::string_view NameOf(PurchaseFailureReason reason);

    struct Registration {
        std::string id;
        ProductType type = ProductType::Consumable;
        std::map<std::string, std::string> storeIds;  // by the store's name
    };
    struct Product {
        std::string id;
        std::string storeSpecificId;
    };
    // In the player's language and currency.
    struct Metadata {
        std::string title, description, price;
    };
    struct PurchaseEvent {
        const Product* purchasedProduct = nullptr;
        std::string transactionID;  // the purchase's own number, the same whenever it is presented; may be empty
    };

    class Controller {
      public:
        virtual ~Controller() = default;
        virtual const std::vector<Product>& Products() const = 0;
        virtual Metadata MetadataOf(std::string_view id) const = 0;  // empty for a product that was not delivered
        virtual void InitiatePurchase(std::string_view id) = 0;
    };

    class Listener {
      public:
        virtual ~Listener() = default;
        virtual void OnInitialized(Controller& controller) = 0;
        virtual void OnInitializeFailed(InitializationFailureReason error) = 0;
        // Only explains: the form without a message has to follow.
        virtual void OnInitializeFailed(InitializationFailureReason error, std::string_view message) = 0;
        virtual PurchaseProcessingResult ProcessPurchase(const PurchaseEvent& purchaseEvent) = 0;
        virtual void OnPurchaseFailed(const Product* product, PurchaseFailureReason failureReason) = 0;
    };

    virtual ~PlatformStore() = default;
    virtual void Initialize(std::vector<Registration> products, Listener& listener) = 0;
};
