#pragma once

#include <filesystem>
#include <functional>
#include <string>

#include "tools/effects/EffectRecipe.h"

class ContentSource;

// The recipes of all effect folders, as they stand in content/effects/.
namespace EffectBook {

// What can't be understood is a finding of the source, or is told to somebody.
EffectRecipe::Book Read(ContentSource& source);
using Complaint = std::function<void(const std::string& file, int line, const std::string& reason)>;
EffectRecipe::Book Read(const std::filesystem::path& content, const Complaint& complain);

std::filesystem::path Props(const std::filesystem::path& content);

}  // namespace EffectBook
