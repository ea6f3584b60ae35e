#pragma once

#include <filesystem>
#include <string>
#include <vector>

// Whole maps straight from their sources, to look at while one works on them. Behind the map's number can stand how
// many pixels a unit gets, or "grid" for numbered tiles, and which part is wanted ("10,4,20,12"). `DrawThings` shows
// what can stand on them.
namespace PlacesSheet {

bool DrawMap(const std::filesystem::path& file, const std::vector<std::string>& words,
             const std::filesystem::path& content);
bool DrawThings(const std::filesystem::path& file, const std::vector<std::string>& names,
                const std::filesystem::path& content);

// A battle's backdrop at rest, as a usual screen shows it.
bool DrawBackdrop(const std::filesystem::path& file, const std::vector<std::string>& names,
                  const std::filesystem::path& content);

}  // namespace PlacesSheet
