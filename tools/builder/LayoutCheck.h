#pragma once

#include <vector>

#include "tools/builder/Job.h"

// Asks the game's program, which stands beside this one and alone knows what its screens have to hold. The packs have
// to be built.
namespace LayoutCheck {

std::vector<JobOutput::Finding> Find();

}  // namespace LayoutCheck
