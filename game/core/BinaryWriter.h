#pragma once

#include <chrono>
#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>

#include "engine/core/Bytes.h"
#include "game/core/Configuration.h"

// Writes what saved games are made of: little-endian numbers, and texts behind their length. Records ask it for which
// build they are written, so that a save of an older build can be made as well.
class BinaryWriter {
  public:
    explicit BinaryWriter(int32_t build = Configuration::VERSION_BUILD_NUMBER) : build(build) {}

    const int32_t build;
    // A saved game names it. What has to come out alike every time sets its own.
    std::chrono::system_clock::time_point time = std::chrono::system_clock::now();

    void Byte(uint8_t value) { bytes_.Byte(value); }
    void Bool(bool value) { bytes_.Byte(value ? 1 : 0); }
    void Int(int32_t value) { bytes_.Int(value); }
    // Two bytes. What doesn't fit becomes the nearest value that does.
    void Short(int32_t value);
    void UnsignedShort(uint16_t value);
    void Text(std::string_view text);
    static constexpr uint8_t MoreFollows = 0x80;  // marks each byte of a text's length but the last
    template <std::integral Size>
    void Count(Size count) {
        Int(static_cast<int32_t>(count));
    }
    static bool FitsShort(int32_t value) { return value >= INT16_MIN && value <= INT16_MAX; }

    const std::string& Bytes() const { return bytes_.Bytes(); }
    std::string Take() { return bytes_.Take(); }

  private:
    ByteWriter bytes_;
};
