/*
 * Connects the game to the platform's store through one shared instance, which is also the
 * listener the store reports to. Initialize keeps the store and registers the catalogue with it;
 * the store answers with a controller, and lookups and purchases depend on that pointer. A started
 * purchase leaves two callbacks behind, which the store's later notice takes out and calls.
 * Whatever arrives is written to the purchase log first, then a routine credits it once the game
 * can take it, even if no callback is waiting.
 */
#include "game/online/core/PremiumStore.h"

#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/core/Routine.h"
#include "engine/core/Text.h"
#include "game/online/core/PurchaseLog.h"
#include "game/online/core/RunningGame.h"
#include "game/save/SaveData.h"

namespace {

// At once when the game can take it, which it mostly can; else as soon as the hero is free.
Routine Credit() {
    // Tested anew until it holds, so a purchase that arrives at a bad moment stays in the log as
    // pending and is not lost.
    co_await Until([] { return !RunningGame::link->mustPurchasesWait(); });
    // The current save is looked up only after the wait, so a game loaded in the meantime is the
    // one that gets the goods. With no save at all nothing is credited and the entries stay
    // pending.
    PurchaseLog::CreditPendingPremiumPurchases(SaveData::current);
}

}  // namespace

// A second call changes nothing, and the store passed to it is dropped. The store has to be in
// place before the initialization begins, because that uses it at once.
void PremiumStore::Initialize(std::unique_ptr<PlatformStore> store) {
    if (instance) return;
    instance = std::make_unique<PremiumStore>();
    instance->store_ = std::move(store);
    BeginPremiumInitialization();
}

bool PremiumStore::BeginPremiumInitialization() {
    // The exchange tests and sets the flag in one step, so a second call returns false until
    // OnInitialized or the one-argument OnInitializeFailed has cleared it. Without an instance the
    // flag isn't touched.
    if (!instance || std::exchange(instance->isProcessingInitializationOfIAPs_, true)) return false;
    std::vector<PlatformStore::Registration> products;
    for (const PremiumProductDefinition& product : PremiumCatalogue::PremiumProducts()) {
        // Each product is registered under the game's own code, with the ID that each of the two
        // shops uses for it. Later purchases are started with that same code.
        products.push_back({product.code,
                            product.productType,
                            {{"AppleAppStore", product.id_IOS}, {"GooglePlay", product.id_ANDROID}}});
    }
    instance->store_->Initialize(std::move(products), *instance);
    return true;
}

// A controller alone is not enough: a store that is ready but delivered no products counts as not
// initialized here.
bool PremiumStore::IsPurchasingInitialized() {
    return Controller() != nullptr && !Controller()->Products().empty();
}

bool PremiumStore::InitiatePremiumPurchase(std::string_view productID, OnPurchaseProcessedCallack callbackSuccess,
                                           OnPurchaseFailedCallback callbackFailure) {
    // Earlier callbacks go before anything is checked, so that they are gone even when this call
    // is refused.
    if (instance) {
        instance->callbackSuccessfulPurchase_ = nullptr;
        instance->callbackFailedPurchase_ = nullptr;
    }
    if (Controller() == nullptr) {
        Log::Error("[SERVICE MOBILE] InitiatePurchase cannot start since IAPs aren't initialized yet: {} / {} / {}",
                   instance ? "Service_Mobile" : "", Numbers::ToText(false), "");
        return false;
    }
    const auto* product = PremiumCatalogue::FindPremiumProductDefintionWithID(productID);
    if (product == nullptr) {
        Log::Error("[SERVICE MOBILE] InitiatePurchase did not find a product definition with ID: {}", productID);
        return false;
    }
    // Stored before the store is asked, so that an answer arriving during the call already finds
    // them. The instance exists here, since Controller() gives null without one.
    instance->callbackSuccessfulPurchase_ = std::move(callbackSuccess);
    instance->callbackFailedPurchase_ = std::move(callbackFailure);
    Controller()->InitiatePurchase(product->code);
    return true;
}

// --- What is on offer

std::vector<const PremiumProductDefinition*> PremiumStore::GetAvailablePremiumProductsForCategory(
    PremiumShopCategory category) {
    std::vector<const PremiumProductDefinition*> available;
    if (Controller() == nullptr) return available;
    // Goes through the store's products, not the catalogue, so a product that the store did not
    // deliver is not offered. One that the catalogue doesn't know is logged and left out.
    for (const PlatformStore::Product& product : Controller()->Products()) {
        const auto* definition = PremiumCatalogue::FindPremiumProductDefintionWithID(product.id);
        if (definition == nullptr) {
            Log::Error("[SERVICE] [MOBILE] There's a loaded product whose Definition could not be found. ID: {}",
                       product.id);
        } else if (definition->category == category) {
            available.push_back(definition);
        }
    }
    return available;
}

// Before the store is ready this gives empty metadata, so the description and price are empty
// texts and the name becomes "<unknown>".
PlatformStore::Metadata PremiumStore::MetadataOf(std::string_view productID) {
    return Controller() ? Controller()->MetadataOf(productID) : PlatformStore::Metadata{};
}

std::string PremiumStore::GetLocalizedProductName(std::string_view productID) {
    const std::string title = MetadataOf(productID).title;
    // The catalogue's suffix is cut out of the store's title, so that players see the bare name.
    return title.empty() ? "<unknown>" : Text::Replace(title, PremiumCatalogue::TitleSuffix, "");
}

std::string PremiumStore::GetLocalizedProductDescription(std::string_view productID) {
    return MetadataOf(productID).description;
}

std::string PremiumStore::GetLocalizedProductPriceString(std::string_view productID) {
    return MetadataOf(productID).price;
}

// --- The store's notices

void PremiumStore::OnInitialized(PlatformStore::Controller& controller) {
    isProcessingInitializationOfIAPs_ = false;
    // The controller belongs to the store and is only borrowed. From here on Controller() returns
    // it, which opens the way for purchases.
    iapStoreController_ = &controller;
    Log::Info("[SERVICE MOBILE] Purchasing Module initialized. {} products.", controller.Products().size());
}

// Dropping the controller makes InitiatePremiumPurchase refuse, and clearing the flag lets
// BeginPremiumInitialization be tried again.
void PremiumStore::OnInitializeFailed(PlatformStore::InitializationFailureReason error) {
    iapStoreController_ = nullptr;
    isProcessingInitializationOfIAPs_ = false;
    Log::Error("[SERVICE MOBILE] Failed to initialize Purchasing: {}", PlatformStore::NameOf(error));
}

void PremiumStore::OnInitializeFailed(PlatformStore::InitializationFailureReason error, std::string_view) {
    Log::Error("Store Initialization Failure: {}", PlatformStore::NameOf(error));
}

// The callbacks are taken out first, so that one of them can start the next purchase.
PlatformStore::PurchaseProcessingResult PremiumStore::ProcessPurchase(
    const PlatformStore::PurchaseEvent& purchaseEvent) {
    const PlatformStore::Product* product = purchaseEvent.purchasedProduct;
    Log::Info("[SERVICE MOBILE] Receiving purchase event for Product Code: {}", product ? product->id : "");
    // Must come before the result is returned: Complete may only be answered for a purchase that
    // is already in the log. A purchase that was logged earlier also gives true.
    const bool isRegistered = PurchaseLog::RegisterProductPurchase(&purchaseEvent);
    // Started even when this purchase could not be written, as the log may hold older pending
    // entries.
    Routines::Start(Credit(), "crediting");
    const auto succeeded = std::exchange(callbackSuccessfulPurchase_, nullptr);
    const auto failed = std::exchange(callbackFailedPurchase_, nullptr);
    if (!isRegistered) {
        // The last argument, true, tells the screen that the purchase itself arrived but could not
        // be logged. OnPurchaseFailed passes false there.
        if (failed) failed(product, Reason::Unknown, true);
        // Pending keeps the purchase open at the store, since the game has no record of it yet.
        return PlatformStore::PurchaseProcessingResult::Pending;
    }
    if (succeeded) succeeded(purchaseEvent);
    return PlatformStore::PurchaseProcessingResult::Complete;
}

void PremiumStore::OnPurchaseFailed(const PlatformStore::Product* product, Reason failureReason) {
    Log::Error("[SERVICE MOBILE] Failed to purchase product: {} with reason: {}",
               product ? product->storeSpecificId : "", PlatformStore::NameOf(failureReason));
    // The purchase is over, so its success callback must not be left for a later one. The failure
    // callback is emptied before it runs, so it may start the next purchase.
    callbackSuccessfulPurchase_ = nullptr;
    if (const auto failed = std::exchange(callbackFailedPurchase_, nullptr)) failed(product, failureReason, false);
}
