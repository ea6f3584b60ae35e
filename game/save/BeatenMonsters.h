#pragma once

#include <cstdint>

#include "game/save/format/RecordOrder.h"

class BinaryReader;
class BinaryWriter;

// How many creatures of each species the player has defeated.
class BeatenMonsters {
  public:
    BeatenMonsters() = default;
    explicit BeatenMonsters(BinaryReader& reader);
    void ToBinary(BinaryWriter& writer) const;

    RecordMap<DatabaseMonsters::Entry, uint16_t> data;

    void ReportDefeat(const DatabaseMonsters::Entry* species);
    uint16_t GetCount(const DatabaseMonsters::Entry* species) const;
};
