#pragma once

#include <string_view>

class SaveData;

// Repairs a game that its player can't leave the place of any more: the hero stands at the beginning of the first map
// again, and somebody of the party can stand. How far it goes depends on the rules of the game. Nothing reaches the
// disk before the player saves.
struct SafeMode {
    // A game that permadeath has ended opens with a code from the support alone, and is left as it is.
    enum class Outcome { Repaired, NeedsCode };
    static Outcome Repair(SaveData& save);
    // False for a wrong code.
    static bool Unlock(SaveData& save, std::string_view code);
};
