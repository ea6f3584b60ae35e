/*
 * Turns text into numbers in two ways and numbers into text. The strict functions give nothing
 * unless the whole text is a number in range; the lenient ones cut, clamp or fall back to a
 * default. Written floats must read back as the same value.
 */
#include <gtest/gtest.h>

#include <clocale>
#include <cmath>
#include <limits>

#include "engine/core/Numbers.h"

TEST(NumbersTest, StrictReadingTakesWholeTextsOnly) {
    // Spaces and line ends around the number and a leading plus are accepted.
    EXPECT_EQ(Numbers::ParseInt(" +12\r\n"), 12);
    EXPECT_EQ(Numbers::ParseInt("-2147483648"), std::numeric_limits<int32_t>::min());
    // 2147483648 is one more than int32_t can hold, and the last text is a full-width digit, not
    // an ASCII one.
    for (const char* bad : {"", " ", "+", "-", "+-1", "1.0", "12a", "1 2", "0x10", "2147483648", "１"}) {
        EXPECT_FALSE(Numbers::ParseInt(bad)) << bad;
    }
    EXPECT_EQ(Numbers::ParseLong("9000000000"), 9000000000);
    EXPECT_EQ(Numbers::ParseDouble("-1.5e2"), -150);
    for (const char* bad : {"1,5", "inf", "nan", "1e999", "."}) EXPECT_FALSE(Numbers::ParseDouble(bad)) << bad;
}

TEST(NumbersTest, LenientReadingCutsAndClamps) {
    EXPECT_EQ(Numbers::IntOr("7.9"), 7);
    // Cuts towards zero; rounding down would give -8.
    EXPECT_EQ(Numbers::IntOr("-7.9"), -7);
    EXPECT_EQ(Numbers::IntOr("3000000000"), std::numeric_limits<int32_t>::max());
    EXPECT_EQ(Numbers::IntOr("many"), 0);
    EXPECT_EQ(Numbers::IntOr("many", 5), 5);
    EXPECT_EQ(Numbers::FloatOr("0.25"), 0.25f);
    // A NaN becomes 0, since it has no place in a range to clamp to.
    EXPECT_EQ(Numbers::FloatOr("nan"), 0);
    EXPECT_EQ(Numbers::Truncate(std::nan("")), 0);
    EXPECT_EQ(Numbers::Truncate(-1e30), std::numeric_limits<int32_t>::min());
}

TEST(NumbersTest, TextsAreShortAndReadBackTheSame) {
    EXPECT_EQ(Numbers::ToText(12.5f), "12.5");
    EXPECT_EQ(Numbers::ToText(3.0f), "3");
    EXPECT_EQ(Numbers::ToText(0.1f), "0.1");
    // The sign of a negative zero is dropped.
    EXPECT_EQ(Numbers::ToText(-0.0f), "0");
    EXPECT_EQ(Numbers::ToText(100000.0f), "100000");
    EXPECT_EQ(Numbers::ToText(0.001), "0.001");
    EXPECT_EQ(Numbers::ToText(1e30), "1e+30");
    EXPECT_EQ(Numbers::ToText(true), "True");
    // Compared exactly, not nearly: one digit too few in the text would give a neighbouring float.
    for (const float value : {1.0f / 3, 16777216.0f, 1e-30f, 3.4e38f, -123456.79f}) {
        EXPECT_EQ(Numbers::FloatOr(Numbers::ToText(value)), value);
    }
}
