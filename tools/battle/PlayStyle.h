#pragma once

#include <functional>
#include <string_view>

#include "game/battle/rules/Battle.h"
#include "game/save/Party.h"

// How the player's side of a measured battle is played: by people of all kinds, or by a trick that needs no thought and
// so must not beat everybody.
struct PlayStyle {
    std::string_view name;
    // Decides whenever the battle asks for an action or a replacement; none: as loosely as the opponents do.
    std::function<BattleAction(const Battle& battle)> decide;
    // Changes the party and packs a bag that is empty; none: both stay as they are.
    std::function<void(Party& party)> prepare;

    // Thinks and takes medicine in time, as tours do.
    static const PlayStyle Careful;
    // Thinks as well, but has left the bag at home.
    static const PlayStyle Average;
    // Chooses as the opponents do, and takes no medicine.
    static const PlayStyle Hasty;
    // Everybody only uses the first attack that it knows.
    static const PlayStyle FirstSkill;
    // The strongest comes alone, and keeps the opponent asleep.
    static const PlayStyle Lullaby;
    // A mushroom of the strongest one's level comes alone, and lives on what it drains.
    static const PlayStyle Freeloader;
    // As with the first skill, but the whole purse has gone into ultra potions.
    static const PlayStyle Spender;
};
