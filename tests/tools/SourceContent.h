#pragma once

#include <filesystem>

#include "engine/core/Files.h"

// The content's sources in this checkout.
inline const std::filesystem::path Content = Files::SourceFolder();
