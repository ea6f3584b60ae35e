/*
 * Reads at most one shortcut per frame while its two held inputs are down, and applies it. Take
 * answers true only when a shortcut was used, which tells the caller to refresh what it shows.
 * Without a save it does nothing.
 */
#include "game/ui/UIMenuShortcuts.h"

#include <algorithm>

#include "game/core/Configuration.h"
#include "game/foundation/input/ManagerInput.h"
#include "game/save/SaveData.h"

namespace {

using Direction = ManagerInput::Direction;

constexpr int32_t HighestLevel = 100;

void ChangeLevels(int32_t by) {
    for (const UnitPtr& unit : SaveData::current->party.units) {
        // Clamped, so a unit at level 100 stays there when raised and one at 1 when lowered. The
        // stats are recalculated before the unit is restored.
        unit->level = std::clamp(unit->level + by, 1, HighestLevel);
        unit->RecalculateInternalStats();
        unit->Restore(false);
    }
}

void AlmostLevelUp() {
    // One point short of the next level, so the next gain can bring it.
    for (const UnitPtr& unit : SaveData::current->party.units) unit->exp = unit->nextEXP - 1;
}

void EarnCoinsAndShards() {
    SaveData::current->wallet.ReceiveCoins(100, true);
    for (const DatabaseItems::Entry* shard : DatabaseItems::GetEntriesForCategory("shard")) {
        SaveData::current->inventory.AddItem(shard, 1);
    }
}

}  // namespace

bool UIMenuShortcuts::Take() {
    const bool isCalled = ManagerInput::SHOULDER_RIGHT_IS_PRESSING() && ManagerInput::RPAD_IS_PRESSING_Y();
    if (!isCalled || SaveData::current == nullptr) return false;
    if (ManagerInput::DPAD_JUST_PRESSED(Direction::Up)) {
        ChangeLevels(1);
    } else if (ManagerInput::DPAD_JUST_PRESSED(Direction::Down)) {
        ChangeLevels(-1);
    } else if (ManagerInput::DPAD_JUST_PRESSED(Direction::Right)) {
        AlmostLevelUp();
    } else if (ManagerInput::DPAD_JUST_PRESSED(Direction::Left)) {
        EarnCoinsAndShards();
    } else if (ManagerInput::MINUS_JUST_PRESSED()) {
        Configuration::DEBUG_FORCE_VOVI_UNAVAILABLE = !Configuration::DEBUG_FORCE_VOVI_UNAVAILABLE;
    } else {
        return false;
    }
    return true;
}
