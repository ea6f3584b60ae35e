/*
 * Checks that names which look like markup are shown letter for letter and stored as they were
 * typed. Each name passes through the nickname, the player name and the saved JSON, and RichText
 * reads the result as a label would.
 */
#include "engine/core/Text.h"
#include "engine/text/RichText.h"
#include "game/core/Markup.h"
#include "tests/game/FullPacks.h"

using MarkupTest = FullPacks;

TEST_F(MarkupTest, TypedNamesShowLetterForLetterAndAreSavedAsTyped) {
    const auto shown = [](const std::string& text) { return RichText::Read("<b>" + text + "</b>").Letters(); };
    Unit& unit = *SaveData::current->party.units.front();
    for (const std::string name : {"<B>A</B>", "<ADA>XY", "<SPRITE=1>", "A<B", "[1]", "<COLOR="}) {
        // Copying char by char is enough because these names are plain ASCII.
        const std::u32string letters(name.begin(), name.end());
        ASSERT_TRUE(unit.SetNickname(Markup::Escape(name)));
        // SetNickname gets the escaped name but stores the plain one, so the escape characters
        // never reach the save.
        EXPECT_EQ(unit.nickname, name);
        // Labels may show names in capitals, and this must not break the escaping.
        EXPECT_EQ(shown(Text::Upper(unit.GetNickname())), letters);
        EXPECT_EQ(shown(Markup::Escape(unit.GetNickname())), letters);
        EXPECT_NE(SaveData::current->ToJSON().find(name), std::string::npos);
        SaveData::current->playerName = name;
        EXPECT_EQ(shown(SaveData::current->GetPlayerName()), letters);
    }
}
