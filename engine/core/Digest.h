#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// Sums and text forms of bytes.
namespace Digest {

std::array<uint8_t, 16> Md5(std::string_view bytes);
// A fast 64-bit sum for caches; its value never changes between versions.
uint64_t Fast(std::string_view bytes, uint64_t seed = 0);

// The standard alphabet with padding, no line breaks.
std::string ToBase64(std::string_view bytes);
std::optional<std::string> FromBase64(std::string_view text);

}  // namespace Digest
