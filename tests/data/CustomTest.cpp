/*
 * Checks the rules of the custom mode, which are kept in a save as toggles and variables under a
 * SETTING_ID. The fixture loads the world before it makes the current game in slot 1, and sends
 * saved files to a folder of its own. For the copies a full game is written to another slot, and
 * ExecuteDataCopies reads it from there into the current one. Further tests cover the limit on
 * captures and what happens when the whole party has fainted.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include "engine/core/Files.h"
#include "game/save/Custom.h"
#include "game/save/format/Safeguard.h"
#include "tests/data/FullGame.h"

namespace {

using SETTING_ID = Custom::SETTING_ID;

class CustomTest : public testing::Test {
  protected:
    CustomTest() {
        FullGame::Prepare(world);
        world.Load();
        Files::SetPersistentFolder(folder);
        SaveData::current = std::make_shared<SaveData>(1);
        Rules().active = true;
    }
    ~CustomTest() override { std::filesystem::remove_all(folder); }

    static SaveData& Save() { return *SaveData::current; }
    // Refers into the current save, so changes made through it are changes to that game.
    static Custom& Rules() { return Save().custom; }

    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("custom-test-" + std::to_string(getpid()));
    SmallWorld world;
};

}  // namespace

TEST_F(CustomTest, RulesCountInTheCustomModeOnly) {
    Rules().toggles[SETTING_ID::disable_level_cap] = true;
    Rules().toggles[SETTING_ID::permadeath] = false;
    Rules().variables[SETTING_ID::item_limit_per_battle] = 0;
    EXPECT_EQ(Rules().GetLevelCap(), 999);
    // 0 is a real limit that forbids items. It has to differ from the -1 that stands outside the
    // mode.
    EXPECT_EQ(Rules().GetHowManyItemsCanBeUsedPerBattle(), 0);
    EXPECT_FALSE(Rules().ShouldPermanentlyFaintLumoran());
    // The toggles and variables stay set; this flag alone must make them count for nothing.
    Rules().active = false;
    EXPECT_EQ(Rules().GetLevelCap(), 99);
    EXPECT_EQ(Rules().GetHowManyItemsCanBeUsedPerBattle(), -1);
    for (int i = 0; i < 100; ++i) EXPECT_TRUE(Custom().seed >= 1 && Custom().seed <= 999'999);
}

TEST_F(CustomTest, OneCaptureAMap) {
    // While the rule is off, this call leaves no trace: map 12 is still open after the rule is
    // switched on. Only the second call closes it.
    Rules().DisableMapFromCapturing(12);
    EXPECT_TRUE(Rules().CanUseCapture(12));
    Rules().toggles[SETTING_ID::allow_capture_once_per_map_first_encounter] = true;
    EXPECT_TRUE(Rules().CanUseCapture(12));
    Rules().DisableMapFromCapturing(12);
    EXPECT_FALSE(Rules().CanUseCapture(12));
    EXPECT_TRUE(Rules().CanUseCapture(13));
}

TEST_F(CustomTest, ANewGameBringsThingsAlong) {
    const auto source = FullGame::Make(2);
    // One of the team has fainted, to show that copies arrive healed.
    source->party.units[1]->hp = 0;
    const int32_t stored = source->storage.CountUnits();
    // The copy reads the slot's file, so the source must be written first.
    ASSERT_TRUE(SaveData::PerformSaveData(2, *source));
    // In the first three the value is the number of the slot to copy from; in the last it is the
    // new level.
    Rules().variables = {{SETTING_ID::copy_party_from_another_file, 2},
                         {SETTING_ID::copy_storage_from_another_file, 2},
                         {SETTING_ID::copy_items_from_another_file, 2},
                         {SETTING_ID::reset_player_lumoran_levels, 10}};
    Rules().toggles[SETTING_ID::revert_evolution_stage_for_copied_lumoran] = true;
    EXPECT_TRUE(Rules().ExecuteDataCopies(&Save()));
    EXPECT_EQ(Rules().GetNumberOfCopiedStorageUnits(), stored);
    EXPECT_EQ(Rules().GetNumberOfCopiedTeamUnits(), 3);
    // The three of the team go into storage with the others, and the party stays empty.
    EXPECT_EQ(Save().storage.CountUnits(), stored + 3);
    EXPECT_TRUE(Save().party.units.empty());
    // Only what may be copied, and on top of it the cores that the team wore.
    EXPECT_EQ(Save().inventory.GetQuantity("potion"), 5);
    EXPECT_EQ(Save().inventory.GetQuantity("core-vitality-1"), 3);
    // The three additional ones are cores taken off the team, which the number of copied items
    // leaves out.
    EXPECT_EQ(Save().inventory.CountItems(), 8 + 3);
    EXPECT_EQ(Rules().GetNumberOfCopiedItems(), 8);
    EXPECT_EQ(Save().wallet.diamonds, 12);
    Save().ForEachUnit([](Unit& unit) {
        EXPECT_EQ(unit.level, 10);
        EXPECT_EQ(unit.GetHP(), unit.GetMaxHP());
        EXPECT_NE(unit.name, "blaze");  // ember's second stage, which comes at 16
    });
    // The copies are made once; a second call refuses, or everything would arrive twice.
    EXPECT_FALSE(Rules().ExecuteDataCopies(&Save()));
}

TEST_F(CustomTest, NothingComesFromItselfNorFromADamagedGame) {
    ASSERT_TRUE(SaveData::PerformSaveData(1, *FullGame::Make()));
    // An empty text from ReplaceWith means that the file was written.
    ASSERT_FALSE(Files::ReplaceWith(SaveData::ComputeDataSavePathForDesktopAndMobile(3), "damaged").size());
    Rules().variables = {{SETTING_ID::copy_storage_from_another_file, 1},
                         {SETTING_ID::copy_items_from_another_file, 3}};
    // True even though nothing came: slot 1 is the game itself and slot 3 can't be read.
    // DidCopyAnyData tells the difference.
    EXPECT_TRUE(Rules().ExecuteDataCopies(&Save()));
    EXPECT_FALSE(Rules().DidCopyAnyData());
    EXPECT_EQ(Save().storage.CountUnits(), 0);
    EXPECT_EQ(Save().wallet.coins, 500);
}

TEST_F(CustomTest, LosingEveryoneEndsTheChallengeOrTheGame) {
    // Leaves one fainted creature as the whole party, then runs the check that deals with a lost
    // party.
    const auto lose = [] {
        Save().party.units = {Unit::Create("ember", 5, false)};
        Save().party.units.front()->hp = 0;
        Safeguard::EnsureLivingPlayerParty(&Save(), true);
    };
    const UnitPtr atHome = Unit::Create("ember", 5, false);
    // This one has fainted in storage, so its HP show whether a defeat heals everyone.
    Save().storage.boxes.front()->units[0] = atHome;
    atHome->hp = 0;

    Rules().toggles[SETTING_ID::permadeath_and_lock_file_on_game_over] = true;
    lose();
    EXPECT_TRUE(Rules().IsThisSaveFileLockedDueToPermadeath());
    // With the lock the game is over, so nobody is healed.
    EXPECT_EQ(atHome->hp, 0);
    const int32_t code = Save().GeneratePermaUnlockCode();
    // The code must survive saving and loading, or one read out before a restart would no longer
    // fit.
    EXPECT_EQ(FullGame::Read(FullGame::Write(Save()))->GeneratePermaUnlockCode(), code);
    Rules().RemovePermadeathLock();

    // Assigning the whole map also drops the locking rule from above. With plain permadeath a
    // defeat ends the challenge instead: the rule stops counting, and the one in storage is
    // healed.
    Rules().toggles = {{SETTING_ID::permadeath, true}};
    lose();
    EXPECT_FALSE(Rules().IsThisSaveFileLockedDueToPermadeath());
    EXPECT_FALSE(Rules().ShouldPermanentlyFaintLumoran());
    EXPECT_EQ(atHome->hp, atHome->GetMaxHP());
}
