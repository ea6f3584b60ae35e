/*
 * Decides whether an item counts as endless: on mobile, for this one id, while the current save
 * holds the special item.
 */
#include "game/ui/widgets/ItemAmount.h"

#include "game/core/Configuration.h"
#include "game/save/SaveData.h"

bool ItemAmount::IsEndless(const DatabaseItems::Entry& item) {
    if (!Configuration::IsGameplayPlatformMobile() || item.id != "lumotrap-golden" || !SaveData::current) return false;
    const DatabaseItems::Entry* endless = DatabaseItems::GetEntry("special-infinite-lumotrap-golden");
    return endless != nullptr && SaveData::current->inventory.GetQuantity(endless) > 0;
}
