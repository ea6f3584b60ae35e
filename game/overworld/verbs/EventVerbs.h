#pragma once

#include <vector>

#include "game/overworld/events/VerbTable.h"

// The families of verbs. Each list belongs to the file of its name.
namespace EventVerbs {

using List = std::vector<VerbTable::Verb>;
List Flow();
List Talk();
List Camera();
List Sounds();
List Bodies();
List World();
List Items();
List Parties();
List Checks();
List Screens();
List Powers();

}  // namespace EventVerbs
