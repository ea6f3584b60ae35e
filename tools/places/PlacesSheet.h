#pragma once

#include <filesystem>
#include <string>
#include <vector>

// Whole maps straight from their sources, to look at while one works on them; with "grid" behind the map's number the
// tiles are numbered. `DrawThings` shows what can stand on them.
namespace PlacesSheet {

bool DrawMap(const std::filesystem::path& file, const std::vector<std::string>& words,
             const std::filesystem::path& content);
bool DrawThings(const std::filesystem::path& file, const std::vector<std::string>& names,
                const std::filesystem::path& content);

}  // namespace PlacesSheet
