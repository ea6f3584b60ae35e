#pragma once

#include <cstdint>

#include "game/core/Maps.h"
#include "game/save/SaveData.h"

// Places with rules of their own in battles.
struct SpecialMaps {
    static bool IsInTheAbyss(const SaveData& game) {
        return game.mapID >= Maps::FirstAbyssal && game.mapID <= Maps::LastAbyssal;
    }
    static bool IsInTheAbyssOrBeyond(const SaveData& game) { return game.mapID >= Maps::FirstAbyssal; }
};
