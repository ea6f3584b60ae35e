/*
 * Loads small JSON tables of opponents and compares the resulting entries with what was written.
 * The first test pins the defaults and limits that the loader applies, the second that broken
 * tables still end the load, and the third that a randomized party depends on the seeds and on the
 * count of defeats. Texts are handed over with Set, and Load must follow before an entry is looked
 * up.
 */
#include <gtest/gtest.h>

#include "game/save/SaveData.h"
#include "game/save/tables/DatabaseTamers.h"
#include "tests/world/SmallWorld.h"

class DatabaseTamersTest : public testing::Test, protected SmallWorld {
  protected:
    // For ids that the table holds, since the pointer is followed unchecked.
    static const DatabaseTamers::Entry& Tamer(std::string_view id) { return *DatabaseTamers::GetEntry(id); }
    static std::string NamesOf(const DatabaseTamers::PartyPtr& party) {
        std::string names;
        for (const UnitPtr& unit : party->units) names += unit->name + " ";
        return names;
    }
};

TEST_F(DatabaseTamersTest, PreparesOpponents) {
    Set("tamers", R"({
            "Tamer-1": {"party-early": [{"name": "ember", "skills": [3, 999, 4],
                                         "cores": ["potion", "nothing", "ether"]},
                                        {"name": "blaze", "difficulty": 120}],
                        "switch": 1600, "multiplier_coins": 25, "bgm": "  ", "special_bosses": [1, -1, 1],
                        "do_not_repopulate_skills_for_units": [" Ember", "ember", "nobody"],
                        "checkpoint_override": {"map_id": 5, "coords": [3, 4], "turn_switches_on": [1],
                                                "turn_switches_off": []}},
            "tamer-157-8": {"allowed_items": false, "allowed_escape": true, "use_map_difficulty": [false],
                            "checkpoint_override": {"map_id": 5, "coords": [3]}},
            "boss": {"party": [], "use_map_difficulty": [false, true],
                     "checkpoint_override": {"map_id": 0, "coords": [3, 4], "turn_switches_on": []}}})")
        .Set("tamers-seeds", R"({"tamer-1": 123456, "boss": 5})")
        .Load();
    // The id is spelled differently in the table, in the seeds and here, yet it means one entry,
    // because lookups ignore case.
    const DatabaseTamers::Entry& tamer = Tamer("TAMER-1");
    ASSERT_EQ(NamesOf(tamer.partyEARLY), "ember blaze ");
    const Unit& ember = *tamer.partyEARLY->units[0];
    EXPECT_EQ(ember.level, 5);
    // Skill 999 is dropped and the others come out in reverse, so [3, 999, 4] begins with 4, 3. Up
    // to two more may be filled in, so only the start is compared.
    ASSERT_GE(ember.skills.size(), 2u);
    EXPECT_LE(ember.skills.size(), 4u);
    EXPECT_EQ(std::vector<int32_t>(ember.skills.begin(), ember.skills.begin() + 2), std::vector<int32_t>({4, 3}));
    // The unknown core is skipped and the rest turned round as well, which puts ether before
    // potion.
    ASSERT_EQ(ember.cores.size(), 2u);
    EXPECT_EQ(ember.cores[0]->id, "ether");
    // A difficulty of 120 is cut to level 99, just as the coin multiplier of 25 is cut to 10
    // below.
    EXPECT_EQ(tamer.partyEARLY->units[1]->level, 99);
    EXPECT_EQ(tamer.partyMAIN, nullptr);
    EXPECT_EQ(tamer.coinsMultiplier, 10);
    EXPECT_EQ(tamer.experienceMultiplier, 1);
    EXPECT_EQ(tamer.bgm, "");
    EXPECT_EQ(tamer.unitIndexesConsideredAsStoryBosses, std::vector<int32_t>({1}));
    // Trimmed and in lower case, the first two names are one species, and the third is unknown, so
    // three names leave one entry.
    EXPECT_EQ(tamer.doNotSkillPopulateList, DatabaseMonsters::List({DatabaseMonsters::GetEntry("ember")}));
    EXPECT_EQ(tamer.checkpoint->y, 4);
    EXPECT_EQ(tamer.randomizationSeed, 123456);
    EXPECT_TRUE(tamer.allowedItems && tamer.allowedParty && tamer.instantEnemySpawn && !tamer.allowedEscape);
    EXPECT_FALSE(Tamer("tamer-157-8").allowedItems);
    // A list of one value leaves the setting on. The boss gives two values, the first of them
    // false, and that turns it off.
    EXPECT_TRUE(Tamer("tamer-157-8").useMapDifficulty);
    EXPECT_FALSE(Tamer("tamer-157-8").checkpoint);
    EXPECT_FALSE(Tamer("boss").useMapDifficulty);
    EXPECT_FALSE(Tamer("boss").checkpoint);
    EXPECT_EQ(Tamer("boss").randomizationSeed, 0);
    EXPECT_TRUE(log.Contains("Check tamer checkpoint override for tamer ID boss"));
    EXPECT_FALSE(log.Contains("override for tamer ID tamer-157-8"));
    EXPECT_TRUE(log.Contains("[DatabaseTamers] Bad seed for boss: 5"));
    EXPECT_EQ(DatabaseTamers::GetAllCommonTamers(false).size(), 1u);
    EXPECT_EQ(DatabaseTamers::GetAllCommonTamers(true).size(), 2u);
}

TEST_F(DatabaseTamersTest, CallsBackOnceWhateverIsWrong) {
    Load();
    // Each text serves as both tables. The loader has to call back even if it can use nothing, or
    // whoever waits for it would never go on.
    for (const char* file : {"", "[]", R"({"tamer-1": 5})", R"({"tamer-1": {"party": ["nobody"]}})"}) {
        Set("tamers", file).Set("tamers-seeds", file).Mount();
        EXPECT_EQ(RunLoader(DatabaseTamers::Initialize), 1) << file;
    }
}

TEST_F(DatabaseTamersTest, GivesTheSamePartyToTheSameSeed) {
    const auto tiered = [](int tier) { return "\"tier\": " + std::to_string(tier); };
    std::string species = "{" + Species("zirezu") + "," + Species("old", tiered(4)) + "," + Species("grown", tiered(3));
    // Even numbers get tier 1 and odd ones tier 2, so s0, s2 and s4 have many possible
    // replacements, while grown is alone in tier 3.
    for (int i = 0; i < 40; ++i) species += "," + Species("s" + std::to_string(i), tiered(i % 2 + 1));
    Set("monsters", species + "}")
        .Set("tamers", R"({"tamer-1": {"switch": 1600, "special_bosses": [1], "party":
            [{"name": "s0", "cores": ["potion"]}, {"name": "s1"}, {"name": "old"}, {"name": "s2"}, {"name": "s4"}]}})")
        .Set("tamers-seeds", R"({"tamer-1": 123456})")
        .Load();
    const DatabaseTamers::Entry& tamer = Tamer("tamer-1");
    SaveData save(1);
    const auto randomized = [&] { return DatabaseTamers::GenerateRandomizedParty(tamer.partyMAIN, &save, &tamer, 4); };
    // As long as the custom mode is off, the same pointer comes back and not a copy.
    EXPECT_EQ(randomized(), tamer.partyMAIN);

    using Setting = Custom::SETTING_ID;
    save.custom.SetActive(true);
    save.custom.SetSeed(77);
    save.custom.toggles[Setting::randomize_tamer_parties_with_equal_or_greater_tiers] = true;
    const DatabaseTamers::PartyPtr first = randomized();
    EXPECT_EQ(NamesOf(randomized()), NamesOf(first));
    EXPECT_EQ(first->units[0]->cores, tamer.partyMAIN->units[0]->cores);
    EXPECT_EQ(first->units[1]->name, "s1");  // a boss of the story
    // The boss keeps its species but is a new object, so what happens to it in a battle doesn't
    // reach the table.
    EXPECT_NE(first->units[1], tamer.partyMAIN->units[1]);
    EXPECT_EQ(first->units[2]->name, "grown");  // the highest tier that has a list

    save.beatenTamers.AddDefeat("tamer-1");
    EXPECT_EQ(NamesOf(randomized()), NamesOf(first));
    save.custom.toggles[Setting::mutate_tamer_teams_per_defeat] = true;
    // Only the places of s0, s2 and s4 can differ, because the boss and grown are fixed. The seeds
    // are constants, so the outcome doesn't change from run to run.
    EXPECT_NE(NamesOf(randomized()), NamesOf(first));
}
