#pragma once

#include <filesystem>
#include <string>
#include <vector>

// Frames of effects straight from their recipes, to look at while one works on them: a row each, from first to last.
namespace EffectSheet {

// `names`: folders, or beginnings of their names; none for all.
bool Draw(const std::filesystem::path& file, const std::vector<std::string>& names,
          const std::filesystem::path& content);

}  // namespace EffectSheet
