#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

// The files in which most editions keep their slots.
namespace SlotFiles {

std::filesystem::path PathOf(int32_t slot);
bool Exists(int32_t slot);
// Replaces the whole file or leaves it as it was. An empty text means success, anything else is the reason.
std::string Write(int32_t slot, std::string_view bytes);
// None when it can't be read, or is larger than any save.
std::optional<std::string> Read(int32_t slot);
bool Remove(int32_t slot);  // false when it is still there

}  // namespace SlotFiles
