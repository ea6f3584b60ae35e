/*
 * Words the news of a Lumoran from a present: the name in capitals, a colon, and the game's line
 * for the party or the storage.
 */
#include "game/online/core/GuestWords.h"

#include <fmt/format.h>

#include "engine/core/Text.h"
#include "game/core/GameStrings.h"

std::string GuestWords::WhereTo(bool joinsParty) {
    constexpr int PartyLine = 22, StorageLine = 23;
    return GameStrings::Get("ui-patch-114/rewards-collection", joinsParty ? PartyLine : StorageLine);
}

std::string GuestWords::Introduce(std::string_view name, bool joinsParty) {
    return fmt::format("{}: {}", Text::Upper(name), WhereTo(joinsParty));
}
