#include "game/online/core/GuestWords.h"

#include "game/core/GameStrings.h"

std::string GuestWords::WhereTo(bool joinsParty) {
    constexpr int PartyLine = 22, StorageLine = 23;
    return GameStrings::Get("ui-patch-114/rewards-collection", joinsParty ? PartyLine : StorageLine);
}
