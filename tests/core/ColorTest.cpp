/*
 * Reads colours of three, six or eight hexadecimal digits and refuses other lengths, other
 * characters and a second "#".
 */
#include <gtest/gtest.h>

#include "engine/core/Color.h"

TEST(ColorTest, ReadsHexadecimalColours) {
    EXPECT_EQ(Color::FromHex("#ff0000"), (Color{1, 0, 0, 1}));
    EXPECT_EQ(Color::FromHex("0F0"), (Color{0, 1, 0, 1}));
    // The last pair is the alpha, here 0.
    EXPECT_EQ(Color::FromHex("#0000FF00"), (Color{0, 0, 1, 0}));
    for (const char* bad : {"", "#", "#12", "#12345", "#gg0000", "##ff000"}) EXPECT_FALSE(Color::FromHex(bad)) << bad;
}
