/*
 * Runs the rows of the debug menu against a sample game and checks what they do to its save. Rows
 * are reached by number or label and get the running menu as their argument, so SetUp creates it
 * and runs some frames first. Whether a row did something is judged by writing the save to bytes
 * before and after. The other tests cover a prepared save, the buttons that open the menu and the
 * vouchers that bring or remove it.
 */
#include "game/core/BinaryWriter.h"
#include "game/devtools/menu/DebugRows.h"
#include "game/devtools/menu/PreparedSaves.h"
#include "game/devtools/menu/SaveEdits.h"
#include "game/devtools/menu/UIDebugger.h"
#include "game/online/core/VoucherRedemption.h"
#include "game/save/tables/DatabaseQuests.h"
#include "tests/game/FullPacks.h"

class DebugRowsTest : public FullPacks {
  protected:
    void SetUp() override {
        FullPacks::SetUp();
        UIDebugger::Create();
        Run(0.2);
    }
    // Looks up the current save at each call, so it stays right after another game has begun.
    static SaveData& Save() { return *SaveData::current; }
    static void Take(std::string_view label) {
        const auto row = std::ranges::find(DebugRows::All(), label, &DebugRows::Row::label);
        // A failed assertion only leaves this helper; the calling test goes on.
        ASSERT_NE(row, DebugRows::All().end()) << label;
        row->action(*UIDebugger::instance);
    }
    static std::string Bytes() {
        BinaryWriter writer;
        Save().ToBinary(writer);
        return writer.Take();
    }
    // A game in which there is something to take away.
    static void BeginFullGame() {
        // Begins the game first, so that everything below goes into the new save. Rows that clear,
        // reset or switch off would leave the bytes of a fresh game as they are.
        SampleGame::Begin();
        Save().SetSwitches(true, 1, 2000);
        SaveEdits::GiveAllItems(Save(), SaveEdits::Specials::With, 1);
        SaveEdits::SetSeen(Save(), SaveEdits::Origin::All, true);
        SaveEdits::GiveSpecies(Save(), {"pippo"});
        SaveEdits::SetPartyHP(Save(), 2);
        SaveEdits::SetCustomMode(Save(), true);
        SaveEdits::SetCustomLock(Save(), true);
        Save().SetFriendshipPoints(3);
        Save().luring.SetLure(DatabaseMonsters::GetEntry("pippo"), 60);
        Save().IncreaseFreeLumoBoxRNGNonce(Algorithms::LumoboxType::GOLD);
        Save().permanentlyKilledEntities.Register(1, 2);
    }
};

TEST_F(DebugRowsTest, EveryEditChangesAGame) {
    // The ranges below pick rows by position, so a row added or removed must stop the test here
    // until they are adjusted.
    ASSERT_EQ(DebugRows::All().size(), 151);
    // Counted from 1.
    constexpr std::pair<int, int> Edits[] = {{2, 5},     {9, 34},    {47, 48},   {70, 92},   {95, 100},
                                             {102, 116}, {122, 122}, {124, 135}, {147, 148}, {151, 151}};
    // Both ends are included: {2, 5} stands for the rows at indices 1 to 4.
    for (const auto& [first, last] : Edits) {
        for (int number = first; number <= last; ++number) {
            const DebugRows::Row& row = DebugRows::All()[number - 1];
            const bool needsQuest = row.label.ends_with(" Quest");
            // Rows for quests are left out when the database lacks the quest they need.
            if (needsQuest && !DatabaseQuests::GetEntry(row.label.find("Cydian") != row.label.npos ? 505 : 537))
                continue;
            const auto changes = [&row](void (*begin)()) {
                begin();
                const std::string before = Bytes();
                row.action(*UIDebugger::instance);
                return Bytes() != before;
            };
            // One of the two games has to change. The full one is tried only when the fresh one
            // stayed the same, and each attempt begins its own game, so no row sees the edits of
            // another.
            EXPECT_TRUE(changes([] { SampleGame::Begin(); }) || changes(BeginFullGame)) << row.label;
        }
    }
}

TEST_F(DebugRowsTest, EditsKeepToTheirRules) {
    auto& units = Save().party.units;
    Take("Set Strong Party Lv 999");
    ASSERT_EQ(units.size(), 6);
    // The label asks for 999, but levels end at 99.
    EXPECT_EQ(units[5]->level, 99);
    Take("Clear Party");
    Take("Set Vezizev on first slot");
    ASSERT_EQ(units.size(), 1);
    EXPECT_EQ(units[0]->level, 1);

    // Emptied first, so that the amounts below come from the row alone.
    Save().inventory = Inventory();
    Take("Receive 200 of every item except specials");
    EXPECT_EQ(Save().inventory.GetQuantity("potion"), 200);
    for (const char* item : {"coins", "lumobox-silver", "special-repel"})
        EXPECT_EQ(Save().inventory.GetQuantity(item), 0) << item;

    Take("Receive Every BASE Lumoran");
    Take("Receive Every ABYSSAL Lumoran as COSMIC");
    // The two rows together give each species exactly once, with neither gaps nor duplicates.
    EXPECT_EQ(Save().ownedMonsters.size(), DatabaseMonsters::data.size());
}

TEST_F(DebugRowsTest, ThePreparedEndgameHasItsSwitches) {
    const auto save = PreparedSaves::MakeCheckpoint("Endgame", 4);
    for (const int32_t id : {1, 315, 335, 343, 349, 358, 367, 401, 420, 501, 546, 548, 689})
        EXPECT_TRUE(save->GetSwitch(id)) << id;
    // Several of these are neighbours of switches that are on, such as 316 next to 315, so a run
    // that goes one too far is noticed.
    for (const int32_t id : {316, 334, 344, 350, 368, 421, 547, 690}) EXPECT_FALSE(save->GetSwitch(id)) << id;
}

TEST_F(DebugRowsTest, TheChordNeedsBothShouldersCloseTogether) {
    EXPECT_FALSE(UIDebugger::instance->IsOpen());
    Press("SHOULDER-LEFT");
    Run(0.3);
    // Comes about 0.35 seconds after the left one, which is too late. The left one that follows is
    // only 0.05 seconds behind this, and the order of the two does not matter.
    Press("SHOULDER-RIGHT");
    EXPECT_FALSE(UIDebugger::instance->IsOpen());
    Press("SHOULDER-LEFT");
    EXPECT_TRUE(UIDebugger::instance->IsOpen());
    Press("DPAD-UP");
    EXPECT_EQ(UIDebugger::instance->menuIndex, 0);
    Press("BACK");
    // Closing takes a moment, so the menu still counts as running right after the button.
    EXPECT_TRUE(UIDebugger::IsRunning());
    Run(0.3);
    EXPECT_FALSE(UIDebugger::IsRunning());
}

TEST_F(DebugRowsTest, AVoucherBringsTheMenuAndTakesItAway) {
    const Ref<UIDebugger> first = UIDebugger::instance;
    VoucherRedemption::Execute(nullptr, "set_debugger");
    Run(0.2);
    // The reference turns empty because the voucher replaces the menu that was there instead of
    // keeping it.
    EXPECT_FALSE(first);
    EXPECT_TRUE(UIDebugger::instance);
    VoucherRedemption::Execute(nullptr, "remove_debugger");
    EXPECT_FALSE(UIDebugger::instance);
}
