#pragma once

#include <filesystem>
#include <string>
#include <vector>

// Contact sheets: many pictures of one kind beside each other, to look at.
namespace Sheets {

// `kind` as `lumoran-tool sheet` takes it; `names` picks some of them. False, with a printed reason, on a mistake.
bool Draw(const std::string& kind, const std::filesystem::path& file, const std::vector<std::string>& names,
          const std::filesystem::path& content);

}  // namespace Sheets
