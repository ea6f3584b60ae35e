/*
 * Checks how species are read, numbered, linked into evolution lines, weighted by rarity and given
 * skills. A species' number is its place among the accepted ones, and evolution targets and grunt
 * lines refer to these numbers, so the order of the test data matters. Some tests check entries
 * loaded through SmallWorld, while others build an entry by hand to look at one calculation.
 * Random results are checked by their contents, or repeated with the same seed where they have to
 * stay the same.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "engine/core/Log.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/data/DatabaseMonsters.h"
#include "game/save/Custom.h"
#include "tests/world/SmallWorld.h"

namespace {

// Names are compared instead of pointers, so order is checked and a failure can be read.
std::vector<std::string> NamesOf(DatabaseMonsters::Entry::Line line) {
    std::vector<std::string> names;
    for (const DatabaseMonsters::Entry* species : line) names.push_back(species->name);
    return names;
}

using Names = std::vector<std::string>;

}  // namespace

class DatabaseMonstersTest : public testing::Test, protected SmallWorld {};

// Saved creatures are known by these numbers.
TEST_F(DatabaseMonstersTest, NumbersWhatItAccepts) {
    // "bad" and "odd" are rejected and use up no number, so "bark" is number 2. The second "ash"
    // is kept and becomes number 4.
    Set("monsters", Object({Species("Ash"), Species("bad", R"("element": " fire")"), Species("bark"),
                            Species("broken", R"("hp": "many", "rarity": " 2 ")"), Species("ASH"),
                            Species("odd", R"("rarity": 9)"), Species("cinder")}))
        .Set("grunts",
             "\xEF\xBB\xBF"
             "Growl\r\n\r\n Bark \r\ntwitter\r\n")
        .Load();
    ASSERT_EQ(NamesOf(DatabaseMonsters::data), Names({"ash", "bark", "broken", "ash", "cinder"}));
    for (int32_t i = 1; i <= 5; ++i) EXPECT_EQ(DatabaseMonsters::GetEntry(i)->uniqueID, i);
    for (const int32_t unknown : {-1, 0, 6}) EXPECT_FALSE(DatabaseMonsters::Exists(unknown));
    // Two species share this name, and a lookup by name gives the first.
    EXPECT_EQ(DatabaseMonsters::GetEntry("aSh")->uniqueID, 1);
    EXPECT_FALSE(DatabaseMonsters::Exists(" ash"));
    // An unreadable number becomes 0 and does not cost the species its place, while " 2 " is
    // trimmed and read.
    EXPECT_EQ(DatabaseMonsters::GetEntry("broken")->baseHP, 0);
    EXPECT_EQ(DatabaseMonsters::GetEntry("broken")->rarityIndex, 2);
    // Line n of the file belongs to species n. The byte order mark, the carriage returns and the
    // outer spaces must go, and the blank second line still counts, or "bark" would move up to
    // species 2.
    const Names cries = {"growl", "", "bark", "twitter", ""};
    for (int32_t i = 1; i <= 5; ++i) EXPECT_EQ(DatabaseMonsters::GetEntry(i)->gruntFile, cries[i - 1]);
}

TEST_F(DatabaseMonstersTest, CallsBackOnceWhateverIsWrong) {
    // The files are empty, not an object, cut off, without species and with a species that is no
    // object.
    for (const char* file : {"", "[]", "{ \"ash\": ", "{}", R"({"ash": 5})"}) {
        Set("monsters", file).Mount();
        EXPECT_EQ(RunLoader(DatabaseMonsters::Initialize), 1) << file;
        EXPECT_TRUE(DatabaseMonsters::data.empty()) << file;
    }
}

TEST_F(DatabaseMonstersTest, FormsLinesOfFourStages) {
    const auto evolving = [](const char* name, int target) {
        return Species(name, "\"evolves_at\": 10, \"evolves_to\": " + std::to_string(target));
    };
    // Targets are numbers counted from 1 in this list: a is 1, e is 5, late is 6 and never is 11.
    // Inserting a species shifts all that follow.
    Set("monsters",
        Object({evolving("a", 2), evolving("b", 3), evolving("c", 4), evolving("d", 5), Species("e"),
                Species("late", R"("tier": 5)"), evolving("early", 6), evolving("other", 2), evolving("ring", 10),
                evolving("bell", 9), Species("never", R"("evolves_at": 0, "evolves_to": 1, "tier": 3)")}))
        .Load();
    // A line holds at most four stages, so e stands alone although d points to it. The targets of
    // early and other lie before them in the list and add them to no line. Ring and bell point to
    // each other, and the line must end after two instead of going round for ever.
    const std::pair<const char*, Names> lines[] = {
        {"a", {"a", "b", "c", "d"}}, {"c", {"a", "b", "c", "d"}}, {"e", {"e"}},
        {"late", {"late"}},          {"early", {"early"}},        {"other", {"other"}},
        {"bell", {"ring", "bell"}},  {"never", {"never"}}};
    for (const auto& [name, line] : lines) EXPECT_EQ(NamesOf(DatabaseMonsters::GetEntry(name)->evolutionLine), line);
    // The tier is the place in the line unless the file sets one. Tier 5 of late is not accepted
    // and it stays at 1, while never gets its 3.
    const std::pair<const char*, int32_t> tiers[] = {{"a", 1}, {"d", 4}, {"e", 1}, {"late", 1}, {"never", 3}};
    for (const auto& [name, tier] : tiers) EXPECT_EQ(DatabaseMonsters::GetEntry(name)->GetTierNumber(), tier) << name;
    EXPECT_EQ(NamesOf(DatabaseMonsters::GetEntry("c")->GetLowerTierEntries()), Names({"a", "b"}));
    // A level of 0 means that there is no evolution, whatever the target says.
    EXPECT_EQ(DatabaseMonsters::GetEntry("never")->evolution.target, nullptr);
    EXPECT_EQ(NamesOf(DatabaseMonsters::cachedTier3Entries), Names({"c", "never"}));
}

TEST_F(DatabaseMonstersTest, WeighsSpeciesByRarity) {
    Load();
    struct Case {
        int32_t tier, rarity;
        bool isUnique;
        int32_t onPhones, elsewhere;
    };
    // A unique species gets two fifths of the usual weight, without the fraction: 512 becomes 204
    // and 666 becomes 266. Off phones the weight is higher for rarities 1, 3 and 7, but lower for
    // rarity 2.
    const Case cases[] = {{1, 1, false, 1333, 2000}, {1, 1, true, 533, 800},  {2, 1, false, 933, 1400},
                          {2, 2, false, 933, 700},   {1, 3, false, 512, 666}, {1, 3, true, 204, 266},
                          {3, 2, true, 266, 200},    {4, 7, false, 42, 85},   {4, 7, true, 16, 34},
                          {1, 7, true, 56, 114}};
    for (const Case& expected : cases) {
        DatabaseMonsters::Entry species;
        // Uniqueness is not a field here but follows from the number; 352 is one that counts as
        // unique.
        species.uniqueID = expected.isUnique ? 352 : 1;
        species.overridingTierNumber = expected.tier;
        species.rarityIndex = expected.rarity;
        // The platform is global, so each case sets it anew before measuring.
        Configuration::PLATFORM = "mobile-ios";
        EXPECT_EQ(species.GetDistributionWeight(true), expected.onPhones) << expected.tier << " " << expected.rarity;
        Configuration::PLATFORM = "standalone-win";
        // On a desktop the other weight has to be asked for; without the argument the phone figure
        // is returned.
        EXPECT_EQ(species.GetDistributionWeight(), expected.onPhones);
        EXPECT_EQ(species.GetDistributionWeight(true), expected.elsewhere) << expected.tier << " " << expected.rarity;
    }
}

TEST_F(DatabaseMonstersTest, LearnsFromItsFirstStage) {
    Load();
    const DatabaseMonsters::Entry& blaze = *DatabaseMonsters::GetEntry("blaze");
    // Blaze is a later stage and uses the tree of ember, so a change to the tree of ember reaches
    // it too.
    EXPECT_EQ(blaze.GetSkilltree(nullptr), DatabaseMonsters::GetEntry("ember")->skilltree);
    const auto idsAt = [&blaze](int32_t level) {
        std::vector<int32_t> ids;
        for (const DatabaseSkills::Entry* skill : blaze.GetAllPossibleSkills(level, nullptr)) ids.push_back(skill->id);
        return ids;
    };
    EXPECT_EQ(idsAt(0), std::vector<int32_t>());
    EXPECT_EQ(idsAt(8), std::vector<int32_t>({1, 2}));
    // At level 0 the tree offers nothing, so a fixed pair is returned, even though only one skill
    // was asked for.
    EXPECT_EQ(blaze.GetRandomSkills(0, 1, nullptr), std::vector<int32_t>({45, 82}));
    EXPECT_EQ(blaze.GetRandomSkills(99, 0, nullptr), std::vector<int32_t>());
    for (int i = 0; i < 20; ++i) {
        // Four are wanted but only three exist, so each draw has to give all three without
        // repeats. Their order is random, hence the sorting.
        std::vector<int32_t> drawn = blaze.GetRandomSkills(99, 4, nullptr);
        std::ranges::sort(drawn);
        EXPECT_EQ(drawn, std::vector<int32_t>({1, 2, 3}));
    }
}

// A custom game keeps nothing but its seed, so the trees have to come out the same for ever.
TEST_F(DatabaseMonstersTest, MakesTheSameTreeOfTheSameSeed) {
    std::string skills;
    std::string tree;
    // The number of a skill tells its properties: odd ones are fire, even ones water, and
    // multiples of three damage their target. The checks below rely on this.
    for (int id = 1; id <= 60; ++id) {
        skills += fmt::format(R"("{}": {{"element": "{}", "damage_target": {}}},)", id, id % 2 ? "fire" : "water",
                              id % 3 == 0);
    }
    // The tree has 16 places, at levels 3 to 48, and place n holds skill n.
    for (int level = 1; level <= 16; ++level) tree += fmt::format("\"{}\": {},", level * 3, level);
    Set("skills", "{" + skills + "}")
        .Set("monsters", Object({Species("ash", "\"skill_tree\": {" + tree + "}"),
                                 Species("bark", "\"skill_tree\": {" + tree + "}")}))
        .Load();
    const DatabaseMonsters::Entry& ash = *DatabaseMonsters::GetEntry("ash");
    const auto idsOf = [](const DatabaseMonsters::Entry& species, bool keepsElement, int32_t seed) {
        std::vector<int32_t> ids;
        const auto tree = species.RandomizeSkilltree(species.skilltree, keepsElement, seed);
        for (const auto& [level, skill] : *tree) ids.push_back(skill->id);
        return ids;
    };
    const std::vector<int32_t> first = idsOf(ash, false, 1234);
    EXPECT_EQ(idsOf(ash, false, 1234), first);
    // A neighbouring seed and another species with an identical tree must both give a different
    // result, so the seed and the species both enter the draw.
    EXPECT_NE(idsOf(ash, false, 1235), first);
    EXPECT_NE(idsOf(*DatabaseMonsters::GetEntry("bark"), false, 1234), first);
    EXPECT_EQ(first.size(), 16u);
    EXPECT_EQ(std::set<int32_t>(first.begin(), first.end()).size(), 16u);
    EXPECT_EQ(first.front() % 3, 0);  // one to fight with
    // The largest seed is used so that arithmetic on it is tried at its limit.
    const std::vector<int32_t> kept = idsOf(ash, true, std::numeric_limits<int32_t>::max());
    // Place i held skill i + 1 before. When elements are kept, its replacement must be odd or even
    // just as that one was.
    for (int32_t i = 0; i < 16; ++i) EXPECT_EQ(kept[i] % 2, (i + 1) % 2) << i;
}
