/*
 * Computes an MD5 sum and a quick 64-bit sum, and turns bytes into Base64 and back. Both sums
 * build their words from single bytes, lowest first, so the results don't depend on the machine's
 * byte order. The calls share nothing but constant tables, two of which are built at first use.
 */
#include "engine/core/Digest.h"

#include <bit>
#include <cmath>

namespace {

constexpr std::string_view Alphabet = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

uint32_t ReadWord(const char* bytes) {
    uint32_t word = 0;
    // From the highest byte down: 78 56 34 12 becomes 0x12345678.
    for (int i = 3; i >= 0; --i) word = word << 8 | static_cast<uint8_t>(bytes[i]);
    return word;
}

uint64_t ReadLongWord(const char* bytes) {
    return uint64_t{ReadWord(bytes + 4)} << 32 | ReadWord(bytes);
}

std::array<uint32_t, 64> MakeMd5Table() {
    std::array<uint32_t, 64> table;
    for (int i = 0; i < 64; ++i)
        table[i] = static_cast<uint32_t>(std::floor(std::fabs(std::sin(i + 1.0)) * 4294967296.0));
    return table;
}

void MixMd5Block(std::array<uint32_t, 4>& state, const char* block) {
    static const std::array<uint32_t, 64> table = MakeMd5Table();
    static constexpr int Turns[4][4] = {{7, 12, 17, 22}, {5, 9, 14, 20}, {4, 11, 16, 23}, {6, 10, 15, 21}};
    auto [a, b, c, d] = state;
    for (int i = 0; i < 64; ++i) {
        uint32_t mixed;
        int word;
        switch (i / 16) {
            case 0:
                mixed = (b & c) | (~b & d), word = i;
                break;
            case 1:
                mixed = (d & b) | (~d & c), word = (5 * i + 1) % 16;
                break;
            case 2:
                mixed = b ^ c ^ d, word = (3 * i + 5) % 16;
                break;
            default:
                mixed = c ^ (b | ~d), word = 7 * i % 16;
                break;
        }
        // Taken before the four words move on, as it needs the old `a`, and `b` below still has to
        // be the old one.
        mixed += a + table[i] + ReadWord(block + word * 4);
        a = d;
        d = c;
        c = b;
        b += std::rotl(mixed, Turns[i / 16][i % 4]);
    }
    state[0] += a;
    state[1] += b;
    state[2] += c;
    state[3] += d;
}

// Each step can be undone, the product because its factor is odd, so two different values never
// give the same result.
uint64_t Spread(uint64_t value) {
    value ^= value >> 23;
    value *= 0x2127599bf4325c37;
    return value ^ (value >> 47);
}

}  // namespace

std::array<uint8_t, 16> Digest::Md5(std::string_view bytes) {
    std::array<uint32_t, 4> state = {0x67452301, 0xefcdab89, 0x98badcfe, 0x10325476};
    size_t at = 0;
    for (; bytes.size() - at >= 64; at += 64) MixMd5Block(state, bytes.data() + at);

    // The rest, a mark, and the length in bits fill one last block or two.
    std::string tail(bytes.substr(at));
    tail += '\x80';
    // With the eight bytes of length this makes 64 or 128. A rest of 55 bytes is 56 with its mark
    // and fits one block; a rest of 56 needs two.
    tail.resize(tail.size() <= 56 ? 56 : 120, '\0');
    for (int i = 0; i < 8; ++i) tail += static_cast<char>(uint64_t{bytes.size()} * 8 >> (8 * i));
    for (size_t block = 0; block < tail.size(); block += 64) MixMd5Block(state, tail.data() + block);

    std::array<uint8_t, 16> sum;
    for (int i = 0; i < 16; ++i) sum[i] = static_cast<uint8_t>(state[i / 4] >> (i % 4 * 8));
    return sum;
}

uint64_t Digest::Fast(std::string_view bytes, uint64_t seed) {
    constexpr uint64_t Factor = 0x880355f21e6d1965;
    // The length goes in first: "a" and "a" with a zero byte behind it leave the same `rest`
    // below, and only this tells them apart.
    uint64_t sum = seed ^ (bytes.size() * Factor);
    while (bytes.size() >= 8) {
        sum = (sum ^ Spread(ReadLongWord(bytes.data()))) * Factor;
        bytes.remove_prefix(8);
    }
    if (!bytes.empty()) {
        uint64_t rest = 0;
        for (size_t i = bytes.size(); i-- > 0;) rest = rest << 8 | static_cast<uint8_t>(bytes[i]);
        sum = (sum ^ Spread(rest)) * Factor;
    }
    return Spread(sum);
}

std::string Digest::ToBase64(std::string_view bytes) {
    std::string text;
    text.reserve((bytes.size() + 2) / 3 * 4);
    for (size_t at = 0; at < bytes.size(); at += 3) {
        uint32_t group = 0;
        for (size_t i = 0; i < 3; ++i)
            group = group << 8 | (at + i < bytes.size() ? static_cast<uint8_t>(bytes[at + i]) : 0);
        // A group of n bytes gives n + 1 letters, then padding. The single byte "M" is 0x4D0000
        // here: letters 19 and 16, so "TQ==".
        for (size_t i = 0; i < 4; ++i) text += at + i <= bytes.size() ? Alphabet[group >> (18 - 6 * i) & 63] : '=';
    }
    return text;
}

std::optional<std::string> Digest::FromBase64(std::string_view text) {
    static const auto values = [] {
        std::array<int8_t, 256> table;
        table.fill(-1);
        for (size_t i = 0; i < Alphabet.size(); ++i) table[static_cast<uint8_t>(Alphabet[i])] = static_cast<int8_t>(i);
        return table;
    }();
    if (text.size() % 4 != 0) return std::nullopt;
    // Only one or two signs at the very end count as padding. Any other '=' has no value in the
    // table and makes the text invalid. An empty text gives empty bytes, not none.
    const size_t padding = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
    const std::string_view letters = text.substr(0, text.size() - padding);

    std::string bytes;
    bytes.reserve(text.size() / 4 * 3);
    uint32_t group = 0;
    for (size_t i = 0; i < letters.size(); ++i) {
        const int value = values[static_cast<uint8_t>(letters[i])];
        if (value < 0) return std::nullopt;
        // Never cleared: older bits move up and the cast to one byte drops them. "TQ==" gives 19 *
        // 64 + 16 = 1232, and shifted by 4 that is 77, "M".
        group = group << 6 | static_cast<uint32_t>(value);
        // Every letter but the first of a group completes a byte.
        if (i % 4 != 0) bytes += static_cast<char>(group >> (6 - 2 * (i % 4)));
    }
    return bytes;
}
