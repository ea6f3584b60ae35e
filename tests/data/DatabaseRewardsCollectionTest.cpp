/*
 * Checks the milestones that reward a player for owning many species, from the number needed to
 * the payout in items and boxes. The fixture builds a world of exactly 450 species, so the
 * thresholds come out as whole numbers, and sets up the rewards after the species and items are
 * loaded. Each test then fills the owned set and redeems milestones against the current save.
 */
#include <gtest/gtest.h>

#include "game/save/SaveData.h"
#include "game/save/tables/DatabaseRewardsCollection.h"
#include "tests/world/SmallWorld.h"

class DatabaseRewardsCollectionTest : public testing::Test, protected SmallWorld {
  protected:
    void SetUp() override {
        std::string species = "{" + Species("zirezu");
        // Zirezu and these 449 make 450, with rarities running from 1 to 7 in turn.
        for (int i = 0; i < 449; ++i) {
            species += "," + Species("s" + std::to_string(i), "\"rarity\": " + std::to_string(i % 7 + 1));
        }
        Set("monsters", species + "}")
            .Set("items", R"({"food-perfect": {"serialization": 1001}, "core-greed-max": {"serialization": 1002},
                              "lumotrap-golden": {"serialization": 1003},
                              "special-berry-growth": {"serialization": 1004},
                              "core-immunity-max": {"serialization": 1005},
                              "core-stamina-max": {"serialization": 1006}})")
            .Load();
        SaveData::current = std::make_shared<SaveData>(1);
        DatabaseRewardsCollection::Initialize();
    }
    static SaveData& save() { return *SaveData::current; }
    // Takes the first species of the table after emptying the set, so the count is exact and not
    // added to an earlier one. It must not exceed the number of species.
    static void Own(size_t count) {
        save().ownedMonsters.clear();
        for (size_t i = 0; i < count; ++i) save().ownedMonsters.insert(DatabaseMonsters::data[i]);
    }
    // Milestones are counted from 1, so 0 is not allowed here.
    static const DatabaseRewardsCollection::Reward& Milestone(size_t number) {
        return DatabaseRewardsCollection::rewards[number - 1];
    }
};

TEST_F(DatabaseRewardsCollectionTest, IsClaimedOnceForEnoughSpecies) {
    // The log stays free of messages from the collection, so setting up the rewards raised no
    // complaint.
    EXPECT_FALSE(log.Contains("[DatabaseRewardsCollection]"));
    EXPECT_EQ(DatabaseRewardsCollection::knownTotalLumoran, 450);
    // Milestone 10 asks for 270 of 450 species, which is 60 percent, so 269 is one too few.
    // Milestone 14 needs all 450.
    Own(269);
    EXPECT_FALSE(Milestone(10).ExecuteRedemption(&save()));
    EXPECT_FALSE(Milestone(10).CanRedeem(nullptr));
    Own(270);
    EXPECT_TRUE(Milestone(10).ExecuteRedemption(&save()));
    EXPECT_FALSE(Milestone(10).ExecuteRedemption(&save()));
    EXPECT_TRUE(Milestone(10).IsRedeemed(&save()));
    // The amounts are read after the refused second claim, so a double payout would show.
    EXPECT_EQ(save().inventory.GetQuantity("food-perfect"), 15);
    EXPECT_EQ(save().inventory.GetQuantity("special-berry-growth"), 8);
    Own(449);
    EXPECT_FALSE(Milestone(14).CanRedeem(&save()));
    Own(450);
    EXPECT_TRUE(Milestone(14).CanRedeem(&save()));
}

TEST_F(DatabaseRewardsCollectionTest, OpensItsBoxes) {
    Own(360);
    // Five units leave room for just one more, so the three creatures from the boxes have to be
    // split.
    for (int i = 0; i < 5; ++i) save().party.units.push_back(Unit::Create("zirezu", 5, false));
    // The flag is set before the redemption because the openings are queued while the reward is
    // paid.
    save().temp_isAcceptingLumoBoxOpeningAnimationEnqueues = true;
    EXPECT_TRUE(Milestone(13).ShouldOpenLumoBoxesAfterRedemption());
    ASSERT_TRUE(Milestone(13).ExecuteRedemption(&save()));
    EXPECT_EQ(save().party.units.size(), 6u);
    // One of the three fills the party to six and the other two go to storage.
    EXPECT_EQ(save().storage.CountUnits(), 2);
    ASSERT_EQ(save().temp_queuedLumoboxOpenings.size(), 3u);
    const LumoboxOpening& first = save().temp_queuedLumoboxOpenings.front();
    EXPECT_EQ(first.boxType, Algorithms::LumoboxType::SILVER);
    // The first opening must show the same creature that joined the party, not a separate roll.
    EXPECT_EQ(first.reward.monster, save().party.units.back()->GetData());
    EXPECT_TRUE(first.joinsParty);
    EXPECT_FALSE(save().temp_queuedLumoboxOpenings.back().joinsParty);
    EXPECT_TRUE(save().HasEverOwnedLumoran(first.reward.monster));
}
