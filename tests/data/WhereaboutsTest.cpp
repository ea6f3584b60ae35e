/*
 * Checks the sentence that tells where a species is found and the order in which species still
 * missing from a save are suggested. Each test first calls Begin, which loads a small world of two
 * maps with its own distribution of species, and only then looks up species or builds a save. The
 * suggestions depend on the owned species and on the previous suggestion, so the order of the
 * calls within a test matters.
 */
#include <gtest/gtest.h>

#include "game/save/SaveData.h"
#include "game/save/Whereabouts.h"
#include "tests/world/SmallWorld.h"

class WhereaboutsTest : public testing::Test, protected SmallWorld {
  protected:
    void Begin(std::string distribution) {
        // A place counts the lines of the banners from one: map 5 has place 2 and is called Lane,
        // map 11 has place 1 and is called Common.
        Set("maps", R"({"5": {"place": 2}, "11": {"place": 1}})").Set("distribution", std::move(distribution));
        SetTexts("other/banners", "Common\nLane").SetTexts("ui/whereabouts", "At [places]\nOnce [name]\nAnywhere");
        // The line breaks put the pattern that joins two names on the seventh line.
        SetTexts("ui/generic", "\n\n\n\n\n\n[1] & [2]").Load();
    }
    static std::string Of(std::string_view species, const SaveData& save) {
        return Whereabouts::Of(*DatabaseMonsters::GetEntry(species), save);
    }
};

TEST_F(WhereaboutsTest, TellsWhereOneIsSeen) {
    Begin(R"({"5": {"1": ["blaze"]}, "11": {"2": ["ember"]}})");
    const SaveData save(0);
    EXPECT_EQ(Of("ember", save), "At Lane & Common");  // the little one comes along with the big one
    EXPECT_EQ(Of("blaze", save), "At Lane");
    // No map holds zirezu, and the answer is then empty rather than one of the three texts.
    EXPECT_EQ(Of("zirezu", save), "");
}

TEST_F(WhereaboutsTest, NamesTheHomeOfBigOnesToWhoeverHasHadOne) {
    Begin(R"({"5": {"1": ["ember"]}, "11": {"2": ["blaze"]}})");
    SaveData save(0);
    EXPECT_EQ(Of("blaze", save).substr(0, 5), "Once ");  // the little one is met sooner
    save.ownedMonsters.insert(DatabaseMonsters::GetEntry("blaze"));
    EXPECT_EQ(Of("blaze", save), "At Common");
}

TEST_F(WhereaboutsTest, LeadsToWhoIsMissing) {
    Begin(R"({"11": {"2": ["ember", "zirezu"]}})");
    SaveData save(0);
    EXPECT_EQ(Of("blaze", save).substr(0, 5), "Once ");
    const auto lead = [&save](Whereabouts::Among among) {
        // NextLead moves on from the lead before, and CurrentLead must then give the same species
        // without moving.
        const auto* species = Whereabouts::NextLead(save, among);
        EXPECT_EQ(species, Whereabouts::CurrentLead(save));
        return species == nullptr ? "nobody" : species->name;
    };
    using enum Whereabouts::Among;
    EXPECT_EQ(lead(Missing), "zirezu");
    EXPECT_EQ(lead(Missing), "ember");
    EXPECT_EQ(lead(Missing), "zirezu");
    // The lead is zirezu already, yet it comes again: ember doesn't count among the loners, so the
    // round has just one member.
    EXPECT_EQ(lead(Loners), "zirezu");

    // Whoever only grows up comes last.
    save.ownedMonsters.insert(DatabaseMonsters::GetEntry("zirezu"));
    EXPECT_EQ(lead(Loners), "nobody");
    save.ownedMonsters.insert(DatabaseMonsters::GetEntry("ember"));
    EXPECT_EQ(lead(Missing), "blaze");
    save.ownedMonsters.insert(DatabaseMonsters::GetEntry("blaze"));
    EXPECT_EQ(lead(Missing), "nobody");
}

// One's own rules may leave a whole family without a home.
TEST_F(WhereaboutsTest, LeadsToNobodyWhoseFamilyIsUnknown) {
    Begin(R"({"11": {"2": ["zirezu"]}})");
    SaveData save(0);
    save.ownedMonsters.insert(DatabaseMonsters::GetEntry("zirezu"));
    EXPECT_EQ(Whereabouts::NextLead(save, Whereabouts::Among::Missing), nullptr);
    save.ownedMonsters.insert(DatabaseMonsters::GetEntry("ember"));
    // Owning ember is enough to make blaze a lead, although no map holds either of them.
    EXPECT_EQ(Whereabouts::NextLead(save, Whereabouts::Among::Missing), DatabaseMonsters::GetEntry("blaze"));
}
