#pragma once

#include <filesystem>
#include <string>
#include <vector>

// People straight from their recipes, to look at while one works on them: from three sides, walking and running.
namespace PeopleSheet {

bool Draw(const std::filesystem::path& file, const std::vector<std::string>& names,
          const std::filesystem::path& content);

// Their faces in all moods.
bool DrawFaces(const std::filesystem::path& file, const std::vector<std::string>& names,
               const std::filesystem::path& content);

}  // namespace PeopleSheet
