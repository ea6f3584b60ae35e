/*
 * Checks which species live on which map, both for the rare ones with places of their own and for
 * the grass blocks read from the distribution file. The rare indexes hold pointers to species, so
 * every name in Rare is loaded before they are examined. The grass tests feed in small files with
 * duplicate, empty and malformed parts and look at what remains. A missing list and an empty list
 * are different results there.
 */
#include <gtest/gtest.h>

#include "game/save/SaveData.h"
#include "game/save/tables/DatabaseDistribution.h"
#include "tests/world/SmallWorld.h"

namespace {

// Everyone who has a place of their own in the wild.
constexpr std::string_view Rare[] = {
    "cinderhorn", "zephral",   "quarrim",   "frosmere",   "bouldorn", "junglow",  "sterrin",  "umbrin",
    "pyrrovane",  "magmarel",  "aurelyn",   "nimbralis",  "nihilune", "decayon",  "prismel",  "scaldur",
    "noxalynx",   "nibblux",   "petalisk",  "frostgrump", "squallop", "ruffelle", "gloombit", "cindra",
    "galeth",     "radiel",    "maruva",    "terrok",     "verdona",  "skywyrne", "embrake",  "tyrwyrm",
    "facetra",    "billowyrm", "boscage",   "sparkwyrm",  "enigmare", "voidrake", "mirawing", "velthis",
    "titan",      "miasmord",  "gorbun",    "corvash",    "maledra",  "voltessa", "maelora",  "anima",
    "agita",      "dynamole",  "fluffrake", "tarragon",   "gnarlot",  "lurkelm",  "eruptol"};

}  // namespace

class DatabaseDistributionTest : public testing::Test, protected SmallWorld {
  protected:
    void LoadRareSpecies() {
        std::string species = "{";
        // Each species is followed by a comma, so the object ends in ",}" and the reader has to
        // accept that.
        for (const std::string_view name : Rare) species += Species(name) + ",";
        Set("monsters", species + "}").Load();
    }
};

TEST_F(DatabaseDistributionTest, SettlesTheRareOnes) {
    LoadRareSpecies();
    using Distribution = DatabaseDistribution;
    // The sizes count maps, not species. A change to where the rare ones live has to be matched
    // here.
    const std::pair<const Distribution::SpeciesByMap&, size_t> indexes[] = {
        {Distribution::distributedTyrants, 230},
        {Distribution::distributedExtincts, 131},
        {Distribution::distributedGreaterDrakes, 233},
        {Distribution::distributedPrimordialTyrants, 191},
        {Distribution::distributedAbyssals, 14}};
    for (const auto& [index, size] : indexes) {
        EXPECT_EQ(index.size(), size);
        EXPECT_FALSE(index.Has(400));
        for (const auto& [map, species] : index) EXPECT_LE(species.size(), 2u) << map;
    }
    // Joins the names in stored order, each followed by a space, so order is compared too. A map
    // without an entry gives an empty string.
    const auto names = [](const Distribution::SpeciesByMap& index, int32_t map) {
        std::string all;
        if (const auto* found = index.Find(map)) {
            for (const auto* species : *found) all += species->name + " ";
        }
        return all;
    };
    EXPECT_EQ(names(Distribution::distributedExtincts, 240), "nibblux petalisk ");
    EXPECT_EQ(names(Distribution::distributedGreaterDrakes, 240), "skywyrne boscage ");
    EXPECT_EQ(names(Distribution::distributedTyrants, 323), "umbrin ");
    EXPECT_EQ(names(Distribution::distributedExtincts, 323), "ruffelle gloombit ");
    EXPECT_EQ(names(Distribution::distributedGreaterDrakes, 323), "");
    EXPECT_EQ(names(Distribution::distributedTyrants, 8), "");
    EXPECT_EQ(Distribution::mirawing->name, "mirawing");
    EXPECT_EQ(Distribution::cadiumMapsWithDragonsDuringLoganQuest.size(), 18u);
}

TEST_F(DatabaseDistributionTest, KnowsWhoLivesInTheGrass) {
    // The keys "7" and "07" mean the same map, and "1" and "01" the same block, which shows what
    // becomes of duplicates.
    Set("distribution", R"({"7": {"1": [" Ember ", "nobody", "", "zirezu"], "2": ["nobody"], "01": ["blaze"]},
                            "07": {"3": ["blaze"]}, "500": {"0": ["blaze"], "1": []}, "501": {"0": []}})")
        .Load();
    SaveData save(1);
    // Gives -1 when there is no list at all and 0 when there is a list without species.
    const auto encounters = [&save](int32_t map, int32_t block) {
        save.mapID = map;
        const auto* species = DatabaseDistribution::GetEntry(map).GetPossibleEncounters(block, save);
        return species == nullptr ? -1 : static_cast<int>(species->size());
    };
    // "Ember" is trimmed and matched without regard to case, "nobody" and the blank name are
    // dropped, and "zirezu" stays, which makes 2. The later "01" block adds nothing.
    EXPECT_EQ(encounters(7, 1), 2);
    EXPECT_EQ(encounters(7, 2), 0);
    // Block 3 exists only under "07", and the first entry for a map is the one that is kept.
    EXPECT_EQ(encounters(7, 3), -1);
    EXPECT_EQ(encounters(8, 1), -1);
    // Block 1 of map 500 has its own empty list, so block 0 does not stand in for it. Block 5 has
    // none and falls back to block 0. On map 501 block 0 is empty, so the fallback yields no list.
    EXPECT_EQ(encounters(500, 1), 0);
    EXPECT_EQ(encounters(500, 5), 1);
    EXPECT_EQ(encounters(501, 5), -1);
    // Unlisted maps get a lasting object instead of a new one for each call.
    EXPECT_EQ(&DatabaseDistribution::GetEntry(8), &DatabaseDistribution::GetEntry(8));

    // The five are blocks 1 and 2 of map 7, blocks 0 and 1 of map 500 and block 0 of map 501;
    // empty blocks count as well.
    EXPECT_EQ(DatabaseDistribution::CompleteListOfEveryGrassBlock.size(), 5u);
    const auto& block = DatabaseDistribution::GetRandomizedBlock(7, 1, 99);
    EXPECT_FALSE(block.empty());
    // The same arguments must return the very same list, not just an equal one, so the result has
    // to be kept after the first call.
    EXPECT_EQ(&DatabaseDistribution::GetRandomizedBlock(7, 1, 99), &block);
}

TEST_F(DatabaseDistributionTest, CallsBackOnceWithoutAFile) {
    Load();
    for (const char* file : {"", "[]", R"({"7": 5, "x": {}})"}) {
        Set("distribution", file).Mount();
        // RunLoader counts the callbacks. With none, whoever waits for the loader would never go
        // on; with two, they would go on twice.
        EXPECT_EQ(RunLoader(DatabaseDistribution::Initialize), 1) << file;
        EXPECT_TRUE(DatabaseDistribution::GetRandomizedBlock(7, 1, 99).empty());
    }
}
