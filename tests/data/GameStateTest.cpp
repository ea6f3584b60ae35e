/*
 * Plays through the rules of a running game, from money, boxes and party to timers, switches and
 * reputation. Each test gets a new world and a new game in SaveData::current, which Save() returns
 * and the tested code changes in place. Steps within a test build on each other, so moving one
 * changes the numbers after it. Time passes only where a test raises playtimeSeconds or ticks the
 * lures itself.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "game/core/Player.h"
#include "game/save/AchievementChecks.h"
#include "game/save/format/Safeguard.h"
#include "game/save/FrozenBridges.h"
#include "game/save/SaveData.h"
#include "tests/world/SmallWorld.h"

namespace {

// One game in a world with two tamers, some ores and the items that change how they work.
class GameStateTest : public testing::Test {
  protected:
    GameStateTest() {
        world.Set("items", R"({
            "potion": {"category": "consumable", "serialization": 1001},
            "pickaxe": {"category": "key", "serialization": 2001},
            "charm": {"category": "key", "serialization": 2002, "equippable": true, "equipped_by_default": true},
            "special-charm-health": {"category": "key", "serialization": 2003, "equippable": true,
                                     "equipped_by_default": true, "effectvalues": [10]},
            "special-challenge-badge": {"category": "key", "serialization": 2004, "equippable": true},
            "special-double-shards": {"category": "key", "serialization": 2005, "effectvalues": [2]},
            "special-mining-goggles": {"category": "key", "serialization": 2006},
            "special-portable-warpstone": {"category": "key", "serialization": 2007},
            "food-abyssal": {"category": "food", "serialization": 5001},
            "disc-anima": {"category": "key", "serialization": 6001},
            "shard-fire": {"category": "shard", "serialization": 4001},
            "shard-water": {"category": "shard", "serialization": 4002},
            "shard-plant": {"category": "shard", "serialization": 4003},
            "shard-wind": {"category": "shard", "serialization": 4004},
            "shard-mineral": {"category": "shard", "serialization": 4005},
            "shard-electric": {"category": "shard", "serialization": 4006},
            "shard-ghost": {"category": "shard", "serialization": 4007},
            "shard-psychic": {"category": "shard", "serialization": 4008}})");
        world.Set("tamers", R"({"tamer-1-1": {"switch": 1701}, "tamer-1-2": {"switch": 650}})");
        world.Set("tamers-seeds", R"({"tamer-1-1": 100001, "tamer-1-2": 100002})");
        world.Set("quests", R"({"3": {"reputation": 7, "objectives": [{"line": 1, "on_switches": [1300]},
                                                                        {"line": 2, "on_switches": [1301]}]}})");
        world.Set("warpstones", R"({"home": {"switches": [1310], "viewport": [0, 0, 1]}})");
        // The tables come first, because a new game already has potions in its bag.
        world.Load();
        SaveData::current = std::make_shared<SaveData>(1);
    }

    SaveData& Save() { return *SaveData::current; }
    // Goes past the rules for joining: the unit is pushed straight into the party, its hp is set
    // without a limit, and the species isn't reported as owned. LoadedGamesAreRepaired relies on
    // the last point.
    UnitPtr Join(const char* species, int32_t level, int32_t hp = 1000) {
        const UnitPtr unit = Unit::Create(species, level, false);
        unit->hp = hp;
        Save().party.units.push_back(unit);
        return unit;
    }
    static const DatabaseItems::Entry* Item(const char* id) { return DatabaseItems::GetEntry(id); }

    SmallWorld world;
};

}  // namespace

TEST_F(GameStateTest, ANewGame) {
    EXPECT_EQ(Save().wallet.GetCoins(), 500);
    EXPECT_EQ(Save().inventory.GetQuantity("potion"), 5);
    EXPECT_EQ(Save().storage.boxes.size(), 1u);
    EXPECT_EQ(Save().ComputePlaytimeString(), "00:00:00");
    EXPECT_EQ(Save().ComputeReputation(), 0);
    EXPECT_TRUE(Save().IsEarlyGame() && Save().IsBarelyStartingOutGame());
    // The last second that fits two digits for the hours: 99 * 3600 + 59 * 60 + 59.
    Save().playtimeSeconds = 359'999;
    EXPECT_EQ(Save().ComputePlaytimeString(), "99:59:59");

    Save().playerName = "Ada";
    Save().SetSwitch(696, true);
    ASSERT_TRUE(Player::Current());
    EXPECT_EQ(Player::Current()->name, "Ada");
    EXPECT_TRUE(Player::Current()->isMale);
}

TEST_F(GameStateTest, SwitchesAndMarks) {
    // Static, so that the lambda can count without a capture. It is set to 0 again because a
    // static keeps its value if the test is repeated in one process.
    static int asked = 0;
    asked = 0;
    // Fill hands back the functions that were linked before. They are put back before the first
    // check, as the link is shared by the whole program and later tests need the usual ones.
    const AchievementChecks usual =
        AchievementChecks::link.Fill({.wantToCheckSwitches = [] { ++asked; }, .wantToCheckVariables = [] {}});
    Save().SetSwitches(true, 5, 8);
    Save().SetSwitches(true, 3, 2);
    Save().SetSwitch(5, false);
    AchievementChecks::link.Fill(usual);
    EXPECT_EQ(asked, 5);
    EXPECT_EQ(Save().CountSwitches(), 4);
    EXPECT_FALSE(Save().GetSwitch(5) || Save().GetSwitch(9));

    Save().AddPermanentlyKilledFlag(7, "ROCK");
    Save().RemovePermanentlyKilledFlag(7, "ROCK");
    EXPECT_EQ(Save().GetPermanentlyKilledFlags(7), std::vector<std::string>{"rock"});
    EXPECT_TRUE(Save().GetPermanentlyKilledFlags(8).empty());

    Save().SetSwitch(647, true);
    // Switch 647 brings the bridges of map 182, and only on their own tiles: 7, 9 has one and 9, 9
    // has none.
    EXPECT_TRUE(FrozenBridges::HasBridge(182, 7, 9) && FrozenBridges::HasBridge(182, 8, 12));
    EXPECT_FALSE(FrozenBridges::HasBridge(182, 9, 9) || FrozenBridges::HasBridge(181, 17, 10));

    Save().permanentlyKilledEntities.Register(9, 14);
    Save().permanentlyKilledEntities.Register(9, 14);
    EXPECT_EQ(Save().permanentlyKilledEntities.GetDestroyedEntities(9).size(), 1u);
    Save().permanentlyKilledEntities.Unregister(9, 14);
    // With its last entity the map's own row disappears too, so the table doesn't collect empty
    // rows.
    EXPECT_TRUE(Save().permanentlyKilledEntities.table.empty());
}

TEST_F(GameStateTest, TheBagKnowsItemsByWhateverTheyAreCalled) {
    Inventory bag;
    EXPECT_TRUE(bag.AddItem("Potion", 3));
    // Nothing is added for an amount of 0 or an unknown id, and an item that isn't there can't be
    // consumed.
    EXPECT_FALSE(bag.AddItem("potion", 0) || bag.AddItem("nothing", 1) || bag.Consume("pickaxe", 1));
    EXPECT_EQ(bag.GetQuantity("potion"), 3);
    // Ensuring tops up to the amount instead of adding it: 3 are there, 2 are wanted, and 3
    // remain.
    EXPECT_TRUE(bag.EnsureItem("potion", 2));
    EXPECT_EQ(bag.GetQuantity("POTION"), 3);
    // 3 + INT32_MAX would overflow, so the amount stops at the maximum. Consuming all of it then
    // removes the entry itself.
    bag.AddItem("potion", INT32_MAX);
    EXPECT_EQ(bag.GetQuantity("potion"), INT32_MAX);
    EXPECT_TRUE(bag.Consume("potion", INT32_MAX));
    EXPECT_TRUE(bag.content.empty());

    const auto isWorn = [this] { return Save().equipment.IsItemEquipped(Item("charm"), &Save()); };
    // The charm isn't in the bag yet, so this choice isn't kept. Once it is added, it is worn by
    // default, and only the toggle after that takes it off.
    Save().equipment.SetItemEquipped(Item("charm"), false, &Save());
    EXPECT_FALSE(isWorn());
    Save().inventory.AddItem("charm", 1);
    EXPECT_TRUE(isWorn());
    Save().equipment.ToggleItemEquipment(Item("charm"), &Save());
    EXPECT_FALSE(isWorn());
    Save().equipment.ResetEquipment();
    EXPECT_TRUE(isWorn());
}

TEST_F(GameStateTest, Money) {
    Wallet& wallet = Save().wallet;
    // The purse holds 500. Too much, a negative amount and tokens that aren't there are all
    // refused, and nothing is taken or counted.
    EXPECT_FALSE(wallet.SpendCoins(501) || wallet.SpendCoins(-1) || wallet.SpendTokens(1));
    EXPECT_TRUE(wallet.SpendCoins(500));
    wallet.ReceiveCoins(100'000, true);
    // The 500 coins of the start don't count as accumulated, only what was received with the flag
    // set.
    EXPECT_EQ(Save().achievements.GetVariable("total_coins_accumulated"), 100'000);
    EXPECT_EQ(Save().achievements.GetVariable("total_coins_spent"), 500);
    // 100,000 + INT32_MAX would overflow, so the purse stops at the maximum.
    wallet.ReceiveCoins(INT32_MAX, false);
    EXPECT_EQ(wallet.coins, INT32_MAX);

    // Another game's purse counts for that game.
    SaveData other(2);
    EXPECT_TRUE(other.wallet.SpendCoins(100));
    EXPECT_EQ(other.achievements.GetVariable("total_coins_spent"), 100);
    EXPECT_EQ(Save().achievements.GetVariable("total_coins_spent"), 500);

    // Achievements are recorded in the custom mode only.
    Save().achievements.CheckForAllAchievements();
    Save().achievements.FlushUnlockQueue();
    EXPECT_FALSE(Save().achievements.IsAchievementRecorded(34));
    Save().custom.active = true;
    // Looking and flushing are both repeated, because the round before the custom mode left
    // nothing recorded.
    Save().achievements.CheckForAllAchievements();
    Save().achievements.FlushUnlockQueue();
    EXPECT_EQ(Save().achievements.recordedTrophyUnlocks, std::set<int32_t>{34});
}

TEST_F(GameStateTest, BoxesTakeCreaturesInAndGiveThemBack) {
    StorageSystem& storage = Save().storage;
    const auto unit = Unit::Create("ember", 8, false);
    unit->hp = 1;
    unit->EquipCore(Item("charm"), 0);
    const StorageSystem::BoxPtr box = storage.DepositAnywhere(unit, false);
    EXPECT_EQ(box->units[0], unit);
    // Putting a creature into a box heals it, returns what it carried to the bag and marks its
    // species as owned.
    EXPECT_EQ(unit->hp, unit->GetMaxHP());
    EXPECT_EQ(Save().inventory.GetQuantity("charm"), 1);
    EXPECT_TRUE(Save().HasEverOwnedLumoran(unit->GetData()));

    // With the ember that makes 60, which fills the box. The next creature is turned away with
    // null unless a new box may be added, and the refused one isn't counted, so 61 are stored.
    for (int i = 0; i < 59; ++i) storage.DepositAnywhere(Unit::Create("zirezu", 1, false), false);
    EXPECT_EQ(storage.DepositAnywhere(Unit::Create("zirezu", 1, false), false), nullptr);
    const StorageSystem::BoxPtr added = storage.DepositAnywhere(Unit::Create("zirezu", 1, false), true);
    EXPECT_EQ(added, storage.boxes.back());
    EXPECT_EQ(storage.CountUnits(), 61);

    for (int i = 0; i < 6; ++i) EXPECT_TRUE(box->WithdrawUnitToParty(i, Save()));
    // Three refusals: place 6 is taken but the party already has six, -1 is no place, and place 0
    // was emptied by the withdrawal. Creatures don't move up, so 6 can still be released
    // afterwards.
    EXPECT_FALSE(box->WithdrawUnitToParty(6, Save()) || box->WithdrawUnitToParty(-1, Save()) ||
                 box->ReleaseUnit(0, Save()));
    EXPECT_EQ(Save().party.units.front(), unit);
    EXPECT_TRUE(box->ReleaseUnit(6, Save()));
    box->SetName("  ");
    EXPECT_EQ(box->GetName(), "Untitled");
}

TEST_F(GameStateTest, TheParty) {
    Party& party = Save().party;
    EXPECT_EQ(party.FirstLivingUnitIndex(), -1);
    EXPECT_FALSE(party.WillRemovingMemberWillKeepPartyStillWithSomeoneAlive(0));
    const UnitPtr fainted = Join("zirezu", 30, 0);
    const UnitPtr alive = Join("ember", 10, 5);
    Join("ember", 20, 0);
    EXPECT_EQ(party.FirstLivingUnitIndex(), 1);
    EXPECT_FALSE(party.WillRemovingMemberWillKeepPartyStillWithSomeoneAlive(alive));
    EXPECT_TRUE(party.WillRemovingMemberWillKeepPartyStillWithSomeoneAlive(fainted));
    // There is no member 3, so nobody would leave and the living ember stays.
    EXPECT_TRUE(party.WillRemovingMemberWillKeepPartyStillWithSomeoneAlive(3));
    // The two highest levels give (30 + 20) / 2 = 25. If five are asked for and three are there,
    // it divides by three: (30 + 20 + 10) / 3 = 20.
    EXPECT_EQ(Save().GetAverageOfSpecificTopLevelsInParty(2), 25);
    EXPECT_EQ(Save().GetAverageOfSpecificTopLevelsInParty(5), 20);

    alive->harmony = 100;
    fainted->harmony = 3;
    // The living gain the first amount and the fainted get the second. Both stay within 0 and 100,
    // so 100 + 1 remains 100 and 3 - 5 becomes 0.
    party.UpdateHarmoniesAfterBattle(1, -5);
    EXPECT_EQ(alive->harmony, 100);
    EXPECT_EQ(fainted->harmony, 0);

    // Two charms of 10 % each.
    Save().inventory.AddItem("special-charm-health", 2);
    // The charms are worn by default, so having them in the bag is enough. Together they heal a
    // fifth of the full hp, and they don't revive the fainted.
    party.ExecutePostBattleCharms();
    EXPECT_EQ(alive->hp, 5 + alive->GetMaxHP() / 5);
    EXPECT_EQ(fainted->hp, 0);
}

TEST_F(GameStateTest, AnHourOfPlay) {
    const DatabaseTamers::Entry& tamer = *DatabaseTamers::GetEntry("tamer-1-1");
    const DatabaseMonsters::Entry* lured = DatabaseMonsters::GetEntry("ember");
    Save().playtimeSeconds = 1000;
    // Someone is beaten, two ores are broken, and a creature is lured.
    Save().beatenTamers.AddDefeat(tamer);
    Save().SetSwitch(tamer.switchID, true);
    const int32_t back = Save().rematcher.AddReloadTimestamp(tamer);
    // The time of return is absolute: 1000 on the clock plus 900 to 1199 seconds.
    EXPECT_TRUE(back >= 1900 && back < 2200) << back;
    Save().inventory.AddItem("special-double-shards", 1);
    const auto [shard, amount] = Save().mining.MineOre(5, 6, false);
    ASSERT_NE(shard, nullptr);
    EXPECT_TRUE(shard->IsShard());
    EXPECT_EQ(amount, 2);
    // With the last argument true no shard comes out, but the ore is gone all the same and has to
    // grow back like the other.
    EXPECT_EQ(Save().mining.MineOre(5, 7, true).first, nullptr);
    Save().luring.AddSecondsToLure(lured, 900);
    // Lures add up, so this one lasts 900 + 900 = 1800 seconds and ends at that very second of the
    // loop.
    Save().luring.AddSecondsToLure(lured, 900);

    int32_t tamerCameBack = 0;
    int32_t oresCameBack = 0;
    int32_t lureEnded = 0;
    for (int32_t second = 1; second <= 3600; ++second) {
        ++Save().playtimeSeconds;
        Save().luring.Tick(1);
        if (lureEnded == 0 && Save().luring.GetLureSeconds(lured) == 0) lureEnded = second;
        if (second % 60 != 0) continue;
        // Every minute another map is entered.
        Save().mining.CleanupTimers();
        // Reloads come before the safeguard. A tamer who is back has his switch off by then, so he
        // isn't given a new timer for a fight that hasn't happened yet.
        Save().rematcher.UpdateReloads();
        Safeguard::EnsureTamerRematchTimers(&Save());
        if (tamerCameBack == 0 && !Save().GetSwitch(tamer.switchID)) tamerCameBack = second;
        if (oresCameBack == 0 && Save().mining.IsOreAvailable(5, 6) && Save().mining.IsOreAvailable(5, 7)) {
            oresCameBack = second;
        }
    }
    EXPECT_EQ(lureEnded, 1800);
    // Waits of 900 to 1199 seconds are noticed at the next full minute, by 1200 at the latest. The
    // bound leaves one more minute.
    EXPECT_TRUE(tamerCameBack >= 900 && tamerCameBack <= 1260) << tamerCameBack;
    EXPECT_TRUE(oresCameBack >= 900 && oresCameBack <= 1260) << oresCameBack;
    EXPECT_FALSE(Save().rematcher.HasReloadTimestamp(tamer));
    // Coming back clears the switch and the timer, but the count of defeats stays.
    EXPECT_EQ(Save().beatenTamers.CheckDefeats(tamer), 1);
}

TEST_F(GameStateTest, WhatIsWornAndHeldChangesTheTimes) {
    // Draws 5000 times and returns the lowest and highest result. With at most 300 possible
    // values, the chance of missing either end is far below one in a million, so the tests can ask
    // for the exact bounds.
    const auto range = [](auto draw) {
        int32_t lowest = INT32_MAX;
        int32_t highest = 0;
        for (int i = 0; i < 5000; ++i) {
            const int32_t seconds = draw();
            lowest = std::min(lowest, seconds);
            highest = std::max(highest, seconds);
        }
        return std::pair(lowest, highest);
    };
    // The clock stands at 0 in this game, so the timestamps drawn equal the waiting times.
    const auto regrow = [this] { return Save().mining.GetRandomRespawnTimestamp(false); };
    const auto rematch = [this] { return Save().rematcher.GetRandomRespawnTimestamp(); };
    EXPECT_EQ(range(rematch), std::pair(900, 1199));
    EXPECT_EQ(range(regrow), std::pair(900, 1199));
    Save().inventory.AddItem("special-mining-goggles", 1);
    Save().inventory.AddItem("special-challenge-badge", 1);
    // The goggles work from the bag, while the badge changes nothing until it is worn, and it
    // isn't worn by default.
    EXPECT_EQ(range(regrow), std::pair(600, 899));
    EXPECT_EQ(range(rematch), std::pair(900, 1199));
    Save().equipment.ToggleItemEquipment(Item("special-challenge-badge"), &Save());
    EXPECT_EQ(range(rematch), std::pair(480, 719));

    // A clock that was turned back.
    Save().mining.maps[1] = {{1, {0}}, {2, {1799}}, {3, {1800}}};
    Save().mining.CleanupTimers();
    EXPECT_TRUE(Save().mining.IsOreAvailable(1, 1));
    EXPECT_EQ(Save().mining.maps[1][2].value, 1799);
    EXPECT_LT(Save().mining.maps[1][3].value, 900);
}

TEST_F(GameStateTest, LoadedGamesAreRepaired) {
    const UnitPtr first = Join("ember", 5, 0);
    Join("ember", 5, 0);
    const LogCapture log;
    Safeguard::EnsureLivingPlayerParty(&Save(), false);
    // The second call finds someone alive. It changes nothing and writes no second line to the
    // log.
    Safeguard::EnsureLivingPlayerParty(&Save(), false);
    EXPECT_EQ(first->hp, 1);
    EXPECT_EQ(log.Lines().size(), 1u);
    Safeguard::DeepAnalyzeAllUnitsForReportingSeenAndOwned(&Save());
    // Two embers are one species, and Join never reported it, so it counts as one unexpected
    // entry.
    EXPECT_TRUE(log.Contains("1 entries. Unexpected monsters: 1."));

    // Beaten tamers without a timer; the older ones never come back.
    Save().SetSwitches(true, {1701, 650});
    Safeguard::EnsureTamerRematchTimers(&Save());
    EXPECT_EQ(Save().rematcher.timestamps.size(), 1u);

    Save().SetSwitches(true, {1008, 1067, 1011, 1057});
    Save().EnsureKeyItemsFromSwitches();
    EXPECT_EQ(Save().inventory.GetQuantity("food-abyssal"), 2);
    EXPECT_EQ(Save().inventory.GetQuantity("disc-anima"), 1);
}

TEST_F(GameStateTest, SwitchesThatFollowFromOthers) {
    Save().playerBody = "female-0022";
    Save().SetSwitch(696, true);
    // The body decides: a female one overrules the switch that was set before.
    Save().RefreshPlayerGender();
    EXPECT_FALSE(Save().IsPlayerMale());
    Save().inventory.AddItem("pickaxe", 1);
    Save().RefreshPickaxe();
    EXPECT_TRUE(Save().GetSwitch(225));
    // Switches 250 to 255 together turn on 256, and losing any one, like 251 below, takes it away
    // again.
    Save().SetSwitches(true, 250, 255);
    Save().RefreshLaterianHunters();
    EXPECT_TRUE(Save().GetSwitch(256));
    Save().RefreshLaterianHunters();
    EXPECT_FALSE(Save().GetSwitch(257));  // still to be paid
    Save().SetSwitch(251, false);
    Save().RefreshLaterianHunters();
    EXPECT_FALSE(Save().GetSwitch(256));

    SaveData earlier(1);  // saved by a version that paid without a note
    earlier.SetSwitches(true, 250, 256);
    earlier.RefreshLaterianHunters();
    // The same switches as after the first refresh above, but here 256 was already on when the
    // game was refreshed for the first time. That counts as paid, so 257 follows.
    EXPECT_TRUE(earlier.GetSwitch(257));
}

TEST_F(GameStateTest, ThePortableWarpstone) {
    Save().inventory.AddItem("special-portable-warpstone", 1);
    // Having the item isn't enough; a warpstone has to be active as well, which switch 1310 does
    // for home.
    EXPECT_FALSE(Save().CanUsePortableWarpstone());
    Save().SetSwitch(1310, true);
    // Switches are those that are on besides 1310. On map 97, 81 blocks the stone and 83 lifts the
    // block; map 70 needs 66; map 193 refuses here, and 500 has no condition.
    struct Case {
        int32_t map;
        std::vector<int32_t> switches;
        bool works;
    };
    const Case cases[] = {{97, {}, true},  {97, {81}, false}, {97, {81, 83}, true}, {193, {}, false},
                          {70, {}, false}, {70, {66}, true},  {500, {}, true}};
    for (const Case& each : cases) {
        // All cases share one game, so the switches of the case before must go first.
        Save().SetSwitches(false, {66, 81, 83});
        Save().SetSwitches(true, each.switches);
        Save().mapID = each.map;
        EXPECT_EQ(Save().CanUsePortableWarpstone(), each.works) << each.map;
    }
}

TEST_F(GameStateTest, TheMaze) {
    using Destination = SaveData::MazeDestination;
    // The whole path counts and not just its end: 4, 1, 6, 12, 3 and 1, 9, 4, 12, 3 share their
    // last two exits but lead to different maps. Exits 8 and 13 lead out at once, while four steps
    // in the fourth walk are still too few.
    const std::pair<std::vector<int32_t>, Destination> walks[] = {
        {{5, 2, 5, 11, 2}, {526, 10, 1, "up"}},  {{4, 1, 6, 12, 3}, {526, 10, 1, "up"}},
        {{1, 9, 4, 12, 3}, {524, 12, 1, "up"}},  {{9, 4, 12, 2}, {520, 20, 1, "up"}},
        {{10, 3, 12, 6, 1}, {521, 11, 1, "up"}}, {{8}, {517, 10, 15, "down"}},
        {{13}, {517, 10, 15, "down"}},           {{12}, {520, 39, 30, "left"}}};
    for (const auto& [exits, expected] : walks) {
        // Walks that end inside the maze leave their steps behind, which would otherwise become
        // the start of the next path.
        Save().ClearAbyssalMagicMazeVisits();
        Destination destination;
        for (const int32_t exit : exits) destination = Save().TakeAbyssalMagicMazeExit(exit);
        EXPECT_EQ(destination, expected) << exits.size();
        // Map 520 is the maze itself. The path is kept while the player is there and forgotten
        // once an exit leads elsewhere.
        EXPECT_EQ(Save().temp_abyssalMagicMazePathSoFar.empty(), expected.mapID != 520);
    }
}

TEST_F(GameStateTest, Reputation) {
    const DatabaseMonsters::Entry* species = DatabaseMonsters::GetEntry("ember");
    Save().ReportCapturedLumoran(species);
    Save().beatenTamers.AddDefeat("tamer-1-2");
    Save().SetSwitch(1301, true);
    // The creature, the tamer and the quest each add their share, with the quest's 7 taken from
    // the table. Its last objective is enough, though switch 1300 of the first one is still off.
    EXPECT_EQ(Save().ComputeReputation(), 1 + species->rarityIndex + 3 + 7);
    Save().ChangeFriendshipPoints(20);
    // A release changes friendship only once switch 1073 is on; then it adds 100, from 20 to 120.
    Save().ReportRelease(species, true);
    EXPECT_EQ(Save().GetFriendshipPoints(), 20);
    Save().SetSwitch(1073, true);
    Save().ReportRelease(species, true);
    EXPECT_EQ(Save().GetFriendshipPoints(), 120);
    // 120 - 500 would be negative, so the points stop at 0.
    Save().ChangeFriendshipPoints(-500);
    EXPECT_EQ(Save().GetFriendshipPoints(), 0);
}
