/*
 * Names the reasons of failures by using the enum's value as an index into a table.
 */
#include "game/online/core/PlatformStore.h"

std::string_view PlatformStore::NameOf(InitializationFailureReason reason) {
    constexpr std::string_view Names[] = {"PurchasingUnavailable", "NoProductsAvailable", "AppNotKnown"};
    return Names[static_cast<size_t>(reason)];
}

std::string_view PlatformStore::NameOf(PurchaseFailureReason reason) {
    // In the enum's order: `UserCancelled` is 4 and finds the fifth name. A new reason needs its
    // name at the same place.
    constexpr std::string_view Names[] = {
        "PurchasingUnavailable", "ExistingPurchasePending", "ProductUnavailable",   "SignatureInvalid",
        "UserCancelled",         "PaymentDeclined",         "DuplicateTransaction", "Unknown"};
    return Names[static_cast<size_t>(reason)];
}
