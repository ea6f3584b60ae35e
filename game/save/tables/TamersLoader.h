#pragma once

#include "game/core/TextAsset.h"
#include "game/save/tables/DatabaseTamers.h"

// Makes the records of all tamers from their two files, with every creature of their parties. It runs beside the frames
// and reads only tables that were complete before.
class TamersLoader {
  public:
    using Records = Table<std::string, DatabaseTamers::Entry>;

    static Records Build(const TextAsset& tamers, const TextAsset& seeds);
};
