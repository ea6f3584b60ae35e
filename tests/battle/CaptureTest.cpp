/*
 * Checks the arithmetic of catching wild units and what follows a throw. Most tests begin a battle
 * against an opponent with 100 of 100 hp, change one condition at a time and compare one part of
 * the computed chances, or the summed threshold, with an exact number. The others throw food and
 * traps and follow the bag, the events and the caught unit into party or storage. All of it works
 * on the current save, so maps, switches and bag contents set early in a test still hold later in
 * it.
 */
#include <gtest/gtest.h>

#include "game/battle/rules/CapturedUnit.h"
#include "game/data/BattleEffects.h"
#include "tests/battle/Arena.h"

namespace {

using namespace BattleEffects;
using Kind = BattleEvent::Kind;

class CaptureTest : public testing::Test {
  protected:
    static const DatabaseItems::Entry* Item(const char* id) { return DatabaseItems::GetEntry(id); }

    void Meet(const char* species = "zirezu", const char* scene = "") {
        arena.Start({Arena::Make()}, {Arena::Make(species)}, {.wildBattle = true, .scene = scene});
        // With 100 as the maximum, hp reads as a percentage, and weariness adds nothing until a
        // test lowers it.
        arena.Theirs().maxHP = arena.Theirs().hp = 100;
    }
    int32_t FromTrap(const char* trap) { return arena.battle->ComputeCaptureChances(Item(trap), nullptr).fromTrap; }
    int32_t FromFood(const char* food) { return arena.battle->ComputeCaptureChances(nullptr, Item(food)).fromFood; }

    Arena arena;
};

}  // namespace

TEST_F(CaptureTest, TrapsSuitElements) {
    struct Case {
        const char* species;
        const char* trap;
        int32_t chance, zurov, abyss;
    };
    // The zurov column is a tenth rounded down, so 35 becomes 3 and 15 becomes 1. The abyss column
    // is roughly a third. Golden traps keep their 100 everywhere, and an item that is no trap
    // gives 0.
    const Case cases[] = {
        {"zirezu", "lumotrap-regular", 10, 1, 3},
        {"zirezu", "lumotrap-fire", 15, 1, 5},
        {"ember", "lumotrap-fire", 35, 3, 12},
        {"ember", "lumotrap-water", 15, 1, 5},
        {"ember", "lumotrap-regular", 10, 1, 3},
        {"ember", "lumotrap-golden", 100, 100, 100},
        {"ember", "potion", 0, 0, 0},
    };
    for (const Case& each : cases) {
        Meet(each.species);
        EXPECT_EQ(FromTrap(each.trap), each.chance) << each.species << each.trap;
        SaveData::current->mapID = 480;
        EXPECT_EQ(FromTrap(each.trap), each.abyss) << each.species << each.trap;
        // Map 480 has to be left first, so that the lower chance below comes from the scene alone
        // and the next row starts with its plain chance.
        SaveData::current->mapID = 100;
        Meet(each.species, "post-game-capture-zurov");
        EXPECT_EQ(FromTrap(each.trap), each.zurov) << each.species << each.trap;
    }
}

TEST_F(CaptureTest, TirednessAilmentsAndFoodHelp) {
    Meet();
    const auto chances = [&] { return arena.battle->ComputeCaptureChances(nullptr, nullptr); };
    // The values fit 20 points times the share of lost hp: 50 of 100 gives 10, and 1 of 100 gives
    // 19.8, expected as 20.
    for (const auto& [hp, chance] : {std::pair(100, 0), {50, 10}, {1, 20}}) {
        arena.Theirs().hp = hp;
        EXPECT_EQ(chances().fromWeary, chance) << hp;
    }
    // Nobody is tired at full strength, whatever the division makes of it.
    for (int32_t most = 10; most < 1000; ++most) {
        arena.Theirs().maxHP = arena.Theirs().hp = most;
        EXPECT_EQ(chances().fromWeary, 0) << most;
    }
    Arena::Apply(arena.Theirs(), Recover);
    EXPECT_EQ(chances().fromEffect, 0);
    Arena::Apply(arena.Theirs(), Bind);
    EXPECT_EQ(chances().fromEffect, 10);

    EXPECT_EQ(FromFood("food-cheese"), 15);
    EXPECT_EQ(FromFood("food-moss"), 5);
    EXPECT_EQ(FromFood("food-perfect"), 30);
    SaveData::current->inventory.AddItem("special-secret-sauce", 2);
    EXPECT_EQ(FromFood("food-cheese"), 25);
    // No food is passed now, so this counts what was fed before. Two cheeses bring 15 each and the
    // sauce its 10 only once, which makes 40 and not 50.
    arena.battle->GetState().foodFedForCapture = {Item("food-cheese"), Item("food-cheese")};
    EXPECT_EQ(chances().fromFood, 40);

    SaveData::current->inventory.AddItem("special-whistle-fire", 2);
    EXPECT_EQ(chances().fromOther, 0);
    Meet("ember");
    EXPECT_EQ(chances().fromOther, 8);
}

TEST_F(CaptureTest, FailuresAndTheFirstHoursHelp) {
    Meet();
    const DatabaseItems::Entry& trap = *Item("lumotrap-regular");
    const auto threshold = [&](int32_t failures, int32_t points = 0) {
        arena.battle->GetState().timesFailedToCapture = failures;
        return arena.battle->ComputeCaptureThreshold(trap, points);
    };
    EXPECT_EQ(threshold(0), 10);
    // Eight points add 16, two for each, while 11 points add nothing.
    EXPECT_EQ(threshold(0, 8), 26);
    EXPECT_EQ(threshold(0, 11), 10);
    EXPECT_EQ(threshold(1), 10 + 3 + 6);
    EXPECT_EQ(threshold(3), 10 + 9 + 12);
    SaveData::current->SetSwitch(56, false);
    EXPECT_EQ(threshold(1), 10 + 3 + 15);
    SaveData::current->SetSwitches(false, {13, 40});
    SaveData::current->party.units.front()->level = 5;
    SaveData::current->mapID = 5;
    // Switch 56 is still off here. The sum is 111, so the threshold isn't cut off at 100.
    EXPECT_EQ(threshold(2), 10 + 6 + 45 + 15 + 35);
}

TEST_F(CaptureTest, ThrowsTakeTheTurn) {
    Meet("grubbo");
    Inventory& bag = SaveData::current->inventory;
    EXPECT_TRUE(arena.battle->ThrowFood(*Item("food-moss")).empty());
    bag.AddItem("food-moss", 1);
    BattleEvents events = arena.battle->ThrowFood(*Item("food-moss"));
    EXPECT_FALSE(Arena::Find(events, Kind::FoodTasted)->isLiked);
    // The throw takes the place of the player's action, so the one skill of this turn is the
    // opponent's.
    EXPECT_EQ(Arena::Count(events, Kind::SkillUsed), 1);
    EXPECT_TRUE(arena.Theirs().battleStatus.Has(Poison));
    EXPECT_EQ(bag.GetQuantity("food-moss"), 0);
    EXPECT_EQ(SaveData::current->achievements.GetVariable("total_meals_tossed"), 1);

    // Golden ones are endless for those who own the right thing.
    bag.AddItem("lumotrap-golden", 1);
    bag.AddItem("special-infinite-lumotrap-golden", 1);
    events = arena.battle->ThrowCaptureTrap(*Item("lumotrap-golden"), 0);
    EXPECT_EQ(events.back().kind, Kind::Caught);
    EXPECT_EQ(bag.GetQuantity("lumotrap-golden"), 1);
    EXPECT_TRUE(arena.battle->GetEnd()->captured->battleStatus.GetPrimaryEffect() == nullptr);

    arena.Start();
    EXPECT_TRUE(arena.battle->ThrowCaptureTrap(*Item("lumotrap-golden"), 0).empty());  // of a tamer
}

TEST_F(CaptureTest, TheNewOneNeedsAPlace) {
    const UnitPtr wild = Arena::Make("ember");
    wild->EquipCore(Item("core-greed-1"), 0);
    SaveData& game = *SaveData::current;
    game.party.units = {Arena::Make(), Arena::Make(), Arena::Make(), Arena::Make(), Arena::Make()};
    game.playerName = "Ada";
    // Making the CapturedUnit already takes off the cores and records the species as owned, before
    // a place is chosen.
    CapturedUnit sixth(*wild, SaveData::current);
    EXPECT_TRUE(sixth.Get()->cores.empty());
    EXPECT_TRUE(game.HasEverOwnedLumoran(wild->GetData()));
    EXPECT_FALSE(sixth.Rename("a name that is too long"));
    // Blanks around the name are cut off. What is left matches the player's name but for the
    // capital letter.
    EXPECT_TRUE(sixth.Rename(" ada "));
    EXPECT_TRUE(game.achievements.unlockQueueMap.contains(46));
    EXPECT_TRUE(sixth.JoinParty());
    EXPECT_EQ(game.party.units.back()->nickname, "ada");

    CapturedUnit seventh(*wild, SaveData::current);
    EXPECT_FALSE(seventh.JoinParty());
    const UnitPtr replaced = game.party.units[2];
    // Places count from 0, so 6 lies past the last of six units and nobody is replaced.
    EXPECT_FALSE(seventh.Replace(6));
    EXPECT_TRUE(seventh.Replace(2));
    EXPECT_EQ(game.party.units[2], seventh.Get());
    EXPECT_EQ(game.storage.boxes.front()->units.front(), replaced);
    EXPECT_TRUE(CapturedUnit(*wild, SaveData::current).GoToStorage());
    EXPECT_EQ(game.storage.CountUnits(), 2);
}
