#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "game/online/core/PlatformStore.h"

class SaveData;

// The device's record of everything that was paid for. A purchase is written here before the store hears that it is
// complete, and counts as credited as soon as a slot that holds it is on the disk, whoever wrote that slot. So whenever
// the game is killed, the goods are in one slot or still to come.
class PurchaseLog {
  public:
    // At the start of every edition: from then on it hears of written slots; and once the slots are in order, before
    // one is changed, it finds out what the last run got done.
    static void FollowSlots();
    static void SettleInterrupted();

    // Appends pending entries; false, and the log is as it was, when it can't be written. The code is that of the
    // event unless another one is given. A purchase that was written down before is not written again.
    static bool RegisterProductPurchase(const PlatformStore::PurchaseEvent* purchaseEvent,
                                        std::string_view overridingProductCode = "", int32_t count = 1);
    // Gives the save all that is pending, and writes its slot. What can't be given stays pending, and so does
    // everything while the hero has a lent party, which is never written.
    static void CreditPendingPremiumPurchases(const std::shared_ptr<SaveData>& mainRecipientData);
    static bool CreditPremiumPurchase(SaveData* mainRecipientData, std::string_view productCode);
    static void ClearPremiumPurchasesLog();

    // The product codes of what has been credited since this device and the cloud had the same stories.
    static std::vector<std::string> ListNotInCloud();
    static void ReportSameInCloud();
    // A JSON array; an empty one when nothing, or something else, is stored.
    static std::string AsText();
};
