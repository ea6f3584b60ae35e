#pragma once

#include <map>
#include <set>

#include "game/data/DatabaseItems.h"
#include "game/data/DatabaseMonsters.h"
#include "game/save/tables/DatabaseTamers.h"

// Orders records of the tables by what saved games call them and not by their addresses, so that a save has the same
// bytes in every run.
struct RecordOrder {
    bool operator()(const DatabaseMonsters::Entry* a, const DatabaseMonsters::Entry* b) const {
        return a->uniqueID < b->uniqueID;
    }
    bool operator()(const DatabaseItems::Entry* a, const DatabaseItems::Entry* b) const { return a->id < b->id; }
    bool operator()(const DatabaseTamers::Entry* a, const DatabaseTamers::Entry* b) const { return a->id < b->id; }
};

template <class Record, class Value>
using RecordMap = std::map<const Record*, Value, RecordOrder>;

using SpeciesSet = std::set<const DatabaseMonsters::Entry*, RecordOrder>;
