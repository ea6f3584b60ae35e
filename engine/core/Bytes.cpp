/*
 * Writes and reads numbers byte by byte, lowest first, whatever the machine's own order:
 * 0x01020304 becomes 04 03 02 01. All reads go through Raw, which checks the bounds.
 */
#include "engine/core/Bytes.h"

#include <bit>

void ByteWriter::Int(int32_t value) {
    auto rest = static_cast<uint32_t>(value);
    for (int i = 0; i < 4; ++i, rest >>= 8) Byte(static_cast<uint8_t>(rest));
}

void ByteWriter::Float(float value) {
    Int(std::bit_cast<int32_t>(value));
}

uint8_t ByteReader::Byte() {
    const std::string_view byte = Raw(1);
    return byte.empty() ? 0 : static_cast<uint8_t>(byte[0]);
}

int32_t ByteReader::Int() {
    uint32_t value = 0;
    const std::string_view bytes = Raw(4);
    for (size_t i = 0; i < bytes.size(); ++i) value |= uint32_t{static_cast<uint8_t>(bytes[i])} << (8 * i);
    return static_cast<int32_t>(value);
}

float ByteReader::Float() {
    return std::bit_cast<float>(Int());
}

std::string_view ByteReader::Raw(size_t count) {
    if (count > Left()) {
        failed_ = true;
        // Jumps to the end, so a smaller read afterwards fails too instead of taking bytes from
        // the wrong place.
        at_ = bytes_.size();
        return {};
    }
    const std::string_view part = bytes_.substr(at_, count);
    at_ += count;
    return part;
}
