#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "game/core/Table.h"
#include "game/data/DatabaseMonsters.h"

// Where the rare creatures of the old tales are met: a few species on fixed maps, beside those that live in the grass.
// Part of the distribution of wild creatures, which fills it at the start; afterwards it is only read.
class SpecialLocations {
  public:
    using Species = DatabaseMonsters::List;
    using SpeciesByMap = Table<int32_t, Species>;
    using MapsBySpecies = Table<const DatabaseMonsters::Entry*, std::vector<int32_t>>;

    static Species wardens;
    static Species abyssalWardens;
    static Species chaosSiblings;
    static inline const DatabaseMonsters::Entry* mirawing = nullptr;
    static std::vector<int32_t> mirawingLocations;
    static Species cadiumDragonsDuringLoganQuest;
    static std::vector<int32_t> cadiumMapsWithDragonsDuringLoganQuest;

    static MapsBySpecies tyrantLocations;
    static MapsBySpecies abyssalLocations;
    static MapsBySpecies extinctLocations;
    static MapsBySpecies primordialTyrantLocations;
    static MapsBySpecies greaterDrakeLocations;

    // The same the other way round: who is met on a map.
    static SpeciesByMap distributedTyrants;
    static SpeciesByMap distributedAbyssals;
    static SpeciesByMap distributedExtincts;
    static SpeciesByMap distributedPrimordialTyrants;
    static SpeciesByMap distributedGreaterDrakes;

    // All who come to the grass of a map at some point of the story. Needs no table to be loaded.
    struct Visitor {
        std::string_view species;
        std::vector<int32_t> switches;  // from when these are on
    };
    static std::vector<Visitor> VisitorsOf(int32_t mapID);

  protected:
    static void Build();
    static void IndexByMap();
};
