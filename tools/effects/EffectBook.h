#pragma once

#include <filesystem>
#include <functional>
#include <string>

#include "tools/effects/EffectRecipe.h"

// The recipes of all effect folders, as they stand in content/effects/.
namespace EffectBook {

using Complaint = std::function<void(const std::string& file, int line, const std::string& reason)>;
EffectRecipe::Book Read(const std::filesystem::path& content, const Complaint& complain);

std::filesystem::path Props(const std::filesystem::path& content);

}  // namespace EffectBook
