/*
 * Checks the rules by which small game tables are read from their files and looked up. Each test
 * replaces files of a SmallWorld with Set, has them read with Load, and then asks the database
 * classes for entries. Where one table is to be read again by itself, Mount followed by that
 * table's Initialize takes the place of Load. The data mixes good entries with wrong types,
 * unknown ids, odd capitals and duplicates, to pin down what is kept, corrected or dropped. Tables
 * that depend on the story are queried with a SaveData whose switches the test sets.
 */
#include <gtest/gtest.h>

#include "game/core/TableFile.h"
#include "game/data/DatabaseAvatars.h"
#include "game/data/DatabaseCrafters.h"
#include "game/data/DatabaseElements.h"
#include "game/data/DatabaseJournal.h"
#include "game/data/DatabaseNameboxes.h"
#include "game/data/DatabasePostprocessing.h"
#include "game/data/DatabaseResolutions.h"
#include "game/data/DatabaseShops.h"
#include "game/save/SaveData.h"
#include "game/save/tables/DatabasePets.h"
#include "game/save/tables/DatabaseWarpstones.h"
#include "tests/world/SmallWorld.h"

// The tables that have a rule or two each.
class SmallTablesTest : public testing::Test, protected SmallWorld {
  protected:
    // Starts a new game as the current one. The reference is good until SaveData::current is
    // replaced, since that pointer owns the game.
    static SaveData& Play() {
        SaveData::current = std::make_shared<SaveData>(1);
        return *SaveData::current;
    }
};

TEST_F(SmallTablesTest, ElementsHitOthersAsStronglyAsWritten) {
    // Both keys become "fire", and the second, empty one must not wipe out the matchups of the
    // first.
    Set("elements", R"({"Fire": {"matchups": {"WATER": 0.5, "plant": 0, "wind": -2, "ghost": "much"}}, "FIRE": {}})")
        .Load();
    const DatabaseElements::Entry& fire = *DatabaseElements::GetEntry("fire");
    // Exists wants the id in lower case, as it is stored.
    EXPECT_FALSE(DatabaseElements::Exists("Fire"));
    EXPECT_EQ(fire.GetMatchupValue("water"), 0.5f);
    // Zero, a negative number, a text and an element not mentioned at all count as 1, so a matchup
    // can't switch damage off by being 0.
    for (const char* other : {"plant", "wind", "ghost", "psychic"}) EXPECT_EQ(fire.GetMatchupValue(other), 1) << other;
    Set("elements", "{}").Mount();
    DatabaseElements::Initialize();
    // An empty table leaves the database uninitialized, even though it had been filled before.
    EXPECT_FALSE(DatabaseElements::IsInitialized());
}

TEST_F(SmallTablesTest, ShopsSellWhatExists) {
    Set("shops",
        R"({"Corner": {"products": {"POTION": 60, "nothing": 5, "ether": "80"}, "only-once": ["Ether", "x", ""],
                                "type": "City", "body": "PIM"}, "empty": {"type": "friendship", "buyer": true}})")
        .Load();
    const DatabaseShops::Entry& shop = *DatabaseShops::GetEntry("corner");
    // The unknown item is dropped and the other two keep the order of the file. A price written as
    // text is read as a number, "80" giving 80.
    ASSERT_EQ(shop.products.size(), 2u);
    EXPECT_EQ(shop.products[1].price, 80);
    // "Ether" in the once-only list matches despite its capital; "x" and the empty name match no
    // product and do no harm.
    EXPECT_TRUE(shop.products[1].limitedToOne && !shop.products[0].limitedToOne);
    EXPECT_TRUE(shop.city && !shop.isFriendship && !shop.isBuyer && shop.bodyID == "pim");
    EXPECT_TRUE(DatabaseShops::GetEntry("EMPTY")->isFriendship && DatabaseShops::GetEntry("empty")->isBuyer);
    EXPECT_TRUE(log.Contains("Unknown shop item: nothing"));
}

TEST_F(SmallTablesTest, CraftersKnowTheirIngredients) {
    Set("crafters",
        R"({"anvil": {"products": {"potion": {"SHARD-FIRE": -3, "": 1, "nothing": 2, "ether": 4}, "ether": {}}}})")
        .Load();
    const auto& products = DatabaseCrafters::GetEntry("anvil")->products;
    ASSERT_EQ(products.size(), 2u);
    // Of four ingredients the empty and the unknown name are dropped. The shard stays, but its -3
    // is raised to 0. A product without ingredients, like the ether, still counts.
    EXPECT_EQ(products[0].ingredients.size(), 2u);
    EXPECT_EQ(*products[0].ingredients.Find(DatabaseItems::GetEntry("shard-fire")), 0);
    EXPECT_EQ(*products[0].ingredients.Find(DatabaseItems::GetEntry("ether")), 4);
}

TEST_F(SmallTablesTest, TheJournalEndsAtAGap) {
    // Page 4 is missing, so page 5 is out of reach whatever the switches say.
    Set("journal", R"({"2": {"on_switches": [10]}, "1": {}, "3": {"off_switches": [11]}, "5": {}})").Load();
    SaveData save(1);
    const auto pages = [&save] {
        std::vector<int32_t> ids;
        for (const auto* page : DatabaseJournal::GetAvailableEntries(save)) ids.push_back(page->journalID);
        return ids;
    };
    // The newest page comes first, regardless of the order in the file. Page 2 is merely hidden by
    // its switch, which doesn't count as a gap: page 3 is still listed.
    EXPECT_EQ(pages(), std::vector<int32_t>({3, 1}));
    save.SetSwitch(10, true);
    EXPECT_EQ(pages(), std::vector<int32_t>({3, 2, 1}));
    save.SetSwitch(11, true);
    EXPECT_EQ(pages(), std::vector<int32_t>({2, 1}));
}

TEST_F(SmallTablesTest, WarpstonesOpenWithTheStory) {
    Set("warpstones", R"({"home": {"viewport": [-120, 340, 1.5], "viewport_tablet": [1, 2]},
                          "Peak": {"viewport": [0, 0, 1], "viewport_tablet": [1, 2, 3], "switches": [50]},
                          "half": {"viewport": [1]}})")
        .Load();
    // "half" is dropped, because its viewport has one number instead of three. An incomplete
    // tablet viewport, as at "home", merely goes unused.
    EXPECT_EQ(DatabaseWarpstones::data.size(), 2u);
    const DatabaseWarpstones::Location& home = *DatabaseWarpstones::data.Find("home");
    const DatabaseWarpstones::Location& peak = *DatabaseWarpstones::data.Find("Peak");
    EXPECT_TRUE(home.viewport.x == -120 && home.viewport.y == 340 && home.viewport.zoom == 1.5f);
    EXPECT_TRUE(!home.hasTabletViewport && peak.hasTabletViewport && peak.viewport_tablet.zoom == 3);
    SaveData save(1);
    // Without switches a warpstone is open from the start.
    EXPECT_TRUE(home.IsUnlocked(save));
    EXPECT_FALSE(peak.IsUnlocked(save));
    save.SetSwitch(50, true);
    EXPECT_TRUE(peak.IsUnlocked(save));
}

TEST_F(SmallTablesTest, SpeakersAreFoundByTheirLine) {
    // The file begins with a byte order mark and has Windows line ends. The escape \xBF stops
    // before the M because that is no hex digit; a name starting with A to F would be swallowed by
    // it.
    Set("nameboxes", "\xEF\xBB\xBFMentor\r\n\r\nZetta\r\nmentor\r\n").Load();
    const std::pair<const char*, int32_t> lines[] = {{" MENTOR ", 1}, {"zetta", 3}, {"", 0}, {"nobody", 0}};
    for (const auto& [name, line] : lines) EXPECT_EQ(DatabaseNameboxes::GetLocalizationLineNumber(name), line) << name;
}

TEST_F(SmallTablesTest, PetsComeWithItemsOrWithTheStory) {
    // A "_pets/" entry needs an item called "pet-" plus its name, so the ghost is dropped. The
    // blank name and the second vovi bring nothing new.
    Set("pets", R"(["_pets/Kit", "_pets/ghost", "fenrir", "vovi", "merida", "trashman", "stray", "", " VOVI "])")
        .Set("avatars", R"([" Male-Default ", "", "rogue"])")
        .Set("quests", R"({"1": {"objectives": [{"on_switches": [60]}]}})")
        .Load();
    EXPECT_EQ(DatabaseAvatars::data.size(), 2u);
    EXPECT_NE(DatabaseAvatars::GetEntry("MALE-DEFAULT"), nullptr);
    EXPECT_EQ(DatabasePets::GetEntry("kit")->itemData, DatabaseItems::GetEntry("pet-kit"));
    EXPECT_EQ(DatabasePets::GetEntry("ghost"), nullptr);
    EXPECT_TRUE(log.Contains("Pet item does not exist for pet: pet-ghost"));

    SaveData& save = Play();
    // Lists the visible pets in table order, with "!" after those that are unlocked as well.
    const auto states = [&save] {
        std::string text;
        for (const auto& [id, pet] : DatabasePets::data) {
            if (pet.isPrimordialVisible(&save)) text += id + (pet.isPrimordialUnlocked(&save) ? "! " : " ");
        }
        return text;
    };
    EXPECT_FALSE(DatabasePets::GetEntry("vovi")->isPrimordialVisible(nullptr));
    EXPECT_EQ(states(), "");
    save.SetSwitch(332, true);
    save.SetSwitch(391, true);
    EXPECT_EQ(states(), "vovi! ");
    save.SetSwitch(371, true);
    // One more switch brings up four more pets, merida already unlocked. The trashman stays out of
    // sight.
    EXPECT_EQ(states(), "kit fenrir vovi! merida! stray ");
    save.SetSwitch(1074, true);
    save.SetSwitch(60, true);
    // The trashman takes both the objective of quest 1, which is switch 60, and every species
    // owned. Here the species are still missing; further down the switch is taken away again.
    EXPECT_FALSE(DatabasePets::Entry::IsTrashmanUnlocked(&save));
    for (const auto* species : DatabaseMonsters::data) save.ownedMonsters.insert(species);
    EXPECT_TRUE(DatabasePets::Entry::IsTrashmanUnlocked(&save));
    save.SetSwitch(60, false);
    EXPECT_FALSE(DatabasePets::Entry::IsTrashmanUnlocked(&save));
}

TEST_F(SmallTablesTest, TheLastProfileColoursAMap) {
    Set("postprocessing", R"({"Default": {"tint_red": 1, "tint_green": 1, "tint_blue": 0.8},
                              "a": {"tint_red": 1, "tint_green": 1, "tint_blue": 1, "maps": [0, -2, 7, 7]},
                              "b": {"tint_red": 0.79, "tint_green": 1, "tint_blue": 1, "maps": [7, 8]}})")
        .Load();
    // Map numbers of 0 or less are dropped, and the repeated 7 is kept once.
    EXPECT_EQ(DatabasePostprocessing::profiles.Find("a")->maps, std::vector<int32_t>({7}));
    // Both profiles claim map 7 and the later one wins; map 9 belongs to neither and gets the
    // default.
    EXPECT_EQ(DatabasePostprocessing::GetProfile(7), DatabasePostprocessing::profiles.Find("b"));
    EXPECT_EQ(DatabasePostprocessing::GetProfile(9), DatabasePostprocessing::profiles.Find("default"));
    EXPECT_TRUE(log.Contains("CONSIDER CHECKING POSTPROCESSING VLAUES"));
    Set("postprocessing", "{}").Mount();
    DatabasePostprocessing::Initialize();
    EXPECT_EQ(DatabasePostprocessing::GetProfile(9), nullptr);
}

// The screen is looked at once; whatever is read afterwards has to suit it too.
TEST_F(SmallTablesTest, ScreensGetTheFirstShapeThatFits) {
    // In the first file 2.3 doesn't fit, the 5 is no profile, and "1.7" is taken although 1.78
    // follows, because the search ends at the first fit. A list without profiles leaves an empty
    // name, not the one from the round before.
    const std::pair<const char*, const char*> files[] = {
        {R"([{"name": "wide", "ratio": 2.3}, 5, {"name": "first", "ratio": "1.7"}, {"name": "nearer", "ratio": 1.78}])",
         "first"},
        {R"([{"name": "other", "ratio": 1.3}, {"name": "narrow", "ratio": 1.0}])", "other"},
        {"[]", ""},
        {"", ""}};
    for (const auto& [file, name] : files) {
        Set("resolution", file).Load();
        EXPECT_EQ(DatabaseResolutions::GetCurrentProfile().name, name);
    }
}

TEST_F(SmallTablesTest, TellsWhichFilesCannotBeRead) {
    Set("shops", "").Set("trades", "{\"a\": ").Load();
    EXPECT_EQ(TableFile::Unreadable(), std::vector<std::string>({"shops", "trades"}));
    // The list starts afresh with every Load, so repaired files disappear from it. An empty object
    // is readable; an empty file is not.
    Set("shops", "{}").Set("trades", "{}").Load();
    EXPECT_EQ(TableFile::Unreadable(), std::vector<std::string>());
}
