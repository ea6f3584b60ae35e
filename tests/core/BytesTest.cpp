/*
 * Packs a byte, an int, a float and raw text in a row, reads the first three back and then reads
 * too far.
 */
#include <gtest/gtest.h>

#include "engine/core/Bytes.h"

TEST(BytesTest, ValuesComeBackAndThenNothing) {
    ByteWriter writer;
    writer.Byte(200);
    writer.Int(-2);
    writer.Float(0.1f);
    writer.Raw("ab");
    // 200 is c8, and -2 follows as four bytes with the lowest first.
    EXPECT_EQ(writer.Bytes().substr(0, 5), std::string("\xc8\xfe\xff\xff\xff"));

    ByteReader reader(writer.Bytes());
    EXPECT_EQ(reader.Byte(), 200);
    EXPECT_EQ(reader.Int(), -2);
    EXPECT_EQ(reader.Float(), 0.1f);
    EXPECT_FALSE(reader.Failed());
    // Two bytes are left, too few for an Int. The failure then stays, even after Raw(0), which
    // needs no bytes.
    EXPECT_EQ(reader.Int(), 0);
    EXPECT_TRUE(reader.Failed());
    EXPECT_EQ(reader.Raw(1), "");
    EXPECT_EQ(reader.Raw(0), "");
    EXPECT_TRUE(reader.Failed());
}
