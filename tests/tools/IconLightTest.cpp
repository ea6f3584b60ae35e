#include <gtest/gtest.h>

#include "tools/icons/IconLight.h"

namespace {

constexpr int Side = 128;
constexpr uint32_t Red = 0xff4040e0;

int RedOf(uint32_t pixel) {
    return static_cast<int>(pixel & 255);
}

}  // namespace

// A flat disc becomes a ball under the lamp, and nothing changes its shape.
TEST(IconLight, FallsFromAboveOnTheLeft) {
    const auto isInside = [](int x, int y) {
        return (x - Side / 2) * (x - Side / 2) + (y - Side / 2) * (y - Side / 2) < 50 * 50;
    };
    std::vector<uint32_t> pixels(Side * Side);
    for (int y = 0; y < Side; y++) {
        for (int x = 0; x < Side; x++) pixels[y * Side + x] = isInside(x, y) ? Red : 0;
    }
    pixels[Side / 2 * Side + 15] = 0x80202070;  // half covered, at the edge
    IconLight::Fall(pixels, Side);

    const auto at = [&](int x, int y) { return pixels[y * Side + x]; };
    EXPECT_EQ(at(Side / 2, Side / 2), Red);
    EXPECT_LT(RedOf(at(Side / 2 + 32, Side / 2 + 34)), RedOf(Red) - 20);
    EXPECT_GT(at(Side / 2 - 20, Side / 2 - 42) >> 8 & 255, Red >> 8 & 255);
    EXPECT_EQ(at(2, 2), 0u);
    EXPECT_EQ(at(15, Side / 2) >> 24, 0x80u);
}
