#pragma once

#include <cstdint>

#include "Maps.h"
#include "SaveData.h"

// Places with rules of their own in battles.
struct SpecialMaps {
    // Where the current game is; 0 between games.
    static int32_t Current() { return SaveData::current ? SaveData::current->mapID : 0; }
    static bool IsInTheAbyss() { return Current() >= Maps::FirstAbyssal && Current() <= Maps::LastAbyssal; }
    static bool IsInTheAbyssOrBeyond() { return Current() >= Maps::FirstAbyssal; }
};
