/*
 * Compares MD5 sums, fast 64-bit sums and Base64 texts with fixed expected values. Base64 is
 * checked in both directions, and malformed texts have to be refused.
 */
#include <fmt/format.h>
#include <fmt/ranges.h>
#include <gtest/gtest.h>

#include "engine/core/Digest.h"

TEST(DigestTest, Md5) {
    // Two digits for each byte keep leading zeros, so the text has 32 characters.
    const auto sum = [](std::string_view bytes) { return fmt::format("{:02x}", fmt::join(Digest::Md5(bytes), "")); };
    EXPECT_EQ(sum(""), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(sum("abc"), "900150983cd24fb0d6963f7d28e17f72");
    // Around the lengths at which one more block is needed.
    EXPECT_EQ(sum(std::string(55, 'a')), "ef1772b6dff9a122358552954ad0df65");
    // 55 bytes, the 0x80 mark and 8 bytes of length fill one block of 64; a 56th byte needs a
    // second block.
    EXPECT_EQ(sum(std::string(56, 'a')), "3b0c8ac703f828b04c6c197006d17218");
    EXPECT_EQ(sum("12345678901234567890123456789012345678901234567890123456789012345678901234567890"),
              "57edf4a22be3c955ac49da2e2107b67a");
}

TEST(DigestTest, FastSumsNeverChange) {
    EXPECT_EQ(Digest::Fast(""), 0u);
    EXPECT_EQ(Digest::Fast("maps/1/bottom.png"), 11157562628765255109u);
    // A zero byte at the end counts, and so does the second argument.
    EXPECT_NE(Digest::Fast("a"), Digest::Fast(std::string_view("a\0", 2)));
    EXPECT_NE(Digest::Fast("a"), Digest::Fast("a", 1));
}

TEST(DigestTest, Base64) {
    // One, two and three bytes give two, one and no "=". The last row yields both "+" and "/".
    for (const auto& [bytes, text] : {std::pair<std::string, std::string>{"", ""},
                                      {"f", "Zg=="},
                                      {"fo", "Zm8="},
                                      {"foo", "Zm9v"},
                                      {"\xfb\xff\xfe", "+//+"}}) {
        EXPECT_EQ(Digest::ToBase64(bytes), text);
        EXPECT_EQ(Digest::FromBase64(text), bytes);
    }
    for (const char* bad : {"Zg=", "Zg", "Z===", "====", "Zm9v\n", "Zm 9", "Zg==Zg=="}) {
        EXPECT_FALSE(Digest::FromBase64(bad)) << bad;
    }
}
