#pragma once

#include <filesystem>
#include <vector>

#include "tools/builder/Job.h"

// Looks at all creatures at once.
namespace CreatureChecks {

// Species of different families that a player could take for one another: their pictures, small and grey, are compared.
std::vector<JobOutput::Finding> FindAlike(const std::filesystem::path& content);

}  // namespace CreatureChecks
