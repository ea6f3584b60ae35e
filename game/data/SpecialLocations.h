#pragma once

#include <cstdint>
#include <vector>

#include "DatabaseMonsters.h"
#include "Table.h"

// Where the rare creatures of the old tales are met: a few species on fixed maps, beside those that live in the grass.
// Part of the distribution of wild creatures, which fills it at the start; afterwards it is only read.
class SpecialLocations {
  public:
    using Species = DatabaseMonsters::List;
    using SpeciesByMap = Table<int32_t, Species>;
    using MapsBySpecies = Table<const DatabaseMonsters::Entry*, std::vector<int32_t>>;

    static inline Species wardens;
    static inline Species abyssalWardens;
    static inline Species chaosSiblings;
    static inline const DatabaseMonsters::Entry* mirawing = nullptr;
    static inline std::vector<int32_t> mirawingLocations;
    static inline Species cadiumDragonsDuringLoganQuest;
    static inline std::vector<int32_t> cadiumMapsWithDragonsDuringLoganQuest;

    static inline MapsBySpecies tyrantLocations;
    static inline MapsBySpecies abyssalLocations;
    static inline MapsBySpecies extinctLocations;
    static inline MapsBySpecies primordialTyrantLocations;
    static inline MapsBySpecies greaterDrakeLocations;

    // The same the other way round: who is met on a map.
    static inline SpeciesByMap distributedTyrants;
    static inline SpeciesByMap distributedAbyssals;
    static inline SpeciesByMap distributedExtincts;
    static inline SpeciesByMap distributedPrimordialTyrants;
    static inline SpeciesByMap distributedGreaterDrakes;

  protected:
    static void Build();
    static void IndexByMap();
};
