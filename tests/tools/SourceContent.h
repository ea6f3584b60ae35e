#pragma once

#include <filesystem>

// The content's sources in this checkout.
inline const std::filesystem::path CONTENT = std::filesystem::path(SOURCE_FOLDER) / "content";
