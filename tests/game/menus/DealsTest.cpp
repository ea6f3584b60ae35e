/*
 * Tries the rules behind shops, crafting, lessons and trades without their screens. The tests hand
 * a small made-up shop, recipe or trade to the class that deals with it, and compare wallet,
 * inventory and party before and after. Those classes work on the save they are given or on the
 * current one, which is why SetUp replaces it for every test. A refused deal is expected to leave
 * the goods and coins as they were.
 */
#include "game/core/Switches.h"
#include "game/menus/shops/Merchant.h"
#include "game/menus/shops/SkillMaster.h"
#include "game/menus/shops/TradeDeal.h"
#include "game/menus/shops/Workshop.h"
#include "game/save/tables/TradeOffers.h"
#include "tests/game/FullPacks.h"

// The rules of shops, crafting, lessons and trades, in a game that owns nothing.
class DealsTest : public FullPacks {
  protected:
    using Trade = DatabaseTrades::Entry;

    void SetUp() override {
        FullPacks::SetUp();
        // A save of its own replaces the sample story, and its inventory and wallet are emptied as
        // well, so that the amounts in the tests are exact.
        SaveData::current = std::make_shared<SaveData>(1);
        Save().inventory = {};
        Save().wallet = {};
    }
    static SaveData& Save() { return *SaveData::current; }
    static const DatabaseItems::Entry* Item(std::string_view id) { return DatabaseItems::GetEntry(id); }
    static UnitPtr Join(std::string_view species, int32_t level) {
        return Save().party.units.emplace_back(Unit::Create(species, level, false));
    }
    static void AddCreature(Trade::Offers& offers, std::string_view species, int32_t level) {
        offers.push_back(std::make_unique<Trade::OfferMonster>(DatabaseMonsters::GetEntry(species), level));
    }
};

TEST_F(DealsTest, VouchersLowerWhatThePlayerPaysInCoins) {
    // A voucher takes off a tenth of the full price: one makes 55 into 49.5, rounded down to 49,
    // and five halve 50. At least a hundredth remains, and never less than one coin, so 20
    // vouchers leave 10 of 1000 and 1 of 50. The last row would overflow 32 bits if the vouchers
    // were multiplied before being limited.
    const struct {
        int32_t vouchers, price, expected;
    } cases[] = {{0, 50, 50}, {5, 50, 25}, {1, 55, 49}, {20, 50, 1}, {20, 1000, 10}, {2'000'000'000, 1000, 10}};
    DatabaseShops::Entry shop, buyer, friends;
    buyer.isBuyer = friends.isFriendship = true;
    for (const auto& [vouchers, price, expected] : cases) {
        Save().inventory.content["special-discount-voucher"] = vouchers;
        const Merchant::Product product{price, Item("potion")};
        EXPECT_EQ(Merchant(shop, Save()).Price(product), expected) << vouchers;
        // Buyers and friendship shops keep the full price, since there the player is paid in coins
        // or does not pay with them.
        EXPECT_EQ(Merchant(buyer, Save()).Price(product), price);
        EXPECT_EQ(Merchant(friends, Save()).Price(product), price);
        EXPECT_EQ(Merchant(shop, Save(), Merchant::Vouchers::Ignored).Price(product), price);
    }
}

TEST_F(DealsTest, AShopDealsWholeOrNotAtAll) {
    DatabaseShops::Entry shop;
    // The third value marks goods that are sold once. The potion carries it, the ether does not.
    shop.products = {{10, Item("potion"), true}, {50'000'000, Item("ether")}};
    Save().wallet.coins = 1000;
    Merchant merchant(shop, Save());
    // 86 * 50,000,000 is 4,300,000,000, just above 2^32.
    EXPECT_FALSE(merchant.Deal(shop.products[1], 86)) << "the sum is beyond 32 bits";
    // The 20 coins are there; the refusal comes from the limit of one.
    EXPECT_FALSE(merchant.Deal(shop.products[0], 2));
    EXPECT_TRUE(merchant.Deal(shop.products[0], 1));
    EXPECT_FALSE(merchant.Deal(shop.products[0], 1));
    // The potion is sold and gone from the offer, so only the ether is left.
    EXPECT_EQ(merchant.Offer("consumable").size(), 1u);
    EXPECT_EQ(Save().wallet.coins, 990);

    // The merchant was made before this change and must follow it, so it has to go on looking at
    // this shop and not at a copy.
    shop.isBuyer = true;
    const Merchant::Product shard{35, Item("shard-fire")};
    Save().inventory.AddItem(shard.data, 3);
    EXPECT_FALSE(merchant.Deal(shard, 4));
    EXPECT_TRUE(merchant.Deal(shard, 3));
    // 990 + 3 * 35.
    EXPECT_EQ(Save().wallet.coins, 1095);
    EXPECT_EQ(Save().achievements.GetVariable("total_shards_sold"), 3);
}

TEST_F(DealsTest, OnlyShardsCountInARecipe) {
    Workshop workshop(Save());
    Workshop::Product product{Item("lumotrap-fire"), {}};
    product.ingredients.Set(Item("potion"), 1);
    Save().inventory.AddItem("potion", 1);
    // The potion is in the bag, but a recipe without a single shard makes nothing.
    EXPECT_FALSE(workshop.CreateProduct(product, 1));

    product.ingredients.Set(Item("shard-fire"), 3);
    product.ingredients.Set(Item("shard-wind"), 1);
    Save().inventory.AddItem("shard-fire", 9);
    Save().inventory.AddItem("shard-wind", 2);
    // Three would need 9 fire and 3 wind, and there are only 2 wind. Two take 6 and 2, which
    // leaves 3 fire.
    EXPECT_FALSE(workshop.CreateProduct(product, 3));
    EXPECT_TRUE(workshop.CreateProduct(product, 2));
    EXPECT_EQ(Save().inventory.GetQuantity("shard-fire"), 3);
    EXPECT_EQ(Save().inventory.GetQuantity("lumotrap-fire"), 2);
    // The potion stands in the recipe and is still not used up.
    EXPECT_EQ(Save().inventory.GetQuantity("potion"), 1);
}

TEST_F(DealsTest, TheStrongestCoresWaitForTheStory) {
    // A copy under another id, so the shared table is not changed. The crafter keeps a pointer to
    // it, so it has to live as long as the crafter.
    DatabaseItems::Entry strongest = *Item("core-vitality-5");
    strongest.id = "core-vitality-max";
    // The first product has no item and is left out of the offer before and after the switch.
    const DatabaseCrafters::Entry crafter{"smith", {{nullptr, {}}, {&strongest, {}}}};
    EXPECT_TRUE(Workshop(Save()).Offer(crafter).empty());
    Save().SetSwitch(Switches::MaxCoresAllowed[1], true);
    EXPECT_EQ(Workshop(Save()).Offer(crafter).size(), 1u);
}

TEST_F(DealsTest, ALessonFillsTheFirstEmptyCardOrReplacesTheChosenOne) {
    SkillMaster master(Save());
    EXPECT_EQ(master.GetPriceForSkill(5), 100);
    EXPECT_EQ(master.GetPriceForSkill(40), 600);
    EXPECT_EQ(master.GetPriceForSkill(250), 3000);

    Unit& pupil = *Join("capling", 99);
    const std::vector<SkillMaster::Lesson> lessons = master.LessonsFor(pupil);
    ASSERT_GE(lessons.size(), 4u);
    // Two of the three cards are filled, which leaves the last one empty.
    pupil.skills = {lessons[0].skill->id, lessons[1].skill->id};
    // Teach returns the card it has filled, or -1 when it refuses.
    EXPECT_EQ(master.Teach(pupil, lessons[2], 3), -1) << "without coins";
    // Exactly enough for two lessons: the final 0 also shows that the refused one cost nothing.
    Save().wallet.coins = lessons[2].price + lessons[3].price;
    EXPECT_EQ(master.Teach(pupil, lessons[1], 0), -1) << "known already";
    // Card 3 was asked for, but the empty card 2 comes first. After that no card is empty, and the
    // next lesson replaces the chosen card 0.
    EXPECT_EQ(master.Teach(pupil, lessons[2], 3), 2);
    EXPECT_EQ(master.Teach(pupil, lessons[3], 0), 0);
    EXPECT_EQ(pupil.skills, (std::vector{lessons[3].skill->id, lessons[1].skill->id, lessons[2].skill->id}));
    EXPECT_EQ(Save().wallet.coins, 0);

    Save().inventory.AddItem("special-skillmaster-free", 1);
    EXPECT_EQ(master.GetPriceForSkill(40), 0);
    // The item that makes lessons free is still owned, but it does not count in this edition.
    Configuration::PLATFORM = "standalone-win";
    EXPECT_EQ(master.GetPriceForSkill(40), 600);
}

TEST_F(DealsTest, WhatATradeAsksForIsCountedTogether) {
    Trade trade;
    // Every demand is listed twice, so the sums are 120 coins, 4 potions and two grubbos of level
    // 5. A check of one demand at a time would also accept 119 coins or 3 potions.
    for (int twice = 0; twice < 2; ++twice) {
        trade.playerOffers.push_back(std::make_unique<Trade::OfferCoins>(60));
        trade.playerOffers.push_back(std::make_unique<Trade::OfferItem>(*Item("potion"), 2));
        AddCreature(trade.playerOffers, "grubbo", 5);
    }
    AddCreature(trade.npcOffers, "whykit", 8);
    const struct {
        int32_t coins, potions, secondLevel;
        bool isMade;
    } cases[] = {{119, 4, 5, false}, {120, 3, 5, false}, {120, 4, 4, false}, {120, 4, 5, true}};
    for (const auto& [coins, potions, secondLevel, isMade] : cases) {
        Save().wallet.coins = coins;
        Save().inventory.content["potion"] = potions;
        Save().party.units.clear();
        Join("grubbo", 9);
        // The grubbo of level 9 could meet either demand but not both, so the second one decides.
        Join("grubbo", secondLevel);
        EXPECT_EQ(TradeDeal(trade).Perform(), isMade);
        EXPECT_EQ(Save().wallet.coins, isMade ? 0 : coins);
        EXPECT_EQ(Save().inventory.GetQuantity("potion"), isMade ? 0 : potions);
        // Two are given away and one whykit comes in.
        EXPECT_EQ(Save().party.units.size(), isMade ? 1u : 2u);
        EXPECT_EQ(Save().GetSwitch(Switches::HasTraded), isMade);
    }
}

TEST_F(DealsTest, ATradeLeavesSomebodyStandingAndGivesWhatItPromises) {
    Trade trade;
    AddCreature(trade.playerOffers, "grubbo", 5);
    // The deal is made once and checked again after the trade has changed, so it must look at the
    // trade itself.
    const TradeDeal deal(trade);
    Join("grubbo", 5);
    EXPECT_EQ(deal.Check(), TradeDeal::Verdict::NobodyLeft);
    // A companion without health does not count as somebody left.
    Join("capling", 5)->hp = 0;
    EXPECT_EQ(deal.Check(), TradeDeal::Verdict::NobodyLeft);
    // The creature that the trade brings in counts, so now the party has somebody standing.
    AddCreature(trade.npcOffers, "whykit", 8);
    EXPECT_EQ(deal.Check(), TradeDeal::Verdict::Possible);
    trade.npcOffers.push_back(std::make_unique<Trade::OfferMonster>(nullptr, 8));
    EXPECT_EQ(deal.Check(), TradeDeal::Verdict::UnknownGoods);
}

TEST_F(DealsTest, OnlyAWellFormedIdNamesATradersSwitch) {
    Trade trade;
    trade.autoTriggerTraderSwitch = true;
    // The first has the right form, but its number is not accepted; the second has something
    // before the prefix, the third no number.
    for (const char* id : {"trader-700", "old-trader-812", "trader"}) {
        trade.id = id;
        TradeDeal(trade).SetTraderSwitch();
        EXPECT_EQ(Save().CountSwitches(), 0) << id;
    }
    trade.id = "trader-812";
    TradeDeal(trade).SetTraderSwitch();
    // The number behind the prefix is the switch itself.
    EXPECT_TRUE(Save().GetSwitch(812));
}
