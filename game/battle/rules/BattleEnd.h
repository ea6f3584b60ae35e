#pragma once

#include <cstdint>
#include <optional>

#include "game/save/creature/Unit.h"

// How a battle ended, and what that means for the player.
struct BattleEnd {
    enum class Kind : uint8_t {
        Victory,  // the ledger is paid out by PostBattle
        Defeat,
        PlayerEscaped,
        EnemyEscaped,
        Capture,  // `captured` needs a place
        Story,    // the script has told enough
        NobodyThere,
    };
    // Where the player wakes up after a defeat that counts, with half of their strength. None: where the battle began.
    struct Checkpoint {
        int32_t mapID = 0;
        int32_t x = 0;
        int32_t y = 0;
    };

    Kind kind = Kind::Victory;
    UnitPtr captured;
    std::optional<Checkpoint> checkpoint;
};
