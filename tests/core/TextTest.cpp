/*
 * Checks the helpers for UTF-8 text against fixed examples: changes of case, trimming, splitting,
 * decoding and sorting by language. Damaged bytes run through several of them. Changes of case and
 * trimming leave such bytes as they are, while decoding puts U+FFFD in their place.
 */
#include <gtest/gtest.h>

#include "engine/core/Text.h"

TEST(TextTest, CaseChangesLetterByLetterInEveryScript) {
    // One letter gives one letter: ß stays and doesn't become SS.
    EXPECT_EQ(Text::Upper("Straße élan Жар ΐ ǆ"), "STRAßE ÉLAN ЖАР ΐ Ǆ");
    EXPECT_EQ(Text::Lower("ÀÉ ЖАР İ"), "àé жар i");
    EXPECT_EQ(Text::Upper("a\xff\xc3(b"), "A\xff\xc3(B");
    EXPECT_EQ(Text::LowerAscii("Maps/ÉTÉ.TXT"), "maps/ÉtÉ.txt");
    EXPECT_TRUE(Text::EqualsIgnoringCase("PreFab", "prefab"));
    // Only ASCII letters are folded here.
    EXPECT_FALSE(Text::EqualsIgnoringCase("É", "é"));
}

TEST(TextTest, TrimsEveryWhiteSpace) {
    EXPECT_EQ(Text::Trim("\r\n\t a b\u3000\u00a0\u2028"), "a b");
    // The last two bytes are the start of U+3000, cut off, and so are no white space.
    EXPECT_EQ(Text::Trim("\xff x \xe3\x80"), "\xff x \xe3\x80");
    EXPECT_EQ(Text::Trim(""), "");
    EXPECT_TRUE(Text::IsBlank(" \u2003\r"));
    EXPECT_FALSE(Text::IsBlank("."));
}

TEST(TextTest, SplitsJoinsAndReplaces) {
    using Pieces = std::vector<std::string>;
    EXPECT_EQ(Text::Split("a,,b,", ','), (Pieces{"a", "", "b", ""}));
    EXPECT_EQ(Text::Split("", ','), Pieces{""});
    EXPECT_EQ(Text::Join({"a", "", "b"}, ", "), "a, , b");
    EXPECT_EQ(Text::Replace("[1] and [1]", "[1]", "[1]!"), "[1]! and [1]!");
    // An empty search text would match everywhere, so nothing is replaced.
    EXPECT_EQ(Text::Replace("text", "", "x"), "text");
}

TEST(TextTest, ReadsLettersAndSurvivesDamage) {
    EXPECT_EQ(Text::ToUtf32("aé日𝄞"), U"aé日𝄞");
    EXPECT_EQ(Text::ToUtf8(U"aé日𝄞"), "aé日𝄞");
    // The clef lies above U+FFFF and takes two units: 1 + 1 + 1 + 2 = 5.
    EXPECT_EQ(Text::Utf16Length("aé日𝄞"), 5);
    EXPECT_EQ(Text::WithoutMark("\xef\xbb\xbf{}"), "{}");
    EXPECT_EQ(Text::ReadLetter("a", 1).length, 0);
    // Cut off, overlong, half a surrogate pair, beyond the last letter.
    for (const char* damaged : {"\xe6\x97", "\xc0\x80", "\xed\xa0\x80", "\xf4\x90\x80\x80"}) {
        const Text::Letter letter = Text::ReadLetter(damaged, 0);
        EXPECT_EQ(letter.code, U'\ufffd');
        // Only one byte is skipped, so reading goes on at the next one and always gets ahead.
        EXPECT_EQ(letter.length, 1);
    }
    EXPECT_EQ(Text::MakeValid("a\xff"), "a\ufffd");
    std::string text;
    Text::AppendLetter(text, 0xd800);
    EXPECT_EQ(text, "\ufffd");
}

TEST(TextTest, SortsAsReadersOfTheLanguageExpect) {
    EXPECT_LT(Text::Compare("élan", "Zebra"), 0);
    EXPECT_LT(Text::Compare("apple", "Apricot"), 0);
    // In Spanish ñ is a letter of its own after n. In English it counts as an n, and z against a
    // decides.
    EXPECT_LT(Text::Compare("nz", "ña", "es"), 0);
    EXPECT_GT(Text::Compare("nz", "ña", "en"), 0);
    EXPECT_EQ(Text::Compare("same", "same", "ja"), 0);
    // Texts that look the same still have an order, so that sorting is repeatable.
    EXPECT_NE(Text::Compare("a\u0001", "a"), 0);
}
