#pragma once

#include <string_view>

#include "DatabaseTamers.h"
#include "Unit.h"

class ManagerMap;

// How the map asks for a battle. The room of battles fills it in; until then nobody fights, and the story goes on.
struct MapBattles {
    // Both answer whether the battle begins. It sets the map's BATTLE_IN_PROGRESS, and takes it back.
    static inline bool (*startWild)(ManagerMap& map, const UnitPtr& creature) = nullptr;
    static inline bool (*startTamer)(ManagerMap& map, const DatabaseTamers::Entry& tamer,
                                     std::string_view background) = nullptr;
    static inline bool (*isUnderWay)() = nullptr;
};
