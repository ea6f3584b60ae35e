#pragma once

#include <memory>
#include <vector>

#include "game/core/TextAsset.h"
#include "game/data/DatabaseMonsters.h"

// Makes the records of all species from their two files. It runs beside the frames and reads only tables that were
// complete before.
class SpeciesLoader {
  public:
    using Records = std::vector<std::unique_ptr<DatabaseMonsters::Entry>>;

    static Records Build(const TextAsset& monsters, const TextAsset& grunts);
};
