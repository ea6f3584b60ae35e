#pragma once

#include "game/data/DatabaseItems.h"
#include "game/save/PlayedGame.h"

class Unit;

// Items that act on one creature: medicine, cures and the growth berry.
class ItemUsage {
  public:
    // Whether it would do anything now.
    static bool DoesUnitNeedItem(Unit& unit, const DatabaseItems::Entry& item, const SaveData* game = PlayedGame());
    // Creatures grow up after battles that raise their level; whoever gets the last level otherwise stays as it is.
    static bool EndsGrowingUp(const Unit& unit, const DatabaseItems::Entry& item, const SaveData* game = PlayedGame());
    // Whether its HP are lost on the creature, which has the effect "Sick".
    static bool IsLostOnSick(Unit& unit, const DatabaseItems::Entry& item);
    // `consume` takes one out of the game's bag, whatever comes of it.
    static void ApplyItem(Unit& unit, const DatabaseItems::Entry& item, bool consume, SaveData* game = PlayedGame());
};
