/*
 * Checks how skills are read and listed, and how their effects get a value and a duration for a
 * given unit. The listing test feeds in skills with bad numbers or no content and then loads them
 * a second time while still holding an old pointer. The effect test puts an existing effect on a
 * unit, if the case asks for one, and generates a new one of the same kind.
 */
#include <gtest/gtest.h>

#include <set>

#include "game/data/DatabaseSkills.h"
#include "game/save/creature/Unit.h"
#include "tests/world/SmallWorld.h"

class DatabaseSkillsTest : public testing::Test, protected SmallWorld {};

TEST_F(DatabaseSkillsTest, ListsSkillsByElementAndNumber) {
    Set("skills", R"({"1000": {"cost": 1}, "9": {"element": "fire"}, "07": {"element": "fire"}, "2": {}, "3": 5,
                      "4": {"element": "Fire"}, "5": {"cost": 2}, "x": {"cost": 1}})")
        .SetTexts("skills/names", "\n\n\nÉclair")
        .Load();
    // Skills 4, 5, 7 and 9 remain. Number 1000, the empty skill, the plain number and the key "x"
    // are left out.
    EXPECT_EQ(DatabaseSkills::data.size(), 4u);
    EXPECT_FALSE(DatabaseSkills::DoesEntrytExist(2));
    EXPECT_FALSE(DatabaseSkills::DoesEntrytExist(1000));
    const DatabaseSkills::List& ofFire = DatabaseSkills::GetAllSkillsOfElement(DatabaseElements::GetEntry("fire"));
    // The list is ordered by number, not by place in the file. Skill 4 is missing because "Fire"
    // does not match the element "fire".
    EXPECT_EQ(ofFire, DatabaseSkills::List({DatabaseSkills::GetEntry(7), DatabaseSkills::GetEntry(9)}));
    EXPECT_EQ(DatabaseSkills::GetAllSkillsAsList().size(), 3u);
    EXPECT_TRUE(DatabaseSkills::GetAllSkillsOfElement(DatabaseElements::GetEntry("water")).empty());
    EXPECT_TRUE(DatabaseSkills::GetAllSkillsOfElement(nullptr).empty());
    EXPECT_EQ(DatabaseSkills::GetEntry(4)->GetLocalizedName(), "ÉCLAIR");
    EXPECT_EQ(DatabaseSkills::GetEntry(5)->GetLocalizedName(), "[SKILL-5]");
    EXPECT_EQ(DatabaseSkills::GetEntry(5)->GetLocalizedDescription(), "[DESCRIPTION-5]");

    // A second load makes new entries, but the old ones must stay readable for whoever still holds
    // a pointer to them.
    const DatabaseSkills::Entry* before = DatabaseSkills::GetEntry(4);
    DatabaseSkills::Initialize();
    EXPECT_NE(DatabaseSkills::GetEntry(4), before);
    EXPECT_EQ(before->element, "Fire");
}

TEST_F(DatabaseSkillsTest, MakesEffectsForThoseWhomTheyHit) {
    Load();
    const UnitPtr unit = Unit::Create("zirezu", 20, false);
    const auto generate = [&unit](const char* id, const char* json = "{}") {
        DatabaseSkills::Entry::EffectInfo info(Json::Parse(json, "effect"));
        // The id is set after the JSON is read, so the same settings can be tried on different
        // effects.
        info.id = id;
        return info.Generate(*unit);
    };
    struct Case {
        const char* id;
        int32_t present;  // the value of the effect that is there already; 0: there is none
        int32_t value;
    };
    // Some effects grow by one each time up to a limit: background118 goes from 2 to 3 and stays
    // at 5, while background149 stays at 3. Background66 takes a quarter of the unit's HP, and
    // background7 does not build on what is there.
    const Case cases[] = {{"background118", 0, 1},
                          {"background118", 2, 3},
                          {"background118", 5, 5},
                          {"background133", 4, 5},
                          {"background149", 0, 1},
                          {"background149", 3, 3},
                          {"background66", 0, unit->GetHP() / 4},
                          {"background7", 3, 0},
                          {"burn", 0, 0}};
    for (const Case& expected : cases) {
        // The effects of the previous case have to go first, or they would count as already
        // present.
        unit->ClearBattleStatus();
        if (expected.present > 0) {
            unit->battleStatus.ApplyEffect(std::make_shared<BattleStatus::Effect>(expected.id, -1, expected.present));
        }
        EXPECT_EQ(generate(expected.id)->value, expected.value) << expected.id << " after " << expected.present;
    }
    // A preset value takes precedence over the quarter of the HP.
    EXPECT_EQ(generate("background66", R"({"preset_values": [7]})")->value, 7);
    EXPECT_FALSE(generate("background82")->recent);
    EXPECT_TRUE(generate("burn")->recent);
    // A first number of -1 is taken as it is, and no duration is rolled between -1 and 3.
    EXPECT_EQ(generate("burn", R"({"duration": [-1, 3]})")->duration, -1);
    std::set<int32_t> durations;
    for (int i = 0; i < 200; ++i) durations.insert(generate("burn", R"({"duration": [2, 4]})")->duration);
    // Both ends of the range can be rolled.
    EXPECT_EQ(durations, std::set<int32_t>({2, 3, 4}));
}
