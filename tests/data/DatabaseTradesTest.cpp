/*
 * Parses trades from strings such as "item,potion,2" and carries them out on a save. Each side is
 * a list of offers: the player's are first asked whether they can be met, then taken one by one,
 * and then those of the other side are given. The save is changed in place, so the later numbers
 * of a test build on the earlier ones.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "game/save/SaveData.h"
#include "game/save/tables/DatabaseTrades.h"
#include "game/save/tables/TradeOffers.h"
#include "tests/world/SmallWorld.h"

class DatabaseTradesTest : public testing::Test, protected SmallWorld {};

TEST_F(DatabaseTradesTest, SwapsThings) {
    Set("trades", R"({"Trader-800": {"player": ["COINS,100", "item,potion,2", "monster,ember,10"],
                                     "npc": ["diamonds,3", "item,ether,1", "monster,blaze,7", "gold,5",
                                             "item,nothing,1",
                                             "coins"], "cyclic-npc": true}})")
        .SetTexts("monsters/names", "Zirezu\nEmber\nBlaze")
        .SetTexts("ui/team", std::string(36, '\n') + "Level [value]")
        .Load();
    const DatabaseTrades::Entry& trade = *DatabaseTrades::GetEntry("TRADER-800");
    EXPECT_EQ(trade.npcDirection, "down");
    ASSERT_EQ(trade.npcOffers.size(), 4u);
    EXPECT_TRUE(log.Contains("Unknown offer item: nothing"));
    // The 36 line breaks above put the level text at index 36 of its file, where the title takes
    // it from.
    EXPECT_EQ(trade.npcOffers[2]->GetTitle(), "Blaze (Level 7)");

    SaveData::current = std::make_shared<SaveData>(1);
    SaveData& save = *SaveData::current;
    // One offer that can't be met blocks the whole trade, as 99 coins do when 100 are asked for.
    const auto isAccepted = [&] {
        return std::ranges::all_of(trade.playerOffers,
                                   [&save](const auto& offer) { return offer->DoesPlayerFulfill(save); });
    };
    // The trade asks for an ember of level 10 or more. 8 is too low, and of 12, 11 and 11 the
    // lowest goes, the first among equals, which is the unit at index 2.
    for (const int32_t level : {8, 12, 11, 11}) save.party.units.push_back(Unit::Create("ember", level, false));
    const UnitPtr given = save.party.units[2];
    given->EquipCore(DatabaseItems::GetEntry("core-vitality-1"), 1);
    save.wallet.coins = 150;
    EXPECT_TRUE(isAccepted());
    save.wallet.coins = 99;
    EXPECT_FALSE(isAccepted());
    save.wallet.coins = 150;

    const int32_t potions = save.inventory.GetQuantity("potion");
    for (const auto& offer : trade.playerOffers) offer->TakeFromPlayer(save);
    for (const auto& offer : trade.npcOffers) offer->GiveToPlayer(save);
    EXPECT_EQ(save.wallet.coins, 50);
    EXPECT_EQ(save.wallet.diamonds, 3);
    EXPECT_EQ(save.inventory.GetQuantity("potion"), potions - 2);
    // The core of the ember that was given away returns to the bag.
    EXPECT_EQ(save.inventory.GetQuantity("core-vitality-1"), 1);
    ASSERT_EQ(save.party.units.size(), 4u);
    EXPECT_EQ(std::ranges::find(save.party.units, given), save.party.units.end());
    EXPECT_EQ(save.party.units.back()->name, "blaze");
    EXPECT_TRUE(save.HasEverOwnedLumoran(DatabaseMonsters::GetEntry("blaze")));
}

TEST_F(DatabaseTradesTest, PutsCreaturesIntoABoxWhenThePartyIsFull) {
    Set("trades", R"({"trader-1": {"player": ["monster,nobody,1"], "npc": ["monster,blaze,7"]}})").Load();
    SaveData::current = std::make_shared<SaveData>(1);
    SaveData& save = *SaveData::current;
    for (int i = 0; i < 6; ++i) save.party.units.push_back(Unit::Create("ember", 5, false));
    const DatabaseTrades::Entry& trade = *DatabaseTrades::GetEntry("trader-1");
    // An offer with an unknown species stays in the list, but nobody can meet it.
    EXPECT_EQ(trade.playerOffers[0]->GetTitle(), "???");
    EXPECT_FALSE(trade.playerOffers[0]->DoesPlayerFulfill(save));
    trade.npcOffers[0]->GiveToPlayer(save);
    // The party ends at six, so the seventh creature goes into storage.
    EXPECT_EQ(save.party.units.size(), 6u);
    EXPECT_EQ(save.storage.CountUnits(), 1);
}
