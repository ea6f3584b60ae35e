/*
 * Encodes numbers and texts into the byte buffer of a save, lowest byte first.
 */
#include "game/core/BinaryWriter.h"

#include <algorithm>

#include "engine/core/Text.h"

namespace {

bool IsAscii(std::string_view text) {
    return std::ranges::all_of(text, [](char letter) { return static_cast<signed char>(letter) >= 0; });
}

}  // namespace

void BinaryWriter::Short(int32_t value) {
    UnsignedShort(static_cast<uint16_t>(std::clamp<int32_t>(value, INT16_MIN, INT16_MAX)));
}

void BinaryWriter::UnsignedShort(uint16_t value) {
    bytes_.Byte(static_cast<uint8_t>(value));
    bytes_.Byte(static_cast<uint8_t>(value >> 8));
}

void BinaryWriter::Text(std::string_view text) {
    // A damaged letter would make the whole save unreadable.
    if (!IsAscii(text)) {
        // Pure ASCII skips this step. A repaired text starts over, so the length below counts the
        // repaired bytes.
        const std::string valid = ::Text::MakeValid(text);
        if (valid != text) return Text(valid);
    }
    size_t rest = text.size();
    // Seven bits go out at a time, lowest first: 300 becomes 0xAC, 0x02, and an empty text a
    // single 0.
    for (; rest >= MoreFollows; rest >>= 7) bytes_.Byte(static_cast<uint8_t>(rest) | MoreFollows);
    bytes_.Byte(static_cast<uint8_t>(rest));
    bytes_.Raw(text);
}
