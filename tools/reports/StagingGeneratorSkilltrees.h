#pragma once

#include <set>
#include <string>
#include <string_view>

#include "game/data/DatabaseSkills.h"

// Proposes a skill tree for every family: sixteen skills at rising levels, drawn from pools by a fixed pattern. It
// reads seven lists of skill ids in its folder, and writes "result.csv" beside them.
struct StagingGeneratorSkilltrees {
    static constexpr const char* Folder = "Assets/staging/generators/skilltrees/";
    using Taken = std::set<const DatabaseSkills::Entry*>;

    static void Execute();
    // Skills that are unknown or taken already are logged and left out.
    static void ExtractSkills(const std::string& path, DatabaseSkills::List& target, Taken& taken);
    enum class Neutral { Forbidden, Allowed };
    // None when the pool has nothing left for that element.
    static const DatabaseSkills::Entry* PickRandomSkill(DatabaseSkills::List pool, const Taken& excluded,
                                                        std::string_view element, Neutral neutral);
};
