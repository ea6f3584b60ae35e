#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "engine/core/Json.h"
#include "engine/core/Routine.h"
#include "game/core/Table.h"
#include "game/data/DatabaseMonsters.h"
#include "game/save/tables/SpecialLocations.h"

class SaveData;

// Which species live in the grass of each map.
class DatabaseDistribution : public SpecialLocations {
  public:
    // One map: the species of each of its blocks of grass. Caves have one block, 1.
    class Entry {
      public:
        Entry() = default;
        explicit Entry(const Json& json);

        Table<int32_t, Species> blocks;

        // None when nothing can be met there.
        const Species* GetPossibleEncounters(int32_t block, const SaveData& save) const;
        void PrintBlocks() const;
    };
    static const Table<int32_t, Entry>& data;
    // Every block of every map, in the order of the file.
    static const std::vector<const Species*>& CompleteListOfEveryGrassBlock;

    // Loads the table over the next frames, and then calls back once, whatever has happened.
    static Routine Initialize(std::function<void()> callback);

    // A map that the table lacks gets an empty record.
    static const Entry& GetEntry(int32_t mapID);
    // Who lives in a block of grass by the rules of that game; none when nothing does. The younger stages come along.
    static const Species* GetInhabitants(int32_t mapID, int32_t block, const SaveData& save);
    // Some block of some map, always the same one for the same three numbers.
    static const Species& GetRandomizedBlock(int32_t mapID, int32_t block, int32_t seed);
};
