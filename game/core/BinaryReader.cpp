/*
 * Reads the values of a save in sequence and throws DamagedSave as soon as one can't be right. The
 * fixed-size readers fetch first and then let Check ask whether the bytes ran out. Lengths and
 * counts are compared with what is left before anyone relies on them.
 */
#include "game/core/BinaryReader.h"

#include "engine/core/Text.h"
#include "game/core/BinaryWriter.h"
#include "game/core/DamagedSave.h"

namespace {

constexpr int MostLengthBytes = 5;
constexpr char32_t DamagedLetter = 0xFFFD;

bool IsValid(std::string_view text) {
    for (size_t at = 0; at < text.size();) {
        if (static_cast<signed char>(text[at]) >= 0) {
            ++at;
            continue;
        }
        const Text::Letter letter = Text::ReadLetter(text, at);
        // A damaged byte is one byte long; a genuine U+FFFD takes three in UTF-8 and passes.
        if (letter.code == DamagedLetter && letter.length == 1) return false;
        at += letter.length;
    }
    return true;
}

}  // namespace

void BinaryReader::Check() const {
    if (bytes_.Failed()) throw DamagedSave("the save ends too early");
}

uint8_t BinaryReader::Byte() {
    const uint8_t value = bytes_.Byte();
    Check();
    return value;
}

int32_t BinaryReader::Int() {
    const int32_t value = bytes_.Int();
    Check();
    return value;
}

int16_t BinaryReader::Short() {
    const uint8_t low = bytes_.Byte();
    const uint8_t high = bytes_.Byte();
    Check();
    return static_cast<int16_t>(static_cast<uint16_t>(low | high << 8));
}

std::string BinaryReader::Text() {
    uint64_t length = 0;
    uint8_t part = BinaryWriter::MoreFollows;
    for (int i = 0; (part & BinaryWriter::MoreFollows) != 0; ++i) {
        if (i == MostLengthBytes) throw DamagedSave("a text of impossible length");
        part = Byte();
        // Seven bits per byte, lowest first: parts 44 and 2 give 44 + 2 * 128 = 300. Five parts
        // make up to 35 bits, hence the 64-bit sum.
        length |= static_cast<uint64_t>(part & ~BinaryWriter::MoreFollows) << (7 * i);
    }
    if (length > Left()) throw DamagedSave("a text is longer than the save");
    const std::string_view text = bytes_.Raw(length);
    if (!IsValid(text)) throw DamagedSave("a text is damaged");
    return std::string(text);
}

int32_t BinaryReader::Checked(int32_t count, size_t smallest) const {
    // Dividing avoids an overflowing product; `smallest` must not be 0. With 10 bytes left and 4
    // per entry, 2 pass and 3 throw.
    if (count < 0 || static_cast<size_t>(count) > Left() / smallest)
        throw DamagedSave("a list is longer than the save");
    return count;
}
