/*
 * Checks who is met in the grass, how often a creature is cosmic and what boxes hold, all in a
 * small made-up world. The fixture writes species, one map's table and a charm as JSON, loads them
 * and puts a new game into SaveData::current, which the helpers use. Free boxes draw from a seed
 * that follows from the device and from a count kept in the save. The seeds are static, so they
 * are cleared once the device's name is set.
 */
#include <gtest/gtest.h>

#include "game/save/Algorithms.h"
#include "game/save/FreeBoxSeeds.h"
#include "game/save/SaveData.h"
#include "tests/world/SmallWorld.h"

namespace {

using Type = Algorithms::LumoboxType;

class AlgorithmsTest : public testing::Test {
  protected:
    AlgorithmsTest() {
        std::string species = "{";
        for (int32_t i = 0; i < 14; ++i) {
            // Species come in pairs of rarity 1 to 7: zirezu and s1 have 1, s4 and s5 have 3, s6
            // and s7 have 4.
            const int32_t rarity = i / 2 + 1;
            if (i > 0) species += ",";
            species += SmallWorld::Species(i == 0 ? "zirezu" : "s" + std::to_string(i),
                                           fmt::format(R"("rarity": {}, "skill_tree": {{"1": 45}})", rarity));
        }
        // Number 16 is "old", counted from 1: fourteen species come before "young", which is the
        // fifteenth.
        species += "," + SmallWorld::Species("young", R"("evolves_at": 9, "evolves_to": 16, "skill_tree": {"1": 45})");
        species += "," + SmallWorld::Species("old") + "}";
        world.Set("monsters", species);
        // Only map 1 has a table. Its first group names "old", the second two species of rarity 1
        // and 3, and the third is empty.
        world.Set("distribution", R"({"1": {"1": ["old"], "2": ["zirezu", "s4"], "3": []}})");
        world.Set("items", R"({"special-charm-rarity": {"category": "key", "serialization": 2001, "equippable": true,
                                                        "equipped_by_default": true}})");
        world.Load();
        SaveData::current = std::make_shared<SaveData>(1);
        FreeBoxSeeds::deviceIdentifier = "loopback-device-1";
        FreeBoxSeeds::ClearFreeLumoBoxRNGSeeds();
    }

    static SaveData& Save() { return *SaveData::current; }
    static const DatabaseMonsters::Entry* Species(const char* name) { return DatabaseMonsters::GetEntry(name); }
    // Stores one creature of each species of that rarity, which is what the better boxes look at.
    static void Own(int32_t rarity, bool cosmic) {
        for (const auto* species : DatabaseMonsters::data) {
            if (species->rarityIndex == rarity) Save().storage.Keep(Unit::Create(species->name, 5, cosmic));
        }
    }
    SmallWorld world;
};

}  // namespace

TEST_F(AlgorithmsTest, GrassOffersWhomTheStoryAllows) {
    // The table names only "old", but until switch 75 is set its earlier stage stands in for it.
    // Afterwards both are met.
    EXPECT_EQ(Algorithms::ComputeWildEncounter(Save(), 1, true), Species("young"));
    Save().SetSwitch(75, true);
    std::map<const DatabaseMonsters::Entry*, int> met;
    for (int i = 0; i < 200; ++i) ++met[Algorithms::ComputeWildEncounter(Save(), 1, true)];
    EXPECT_EQ(met.size(), 2u);
    EXPECT_TRUE(met.contains(Species("old")));
    // An empty group, a group that isn't in the table and a map without a table all give null.
    EXPECT_EQ(Algorithms::ComputeWildEncounter(Save(), 3, true), nullptr);
    EXPECT_EQ(Algorithms::ComputeWildEncounter(Save(), 9, true), nullptr);
    Save().mapID = 2;
    EXPECT_EQ(Algorithms::ComputeWildEncounter(Save(), 1, true), nullptr);
}

TEST_F(AlgorithmsTest, CharmsAndLuresChangeWhoIsMet) {
    const auto weightOf = [](const char* name) {
        // Called for its side effect: it leaves the weights of this draw in a static map. The
        // weights are compared, not the creature drawn, so chance plays no part.
        Algorithms::ComputeWildEncounter(Save(), 2, true);
        return Algorithms::lastWildEncounterComputationWeights.at(Species(name));
    };
    const int32_t common = weightOf("zirezu");
    const int32_t rare = weightOf("s4");
    // The charm is equipped by default, so owning it is enough. It multiplies the weight of rarity
    // 3 by 4 and leaves rarity 1 alone.
    Save().inventory.AddItem("special-charm-rarity", 1);
    EXPECT_EQ(weightOf("zirezu"), common);
    EXPECT_EQ(weightOf("s4"), rare * 4);
    Save().luring.SetLure(Species("zirezu"), 10);
    // A lure changes nothing until switch 1077 is set.
    EXPECT_EQ(weightOf("zirezu"), common);
    Save().SetSwitch(1077, true);
    EXPECT_EQ(weightOf("zirezu"), common * 15);
}

TEST_F(AlgorithmsTest, FoodLuresNobodyWhoNeverStandsInGrass) {
    EXPECT_TRUE(Algorithms::CanBeLured(Save(), *Species("young")));
    EXPECT_FALSE(Algorithms::CanBeLured(Save(), *Species("old")));  // not yet
    EXPECT_FALSE(Algorithms::CanBeLured(Save(), *Species("s5")));
    Save().SetSwitch(75, true);
    Save().mapID = 2;  // he may stand anywhere
    EXPECT_TRUE(Algorithms::CanBeLured(Save(), *Species("old")));
}

TEST_F(AlgorithmsTest, OneInAFewThousandIsCosmic) {
    Save().beatenMonsters.data[Species("zirezu")] = 1000;
    Save().SetSwitches(true, {75, 1077});
    Save().luring.SetLure(Species("zirezu"), 10);
    const auto count = [](const DatabaseMonsters::Entry* hint) {
        int cosmic = 0;
        for (int i = 0; i < 400'000; ++i) cosmic += Algorithms::ShouldNextWildEncounterBeCosmic(Save(), hint) ? 1 : 0;
        return cosmic;
    };
    // About 114 are expected, with a standard deviation near 11, so a margin of 60 practically
    // never fails by chance. Without a hint, neither the beaten ones nor the lure count.
    EXPECT_NEAR(count(nullptr), 400'000 / 3500, 60);
    // The odds become 1 in 2693, which makes about 148.
    EXPECT_NEAR(count(Species("zirezu")), 400'000 / (3500 - 607 - 200), 70);
}

TEST_F(AlgorithmsTest, AFreeBoxHoldsTheSameCreatureWheneverItIsOpened) {
    std::vector<const DatabaseMonsters::Entry*> first;
    for (int i = 0; i < 20; ++i)
        first.push_back(Algorithms::ComputeLumoboxReward(Type::SILVER, &Save(), false, nullptr)->monster);
    EXPECT_EQ(Save().GetFreeLumoBoxRNGNonce(Type::SILVER), 20);
    EXPECT_GT(std::set(first.begin(), first.end()).size(), 4u);
    // The count goes back to 0 while the seed stays, so the same twenty creatures must come in the
    // same order.
    Save().ClearFreeLumoBoxNonces();
    for (const auto* species : first) {
        EXPECT_EQ(Algorithms::ComputeLumoboxReward(Type::SILVER, &Save(), false, nullptr)->monster, species);
    }
}

TEST_F(AlgorithmsTest, SeedsOfFreeBoxesFollowFromTheDevice) {
    EXPECT_EQ(FreeBoxSeeds::GetFreeLumoBoxRNGSeed(Type::SILVER), 1982233555);
    EXPECT_EQ(FreeBoxSeeds::GetFreeLumoBoxRNGSeed(Type::COSMIC), 1982233575);

    FreeBoxSeeds::deviceIdentifier = "loopback-device-2";
    // The seed was worked out for the first device and is kept until it is cleared.
    EXPECT_EQ(FreeBoxSeeds::GetFreeLumoBoxRNGSeed(Type::SILVER), 1982233555);
    FreeBoxSeeds::ClearFreeLumoBoxRNGSeeds();
    // This device's name gives no positive number, so a seed from 1 to 65536 is taken instead. It
    // too is kept, or a free box would change between two looks.
    const int32_t fallback = FreeBoxSeeds::GetFreeLumoBoxRNGSeed(Type::SILVER);
    EXPECT_TRUE(fallback >= 1 && fallback <= 65536);
    EXPECT_TRUE(world.log.Contains("(SILVER) using Device ID: zero or negative"));
    EXPECT_EQ(FreeBoxSeeds::GetFreeLumoBoxRNGSeed(Type::SILVER), fallback);
}

TEST_F(AlgorithmsTest, BetterBoxesAvoidWhatOneHas) {
    const auto open = [](Type type, const SpeciesSet* more = nullptr) {
        return *Algorithms::ComputeLumoboxReward(type, &Save(), true, more);
    };
    for (const int32_t rarity : {3, 5, 6, 7}) Own(rarity, false);
    const SpeciesSet more = {Species("s6")};
    // Of rarity 3 and above only s6 and s7 aren't owned, and s6 is ruled out by the additional
    // set.
    for (int i = 0; i < 50; ++i) EXPECT_EQ(open(Type::GOLD, &more).monster, Species("s7"));
    EXPECT_TRUE(open(Type::COSMIC).cosmic);
    Own(4, false);
    EXPECT_GE(open(Type::GOLD).monster->rarityIndex, 3);  // everyone is there already
    // An unknown type gives an empty result, so it can't go through the lambda, which dereferences
    // it.
    EXPECT_FALSE(Algorithms::ComputeLumoboxReward(static_cast<Type>(9), &Save(), true, nullptr));

    EXPECT_EQ(open(Type::SILVER).level, 5);
    Save().party.units = {Unit::Create("zirezu", 40, false)};
    EXPECT_EQ(open(Type::SILVER).level, 40);
}
