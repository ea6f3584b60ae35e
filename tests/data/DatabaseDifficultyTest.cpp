/*
 * Checks how story switches, party level, map and custom settings combine into one difficulty
 * weight, and how levels and bonuses are rolled. Before each test the fixture loads a small table
 * and puts a fresh save in SaveData::current, which the helpers then alter. Results that depend on
 * chance are gathered into a set, so a comparison covers both the values that must turn up and
 * those that must not. Switches stay on until the test ends, so the order of steps matters.
 */
#include <gtest/gtest.h>

#include <set>

#include "game/save/SaveData.h"
#include "game/save/tables/DatabaseDifficulty.h"
#include "tests/world/SmallWorld.h"

class DatabaseDifficultyTest : public testing::Test, protected SmallWorld {
  protected:
    void SetUp() override {
        // Map 12 stands in both regions and map 13 only in the first, so a test can tell which
        // region counts.
        Set("difficulty", R"({
            "events": [{"weight": 4, "on_switches": [50]}, {"weight": -2.5, "on_switches": [51], "off_switches": [52]}],
            "regions": [{"maps": [12, 13], "entries": [{"weight": 2.5}, {"weight": -4, "on_switches": [53]}]},
                        {"maps": [12], "entries": [{"weight": 40}]}]})")
            .Load();
        SaveData::current = std::make_shared<SaveData>(1);
        // Map 1 is in neither region, so the region adds nothing until a test moves the save.
        save().mapID = 1;
    }
    static SaveData& save() { return *SaveData::current; }
    // Replaces the whole party, so the level given here is the only one the party has.
    static void Lead(int32_t level) { save().party.units = {Unit::Create("ember", level, false)}; }
    static void EndTheBeginning() { save().SetSwitch(13, true); }

    // Everything that many rolls give.
    template <class Roll>
    static std::set<int32_t> All(Roll roll) {
        std::set<int32_t> results;
        for (int i = 0; i < 300; ++i) results.insert(roll());
        return results;
    }
};

using Levels = std::set<int32_t>;

TEST_F(DatabaseDifficultyTest, AddsUpTheStoryThePartyAndTheRegion) {
    Lead(7);
    EXPECT_EQ(DatabaseDifficulty::GetActiveWeight(save()), 0);
    save().SetSwitch(51, true);
    // The weight of -2.5 comes out as -2, since the fraction is dropped.
    EXPECT_EQ(DatabaseDifficulty::GetActiveWeight(save()), -2);
    save().SetSwitch(52, true);
    save().mapID = 12;
    // Switch 52 ends the -2.5 event and map 12 brings 2.5, which gives 2. The 40 of the second
    // region is not added: the first region that lists the map decides.
    EXPECT_EQ(DatabaseDifficulty::GetActiveWeight(save()), 2);
    Lead(8);
    EXPECT_EQ(DatabaseDifficulty::GetActiveWeight(save()), 3);
    save().SetSwitch(53, true);
    // Both entries now apply and would sum to -1.5, yet the map's weight is expected to stop at 0.
    EXPECT_EQ(DatabaseDifficulty::GetMapWeight(13, save()), 0);

    save().custom.SetActive(true);
    save().custom.variables[Custom::SETTING_ID::difficulty_extra_weight] = -10;
    EXPECT_EQ(DatabaseDifficulty::GetActiveWeight(save()), 5);
    // A forced weight of 0 counts as a real value and not as "nothing forced", so it overrides
    // everything set above.
    save()._forcedDifficultyWeight = 0;
    EXPECT_EQ(DatabaseDifficulty::GetActiveWeight(save()), 0);
}

TEST_F(DatabaseDifficultyTest, RollsLevelsAroundTheWeight) {
    const auto levels = [](int32_t weight) {
        return All([weight] { return DatabaseDifficulty::GetRandomLevelWithWeight(weight, save()); });
    };
    EXPECT_EQ(levels(0), Levels({3, 4}));
    EndTheBeginning();
    EXPECT_EQ(levels(0), Levels({3, 4, 5}));
    EXPECT_EQ(levels(10), Levels({13, 14, 15}));
    // Weight 96 would give 99 to 101, and -5 would give -2 to 0; the results are held between 1
    // and 99.
    EXPECT_EQ(levels(96), Levels({99}));
    EXPECT_EQ(levels(-5), Levels({1}));
}

TEST_F(DatabaseDifficultyTest, HelpsOpponentsWhoAreFarBehind) {
    using Bonus = DatabaseDifficulty::Bonus;
    const auto bonuses = [](int32_t player, Bonus kind) {
        return All([=] { return DatabaseDifficulty::GetBonusForOpponent(10, player, save(), kind); });
    };
    // Even a lead of 40 levels earns nothing until switch 13 is on.
    EXPECT_EQ(bonuses(50, Bonus::Highest), Levels({0}));
    EndTheBeginning();
    EXPECT_EQ(bonuses(10, Bonus::Highest), Levels({0}));
    EXPECT_EQ(bonuses(12, Bonus::Rolled), Levels({0}));
    // The opponent is level 10, so a lead of 3 is the first to earn a bonus here, and a lead of 12
    // gives the full 3 on each roll.
    EXPECT_EQ(bonuses(13, Bonus::Rolled), Levels({0, 1, 2}));
    EXPECT_EQ(bonuses(16, Bonus::Rolled), Levels({1, 2, 3}));
    EXPECT_EQ(bonuses(22, Bonus::Rolled), Levels({3}));
    EXPECT_EQ(bonuses(15, Bonus::Highest), Levels({3}));
    EXPECT_EQ(bonuses(15, Bonus::Lowest), Levels({0}));
}

TEST_F(DatabaseDifficultyTest, KeepsEarlyStagesWeakerAndTheAbyssStrong) {
    const auto ofTier = [](int32_t tier) {
        DatabaseMonsters::Entry species;
        species.overridingTierNumber = tier;
        return All([&species] { return DatabaseDifficulty::AdjustLevelBasedOnTier(species, 20, save()); });
    };
    EXPECT_EQ(ofTier(1), Levels({20}));
    save().SetSwitch(75, true);
    EXPECT_EQ(ofTier(1), Levels({19}));
    EXPECT_EQ(ofTier(2), Levels({20}));
    save().SetSwitch(114, true);
    // Switch 75 is still on here. With 114 added, tier 1 drops by 2 or 3 levels instead of 1, and
    // tier 2 begins to lose one.
    EXPECT_EQ(ofTier(1), Levels({17, 18}));
    EXPECT_EQ(ofTier(2), Levels({19}));
    EXPECT_EQ(ofTier(3), Levels({20}));

    struct Case {
        int32_t map, highest, desired;
        float extra;
        int32_t level;
    };
    // On map 500 the level is lifted to three below the party's highest, 80 - 3 = 77, but to no
    // less than 70. A higher desired level stays. A positive extra is added, 77 + 2.5 = 79 without
    // the fraction, a negative one is ignored, and 99 is the limit. Maps 476 and 530 return the
    // desired level unchanged.
    const Case cases[] = {{500, 80, 60, 0, 77},  {500, 80, 78, 0, 78},    {500, 80, 80, 0, 80},
                          {500, 45, 40, 0, 70},  {500, 80, 60, 2.5f, 79}, {500, 99, 98, 9, 99},
                          {500, 80, 60, -5, 77}, {476, 80, 60, 0, 60},    {530, 80, 60, 0, 60}};
    for (const Case& expected : cases) {
        Lead(expected.highest);
        save().mapID = expected.map;
        EXPECT_EQ(DatabaseDifficulty::AdjustLevelBasedOnAbyssalContent(expected.desired, save(), expected.extra),
                  expected.level)
            << expected.map << " " << expected.highest << " " << expected.desired;
    }
}
