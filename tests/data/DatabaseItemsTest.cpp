/*
 * Checks how items are read, found by id, code and category, and described in their own texts. Ids
 * are compared without regard to case, and the first of two equal ids wins. Texts are addressed by
 * line number within an item's file, so the blank lines in the test strings hold places and cannot
 * be removed. Where a text is missing or still a placeholder, the item falls back on its id.
 */
#include <gtest/gtest.h>

#include "game/data/DatabaseItems.h"
#include "tests/world/SmallWorld.h"

class DatabaseItemsTest : public testing::Test, protected SmallWorld {};

TEST_F(DatabaseItemsTest, FindsItemsByIdAndCode) {
    // "Potion" and "potion" are one id, "berry" claims a code that is already taken, and "Relic"
    // has no code.
    Set("items", R"({"Potion": {"category": "consumable", "serialization": 1001},
                     "potion": {"category": "key", "serialization": 1009},
                     "berry": {"category": "consumable", "serialization": 1001},
                     "Relic": {"category": "Core", "can_cm_copy": true, "can_randomizer_find": true}})")
        .Load();
    ASSERT_EQ(DatabaseItems::data.size(), 3u);
    EXPECT_EQ(DatabaseItems::GetEntry("POTION")->category, "consumable");
    // Case is ignored in a lookup, but spaces are not trimmed.
    EXPECT_FALSE(DatabaseItems::Exists("potion "));
    // Both potion and berry have code 1001. The first one keeps it, and berry stays in the table
    // and can still be found by id.
    EXPECT_EQ(DatabaseItems::GetEntryBySerializationCode(1001)->id, "potion");
    // An item without a code is logged but still filed under 0.
    EXPECT_EQ(DatabaseItems::GetEntryBySerializationCode(0)->id, "relic");
    EXPECT_FALSE(DatabaseItems::ExistsWithSerializationCode(1009));
    EXPECT_TRUE(log.Contains("Conflicting serialization code: 1001"));
    EXPECT_TRUE(log.Contains("Unknown serialization code: 0 for item relic"));
    EXPECT_EQ(DatabaseItems::GetEntriesForCategory("CONSUMABLE").size(), 2u);
    // The query "CONSUMABLE" finds "consumable", but "core" does not find the relic, whose
    // category is written "Core". IsCore still holds for it.
    EXPECT_TRUE(DatabaseItems::GetEntriesForCategory("core").empty());
    EXPECT_TRUE(DatabaseItems::GetEntry("relic")->IsCore());
    EXPECT_TRUE(DatabaseItems::GetEntry("relic")->canBeCopiedByCustomMode);
    EXPECT_FALSE(DatabaseItems::GetEntry("berry")->canBeCopiedByCustomMode);
    EXPECT_EQ(DatabaseItems::GetItemsThatCanBeFoundByRandomizer().size(), 1u);
}

TEST_F(DatabaseItemsTest, SpeaksOfItselfInItsOwnTexts) {
    // The elixir names no folder and reads from items-patch-1, while the charm names
    // items-patch-4.
    Set("items", R"({"elixir": {"category": "consumable", "serialization": 1001, "effectvalues": [30, 5]},
                     "charm": {"category": "Key", "serialization": 1002, "folder": "items-patch-4"},
                     "nameless": {"serialization": 1003}})")
        .SetTexts("items-patch-1/elixir",
                  "Elixir\nElixirs\nHeals [value_1], not [value_3]\n\n\nGot [amount]\nGot [amount] of them\n"
                  "One\nMany\n\n[nickname] is fine\n[nickname] drinks\nThe foe drinks")
        .SetTexts("items-patch-4/charm", "Charm\nPLURALNAME\nDescription")
        .SetTexts("ui-patch-1/categories-items", "Medicine\n\n\n\n\n\n\n\n\nMedicines")
        .Load();
    const DatabaseItems::Entry& elixir = *DatabaseItems::GetEntry("elixir");
    EXPECT_EQ(elixir.GetLocalizedPluralName(), "Elixirs");
    // Values are counted from 1, so [value_1] is 30. There are only two values, so [value_3] is
    // left as it stands.
    EXPECT_EQ(elixir.GetLocalizedDescription(), "Heals 30, not [value_3]");
    EXPECT_EQ(elixir.GetLocalizedReceive(1), "Got 1");
    EXPECT_EQ(elixir.GetLocalizedReceive(2), "Got 2 of them");
    // An amount of 0 takes the singular line, the same as 1 would in the receive texts.
    EXPECT_EQ(elixir.GetLocalizedFind(0), "One");
    EXPECT_EQ(elixir.GetLocalizedFind(2), "Many");
    EXPECT_EQ(elixir.GetLocalizeNotNeeded("Bo"), "Bo is fine");
    // The flag chooses between two lines: true gives the one with the nickname, false the one
    // about the foe.
    EXPECT_EQ(elixir.GetLocalizeUsage(true, "Bo"), "Bo drinks");
    EXPECT_EQ(elixir.GetLocalizeUsage(false, "Bo"), "The foe drinks");
    EXPECT_EQ(elixir.GetLocalizedCategoryName(true), "Medicine");
    EXPECT_EQ(elixir.GetLocalizedCategoryName(false), "Medicines");

    const DatabaseItems::Entry& charm = *DatabaseItems::GetEntry("charm");
    EXPECT_EQ(charm.GetLocalizedName(), "Charm");
    // PLURALNAME and Description are placeholders and count as missing. The plural becomes the id,
    // in lower case, and the description becomes the id in brackets.
    EXPECT_EQ(charm.GetLocalizedPluralName(), "charm");
    EXPECT_EQ(charm.GetLocalizedDescription(), "[charm]");
    EXPECT_EQ(charm.GetLocalizedCategoryName(true), "<?>");
    // There is no text file for this item at all, so its id serves as the name.
    EXPECT_EQ(DatabaseItems::GetEntry("nameless")->GetLocalizedName(), "nameless");
}
