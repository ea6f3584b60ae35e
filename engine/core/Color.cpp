/*
 * Turns hex text into channels of 0 to 1, and gives nothing for a wrong length or digit.
 */
#include "engine/core/Color.h"

#include <array>

namespace {

int DigitValue(char c) {
    if (c >= '0' && c <= '9') return c - '0';
    if (c >= 'a' && c <= 'f') return c - 'a' + 10;
    if (c >= 'A' && c <= 'F') return c - 'A' + 10;
    return -1;
}

}  // namespace

std::optional<Color> Color::FromHex(std::string_view text) {
    if (text.starts_with('#')) text.remove_prefix(1);
    if (text.size() != 3 && text.size() != 6 && text.size() != 8) return std::nullopt;

    const size_t digits = text.size() == 3 ? 1 : 2;
    std::array<float, 4> channels = {1, 1, 1, 1};
    for (size_t i = 0; i * digits < text.size(); ++i) {
        const int high = DigitValue(text[i * digits]);
        // With one digit per channel this is the same character again, so "F80" reads as "FF8800":
        // the 8 becomes 136 / 255, about 0.53.
        const int low = DigitValue(text[i * digits + digits - 1]);
        if (high < 0 || low < 0) return std::nullopt;
        channels[i] = static_cast<float>(high * 16 + low) / 255;
    }
    return Color{channels[0], channels[1], channels[2], channels[3]};
}
