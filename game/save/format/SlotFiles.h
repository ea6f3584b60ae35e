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

// When the slot was written last, in seconds since 1970; 0 when that isn't known. A copy of a story takes its time
// along.
int64_t TimeOf(int32_t slot);
void SetTime(int32_t slot, int64_t time);

}  // namespace SlotFiles
