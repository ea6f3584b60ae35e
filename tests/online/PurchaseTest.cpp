/*
 * Drives purchases from the tap in the shop to the goods in a save, and breaks the path at each
 * stage. Tap starts a purchase, Pass lets the store answer, and the purchase log in the settings
 * remembers what has been credited. Restart then plays a new run on the same folder, so whatever
 * it finds must have come from storage. The tests compare the inventory, the units and the log to
 * show that goods arrive once, even after a full disk, a fight or a kill.
 */
#include <set>

#include "engine/core/Random.h"
#include "engine/core/Stopwatch.h"
#include "game/online/core/LocalStore.h"
#include "game/online/core/LumoboxCredit.h"
#include "game/online/core/PurchaseLog.h"
#include "game/online/core/RunningGame.h"
#include "tests/online/OnlineDevice.h"

namespace {

using Box = Algorithms::LumoboxType;

constexpr const char* Trap = "lumotrap-golden";

class PurchaseTest : public OnlineDevice {
  protected:
    // As a new run does. The game of slot 1 is entered when the store is ready.
    static void Restart(LocalStore::Mode mode = LocalStore::Mode::Sell) {
        // Store and game go first, so nothing held in memory can stand in for what was stored.
        PremiumStore::instance = nullptr;
        SaveData::current = nullptr;
        Settings::Reload();
        PurchaseLog::SettleInterrupted();
        PremiumStore::Initialize(std::make_unique<LocalStore>(mode));
        Pass(0.5);
        // A slot that was never saved gives null here, and the run begins with a new game instead.
        const auto save = SaveData::RetrieveSaveData(1);
        SaveData::current = save ? save : std::make_shared<SaveData>(1);
        PurchaseLog::CreditPendingPremiumPurchases(SaveData::current);
    }

    void Tap(std::string_view code) {
        // Both callbacks append to the text, so a second answer to the same tap would show up in
        // the comparison.
        heard.clear();
        PremiumStore::InitiatePremiumPurchase(
            code, [this](const auto& event) { heard += event.purchasedProduct->id; },
            [this](auto*, PremiumStore::Reason reason, bool failedToRegister) {
                heard += fmt::format("{} {}", PlatformStore::NameOf(reason), failedToRegister);
            });
    }
    static int32_t CountUnits() {
        return static_cast<int32_t>(Save().party.units.size()) + Save().storage.CountUnits();
    }

    std::string heard;
};

}  // namespace

TEST_F(PurchaseTest, EveryProductGivesWhatItsCodePromises) {
    Restart();
    ASSERT_EQ(PremiumCatalogue::PremiumProducts().size(), 35u);
    // Boxes turn into units and the other products into items, so one sum over both fits every
    // product.
    const auto goods = [] {
        int32_t count = CountUnits();
        for (const auto& [item, quantity] : Save().inventory.content) count += quantity;
        return count;
    };
    for (const PremiumProductDefinition& product : PremiumCatalogue::PremiumProducts()) {
        int paid = 1, extra = 0;
        // The number is read out of the code itself. For lumotrap_gold_5_plus_1 the scan starts at
        // the 5 and finds 5 and 1, so 6 goods are expected. For box_silver_1 it stops after the 1,
        // and extra stays 0.
        if (const size_t digit = product.code.find_first_of("0123456789"); digit != std::string::npos)
            std::sscanf(&product.code[digit], "%d_plus_%d", &paid, &extra);
        const int32_t before = goods();
        EXPECT_TRUE(PurchaseLog::CreditPremiumPurchase(&Save(), product.code));
        EXPECT_EQ(goods() - before, paid + extra) << product.code;
        EXPECT_EQ(PremiumStore::GetLocalizedProductName(product.code), product.LocalizedTitle() + " ");
    }
    EXPECT_EQ(PremiumCatalogue::FindPremiumProductDefintionWithID("box_golden_5_plus_1"), nullptr);
    // Nothing has set temp_isAcceptingLumoBoxOpeningAnimationEnqueues on this save, so the boxes
    // were credited without queueing an opening.
    EXPECT_TRUE(Save().temp_queuedLumoboxOpenings.empty());
    EXPECT_EQ(log.Count(Log::Level::Error), 0);
}

TEST_F(PurchaseTest, GoodsAreInTheSlotBeforeTheShopHearsOfThemAndComeOnlyOnce) {
    Restart();
    Tap("lumotrap_gold_5_plus_1");
    Pass(2);
    EXPECT_EQ(heard, "lumotrap_gold_5_plus_1");
    EXPECT_EQ(Settings::GetText("mobile-iaps-log"), R"([{"product":"lumotrap_gold_5_plus_1","credited":"true"}])");
    // The new run credits pending purchases again. The count stays at 5 + 1 = 6 because the entry
    // is already marked as credited.
    Restart();
    EXPECT_EQ(Save().inventory.GetQuantity(Trap), 6);
}

TEST_F(PurchaseTest, KnowsWhatTheCloudDoesNotHaveYet) {
    const std::vector<std::string> both{"lumotrap_gold_1", "lumotrap_gold_5_plus_1"};
    Restart();
    for (const std::string& code : both) {
        Tap(code);
        Pass(2);
    }
    Restart();
    EXPECT_EQ(PurchaseLog::ListNotInCloud(), both);
    // From here on the cloud counts as up to date, so only the purchase made afterwards may be
    // listed, though its product was bought before.
    PurchaseLog::ReportSameInCloud();
    Tap(both[0]);
    Pass(2);
    Restart();
    EXPECT_EQ(PurchaseLog::ListNotInCloud(), std::vector{both[0]});
}

TEST_F(PurchaseTest, BoxesFillThePartyThenTheStorageAndAreQueuedInOrder) {
    for (int i = 0; i < 5; ++i) Save().party.units.push_back(Unit::Create("pippo", 5, false));
    Save().temp_isAcceptingLumoBoxOpeningAnimationEnqueues = true;
    // With five units in the party, the first of the 13 boxes takes the sixth place and the other
    // 12 go to the storage. The front of the queue must therefore be the unit at index 5.
    ASSERT_TRUE(LumoboxCredit::CreditLumoboxPurchase(&Save(), std::vector(13, Box::GOLD)));
    EXPECT_EQ(Save().storage.CountUnits(), 12);
    auto& queue = Save().temp_queuedLumoboxOpenings;
    EXPECT_EQ(queue.front().reward.monster, Save().party.units[5]->GetData());
    std::set<const void*> species;
    for (; !queue.empty(); queue.pop()) species.insert(queue.front().reward.monster);
    EXPECT_EQ(species.size(), 13u);

    // One bad box, and nobody counts as owned.
    const size_t owned = Save().ownedMonsters.size();
    // The call is refused as a whole: the good box before the bad one gives nothing either, and
    // the units stay at 5 + 13 = 18.
    EXPECT_FALSE(LumoboxCredit::CreditLumoboxPurchase(&Save(), {Box::GOLD, Box{9}}));
    EXPECT_EQ(Save().ownedMonsters.size(), owned);
    EXPECT_EQ(CountUnits(), 18);
}

TEST_F(PurchaseTest, ALogThatCannotBeWrittenLeavesThePurchaseWithTheStore) {
    Restart();
    Tap("lumotrap_gold_1");
    // Only the answer of the store falls into the time without disk space. The purchase can't be
    // registered, so the shop hears of a failure and no goods are given.
    WithRoomFor(0, [] { Pass(2); });
    EXPECT_EQ(heard, "Unknown true");
    EXPECT_EQ(Save().inventory.GetQuantity(Trap), 0);
    // The new store presents the unfinished purchase again, and this time the log can be written.
    Restart();
    EXPECT_EQ(Save().inventory.GetQuantity(Trap), 1);
}

TEST_F(PurchaseTest, WhatComesAtABadMomentIsGivenAtTheNextGoodOne) {
    // Static, because the lambda below reads it without a capture.
    static bool isFighting;
    isFighting = true;
    // Fill hands back the former links, which are restored at the end so that later tests don't
    // get this fight.
    const RunningGame usual =
        RunningGame::link.Fill({.mustPurchasesWait = [] { return isFighting; }, .followDebuggerSetting = [] {}});
    Restart();
    for (const char* code : {"lumotrap_gold_1", "lumotrap_gold_5_plus_1"}) {
        Tap(code);
        Pass(2);
        EXPECT_EQ(heard, code);
    }
    // The shop has heard of both purchases by now, but the goods wait for the end of the fight.
    EXPECT_EQ(Save().inventory.GetQuantity(Trap), 0);
    isFighting = false;
    Pass(0.1);
    // Read back from the slot, not from the game in memory: 1 + 6 = 7 traps have been saved as
    // well.
    EXPECT_EQ(SaveData::RetrieveSaveData(1)->inventory.GetQuantity(Trap), 7);
    RunningGame::link.Fill(usual);
}

TEST_F(PurchaseTest, WhatNoSlotHoldsStaysPending) {
    PurchaseLog::RegisterProductPurchase(nullptr, "lumotrap_gold_1");
    // While the party is a lent one, crediting must leave the save alone and the purchase pending.
    Save().LendParty({});
    PurchaseLog::CreditPendingPremiumPurchases(SaveData::current);
    EXPECT_EQ(Save().inventory.GetQuantity(Trap), 0);
    Save().GiveOwnPartyBack();

    // The game in memory gets the trap, but its slot can't be written, so the log must go on
    // calling the purchase pending.
    WithRoomFor(0, [] { PurchaseLog::CreditPendingPremiumPurchases(SaveData::current); });
    EXPECT_EQ(CountPendingPurchases(), 1);
    EXPECT_EQ(Save().inventory.GetQuantity(Trap), 1);

    // Whoever saves that game next, and wherever to, it is credited with that.
    ASSERT_TRUE(SaveData::PerformSaveData(2, Save()));
    EXPECT_EQ(CountPendingPurchases(), 0);
    // Slot 1 was never written and starts anew without the trap. The only copy is in slot 2, where
    // the game was saved.
    Restart();
    EXPECT_EQ(Save().inventory.GetQuantity(Trap), 0);
    EXPECT_EQ(SaveData::RetrieveSaveData(2)->inventory.GetQuantity(Trap), 1);
}

TEST_F(PurchaseTest, TheStoreMayPresentAPurchaseAgain) {
    const PlatformStore::Product product{"lumotrap_gold_1", "lumotrap_gold_1"};
    // A repeated number is accepted but logged once, even when another came between. Purchases
    // without a number can't be told apart, so each counts: "1", "2" and two empty ones make 4.
    for (const char* number : {"1", "1", "2", "1", "", ""}) {
        const PlatformStore::PurchaseEvent event{&product, number};
        EXPECT_TRUE(PurchaseLog::RegisterProductPurchase(&event));
    }
    EXPECT_EQ(CountPendingPurchases(), 4);
}

TEST_F(PurchaseTest, WhatAnEarlierBuildWroteDownWithItsNumberStillArrivesOnce) {
    Settings::SetText("mobile-iaps-log", R"([{"product": "lumotrap_gold_1 00c0ffee12345678", "credited": "false"}])");
    // The second run must find the entry credited, although its product text carries a number
    // after the space.
    for (int run = 0; run < 2; ++run) PurchaseLog::CreditPendingPremiumPurchases(SaveData::current);
    EXPECT_EQ(Save().inventory.GetQuantity(Trap), 1);
    EXPECT_EQ(CountPendingPurchases(), 0);
}

TEST_F(PurchaseTest, AnEditedLogIsReadAsFarAsItMakesSense) {
    Settings::SetText("mobile-iaps-log",
                      R"([7, [], {"product": {}}, {"product": "nothing"}, {"product": "lumotrap_gold_1"},
        {"product": "lumotrap_gold_1", "credited": "FALSE"}, {"product": "lumotrap_gold_1", "credited": "yes"}])");
    PurchaseLog::CreditPendingPremiumPurchases(SaveData::current);
    // The entry without a credited field and the one with "FALSE" are given; "yes" is not taken as
    // pending. The two entries left over name no known product and stay in the log.
    EXPECT_EQ(Save().inventory.GetQuantity(Trap), 2);
    EXPECT_EQ(CountPendingPurchases(), 2);

    Settings::SetText("mobile-iaps-log", "{\"torn");
    // A log that can't be parsed must not block a new purchase, which ends up as the only pending
    // entry.
    EXPECT_TRUE(PurchaseLog::RegisterProductPurchase(nullptr, "box_gold_1"));
    EXPECT_EQ(CountPendingPurchases(), 1);
}

TEST_F(PurchaseTest, TwoHundredKillsLoseNothingAndGiveNothingTwice) {
    Restart();
    const Stopwatch watch;
    Tap("box_silver_1");
    Pass(2);
    // Microseconds, at one and a half times the measured duration: 3 ms would give 4 * 1500 =
    // 6000. Kills thus fall before, during and after the work.
    const auto longest = static_cast<int32_t>(watch.Milliseconds() + 1) * 1500;
    Random random(21);
    for (int kill = 0; kill < 200; ++kill) {
        const int32_t before = CountUnits();
        // The tap is part of the preparation, so the purchase has begun before any kill. That is
        // why exactly one more unit is due each time, however early the child dies.
        KillDuring([this] { Tap("box_silver_1"); }, [] { Pass(2); }, random.Int(0, std::min(longest, 50'000)));
        Restart();
        ASSERT_EQ(CountUnits(), before + 1) << kill;
        ASSERT_EQ(CountPendingPurchases(), 0);
    }
}
