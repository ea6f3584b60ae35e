#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/core/Bytes.h"
#include "game/core/Configuration.h"

// Reads the bytes of a saved game. Whatever can't be right throws DamagedSave: no record has to test anything, and no
// count in a file can ask for more memory than the file explains.
class BinaryReader {
  public:
    explicit BinaryReader(std::string_view bytes) : bytes_(bytes) {}

    // The build that wrote the save, once its head has been read. Records ask it what they can expect.
    int32_t build = Configuration::VERSION_BUILD_NUMBER;

    uint8_t Byte();
    bool Bool() { return Byte() != 0; }
    int32_t Int();
    int16_t Short();
    uint16_t UnsignedShort() { return static_cast<uint16_t>(Short()); }
    std::string Text();
    // How many things follow, each of at least `smallest` bytes.
    int32_t Count(size_t smallest = 1) { return Checked(Int(), smallest); }
    int32_t Checked(int32_t count, size_t smallest = 1) const;

    size_t Left() const { return bytes_.Left(); }

  private:
    void Check() const;

    ByteReader bytes_;
};
