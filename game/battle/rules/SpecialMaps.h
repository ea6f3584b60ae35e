#pragma once

#include <cstdint>

#include "SaveData.h"

// Places with rules of their own in battles.
struct SpecialMaps {
    static constexpr int32_t FirstOfAbyss = 477;
    static constexpr int32_t LastOfAbyss = 529;

    // Where the current game is; 0 between games.
    static int32_t Current() { return SaveData::current ? SaveData::current->mapID : 0; }
    static bool IsInTheAbyss() { return Current() >= FirstOfAbyss && Current() <= LastOfAbyss; }
    static bool IsInTheAbyssOrBeyond() { return Current() >= FirstOfAbyss; }
};
