#pragma once

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/core/Routine.h"
#include "game/core/DatabaseLanguages.h"

// Brings all texts of one language from the packs.
class LanguageLoader {
  public:
    // The lines of every string file, by its id.
    using Table = std::unordered_map<std::string, std::vector<std::string>>;

    // Over the next frames; `isAsync`: the work itself is done beside them. A folder that can't be had leaves its texts
    // missing and holds nothing up; a damaged file comes in another language.
    static Routine Load(DatabaseLanguages::Entry language, bool isAsync, std::shared_ptr<Table> into);
    // Before it returns, from the resource tree.
    static Table LoadNow(const DatabaseLanguages::Entry& language);
};
