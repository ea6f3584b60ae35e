#pragma once

#include <filesystem>
#include <string>
#include <vector>

// Sounds to look at, for whoever can't listen: a cell for each, time from left to right, pitch from bottom to top.
namespace SoundSheet {

// Those of the packs whose names hold one of the given texts, or all. Also prints what can be measured: seconds, how
// loud the loudest moment and the whole are, the highest peak, and for music how far it jumps where it begins again.
bool Draw(const std::filesystem::path& file, const std::vector<std::string>& names);

}  // namespace SoundSheet
