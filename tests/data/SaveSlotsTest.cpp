/*
 * Exercises the save slots in a real folder, with full games from FullGame, and checks what is
 * kept, refused and reported. The fixture loads a small world, points the file functions at a
 * folder of its own and fills the report link so that results land in `told`. The tests pick an
 * edition through Configuration::PLATFORM where it matters, then go through SaveData, SlotStorage
 * or EditionSettings, and compare the raw bytes of slot 2 after damage or failure. Two tests fork,
 * since a rival window and a sudden death need a second process.
 */
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <fstream>

#include "engine/core/Files.h"
#include "engine/core/Settings.h"
#include "game/core/BinaryWriter.h"
#include "game/core/Configuration.h"
#include "game/save/format/EditionSettings.h"
#include "game/save/format/SlotStorage.h"
#include "game/save/SaveReport.h"
#include "tests/data/FullGame.h"
#include "tests/FullDisk.h"

namespace {

namespace fs = std::filesystem;

// Lives outside the fixture because the lambda that fills it captures nothing; the constructor
// clears it, so one test's results don't reach the next.
std::vector<bool> told;  // what the player was told of each attempt to save

class SaveSlotsTest : public testing::Test {
  protected:
    SaveSlotsTest() {
        FullGame::Prepare(world);
        world.Load();
        Files::SetPersistentFolder(folder);
        Settings::Reload();
        told.clear();
        SaveReport::link.Fill({.show = [](bool succeeded) { told.push_back(succeeded); }});
    }
    ~SaveSlotsTest() override {
        SaveReport::link.Fill({.show = [](bool) {}});
        Settings::UseFile("settings.json");
        fs::remove_all(folder);
    }

    static std::string Bytes(const fs::path& path) { return Files::Read(path).value_or("<none>"); }
    // Replaces the whole content; the temporary stream closes at the end of the statement, so the
    // bytes can be read back at once.
    static void Put(const fs::path& path, std::string_view bytes) { std::ofstream(path, std::ios::binary) << bytes; }

    // The process id keeps test programs that run side by side apart. A forked child inherits the
    // finished path and so works in its parent's folder.
    const fs::path folder = fs::temp_directory_path() / ("slots-test-" + std::to_string(getpid()));
    const fs::path file = folder / "data-2.dat";
    SmallWorld world;
};

}  // namespace

TEST_F(SaveSlotsTest, EveryEditionKeepsItsGames) {
    struct Case {
        const char* platform;
        bool keeps;
        bool usesFile;
    };
    // An unknown platform is treated like the ones with files, while the PS4 keeps its games
    // without a data-2.dat.
    const Case cases[] = {{"mobile-android", true, true},    {"mobile-ios", true, true},
                          {"standalone-win", true, true},    {"console-ps4", true, false},
                          {"something-new", true, true},     {"console-switch", false, false},
                          {"console-xbox-one", false, false}};
    for (const Case& each : cases) {
        SCOPED_TRACE(each.platform);
        Configuration::PLATFORM = each.platform;
        const auto save = FullGame::Make(1);
        EXPECT_FALSE(SaveData::DoesSaveDataExist(2));
        EXPECT_EQ(SaveData::RetrieveSaveData(2), nullptr);
        EXPECT_EQ(SaveData::PerformSaveData(2, *save), each.keeps);
        EXPECT_EQ(told.back(), each.keeps);
        // The game starts out in slot 1; a successful save moves its number to 2, a refused one
        // leaves it at 1.
        EXPECT_EQ(save->slotNumber, each.keeps ? 2 : 1);
        EXPECT_EQ(SaveData::DoesSaveDataExist(2), each.keeps);
        EXPECT_EQ(fs::exists(file), each.usesFile);
        if (each.keeps) {
            const auto read = SaveData::RetrieveSaveData(2);
            EXPECT_FALSE(read->HasErrors());
            EXPECT_EQ(read->playerName, save->playerName);
        }
        // Deleting succeeds even where nothing was kept, and leaves the slot empty for the next
        // edition in the table.
        EXPECT_TRUE(SaveData::DeleteSaveData(2));
        EXPECT_FALSE(SaveData::DoesSaveDataExist(2));
    }
}

TEST_F(SaveSlotsTest, AConsoleKeepsItsGamesApart) {
    const auto enter = [](const char* platform) {
        Configuration::PLATFORM = platform;
        EditionSettings::Choose();
    };
    // Earlier builds had one file for all editions.
    Configuration::PLATFORM = "console-ps4";
    // EditionSettings::Choose hasn't run yet in this test, so this game and the two settings below
    // go into the settings shared by the editions.
    ASSERT_TRUE(SaveData::PerformSaveData(2, *FullGame::Make()));
    Settings::SetText("data-3", "{}");
    Settings::SetInt("boots", 7);
    ASSERT_TRUE(Settings::Save());

    // The first switch happens with next to no room on the disk; the old game must still be found
    // after it.
    WithRoomFor(100, [&enter] { enter("console-ps4"); });
    EXPECT_TRUE(SaveData::DoesSaveDataExist(2));
    // The second round shows that changing back and forth loses nothing: what the phone edition
    // saves and deletes in slot 2 leaves the console's game alone.
    for (int start = 0; start < 2; ++start) {
        enter("mobile-android");
        EXPECT_FALSE(Settings::Has("data-2"));
        EXPECT_EQ(Settings::GetText("data-3"), "{}");
        ASSERT_TRUE(SaveData::PerformSaveData(2, *FullGame::Make()));
        EXPECT_TRUE(SaveData::DeleteSaveData(2));
        enter("console-ps4");
        EXPECT_EQ(Settings::GetInt("boots"), 7);
        ASSERT_TRUE(SaveData::DoesSaveDataExist(2));
        EXPECT_EQ(SaveData::RetrieveSaveData(2)->playerName, FullGame::Make()->playerName);
    }
    // Once deleted, the console's game must not come back from the earlier shared settings at the
    // next switch.
    EXPECT_TRUE(SaveData::DeleteSaveData(2));
    enter("mobile-android");
    enter("console-ps4");
    EXPECT_FALSE(SaveData::DoesSaveDataExist(2));
}

TEST_F(SaveSlotsTest, OneWindowAtATimePlaysWithAFile) {
    Configuration::PLATFORM = "mobile-android";
    ASSERT_TRUE(EditionSettings::Choose());
    const pid_t second = fork();
    if (second == 0) {
        const auto mayPlay = [](const char* platform) {
            Configuration::PLATFORM = platform;
            return EditionSettings::Choose();
        };
        // Expectations that fail in the child wouldn't reach the parent, so the exit code carries
        // the answer: 0 if both file editions are refused and the PS4 is let in. _exit skips
        // destructors, which would otherwise remove the folder still in use.
        _exit(!mayPlay("mobile-android") && !mayPlay("standalone-win") && mayPlay("console-ps4") ? 0 : 1);
    }
    int status = 0;
    waitpid(second, &status, 0);
    EXPECT_EQ(status, 0);
}

TEST_F(SaveSlotsTest, TheXboxTellsThatNobodyIsSignedIn) {
    Configuration::PLATFORM = "console-xbox-one";
    const LogCapture said;
    SlotStorage& slots = SlotStorage::Current();
    EXPECT_FALSE(slots.Write(2, *FullGame::Make(), true));
    EXPECT_FALSE(slots.Read(2));
    EXPECT_TRUE(slots.Remove(2));
    // The test doesn't ask for existence itself, yet that line has to be logged as well.
    for (const char* operation : {"Save", "Load", "Deletion", "Existence"})
        EXPECT_TRUE(said.Contains(fmt::format("{} result: NO_ENGAGEMENT_USER", operation))) << operation;
}

TEST_F(SaveSlotsTest, DamagedGamesAreRefusedAndStayAsTheyAre) {
    ASSERT_TRUE(SaveData::PerformSaveData(2, *FullGame::Make()));
    const std::string good = Bytes(file);
    std::string newer = good;
    newer[0] = 62;
    // In turn: empty, another first byte, cut in half, all zeros, one byte too many, and the
    // second half zeroed. In the last, a game of 101 bytes would keep 50 and get 51 zeros, so its
    // length gives nothing away.
    const std::string damaged[] = {
        "",
        newer,
        good.substr(0, good.size() / 2),
        std::string(good.size(), '\0'),
        good + '\0',
        good.substr(0, good.size() / 2) + std::string(good.size() - good.size() / 2, '\0'),
    };
    for (const std::string& bytes : damaged) {
        Put(file, bytes);
        const auto read = SaveData::RetrieveSaveData(2);
        // A damaged game comes back as an object with errors; null is what an empty slot gives.
        ASSERT_NE(read, nullptr);
        EXPECT_TRUE(read->HasErrors()) << bytes.size();
        EXPECT_EQ(read->error_streamWasNullOrEmpty, bytes.empty());
        // Whoever tries to save it all the same doesn't get through.
        EXPECT_FALSE(SaveData::PerformSaveData(2, *read));
        EXPECT_EQ(Bytes(file), bytes);
    }
}

TEST_F(SaveSlotsTest, WhatIsLargerThanAnyGameIsNeitherReadNorWritten) {
    const auto save = FullGame::Make();
    ASSERT_TRUE(SaveData::PerformSaveData(2, *save));
    const std::string good = Bytes(file);
    // 2 << 20 makes a name of 2,097,152 characters, enough on its own to push the game over the
    // limit.
    save->SetVariable(std::string(2 << 20, 'x'), 1);
    EXPECT_FALSE(SaveData::PerformSaveData(2, *save));
    EXPECT_EQ(Bytes(file), good);
    // Serializing by hand gets past the refusal in PerformSaveData, so that the limit on reading
    // is tested too.
    BinaryWriter writer;
    save->ToBinary(writer);
    Put(file, writer.Bytes());
    EXPECT_TRUE(SaveData::RetrieveSaveData(2)->HasErrors());
}

TEST_F(SaveSlotsTest, AFailedWriteLeavesTheOldGame) {
    const auto save = FullGame::Make();
    ASSERT_TRUE(SaveData::PerformSaveData(2, *save));
    const std::string before = Bytes(file);
    save->playerName = "Later";
    // Slot 2 has an old game to protect, slot 3 has none and must not gain a partial one.
    WithRoomFor(100, [&save] {
        EXPECT_FALSE(SaveData::PerformSaveData(2, *save));
        EXPECT_FALSE(SaveData::PerformSaveData(3, *save));
    });
    EXPECT_EQ(Bytes(file), before);
    EXPECT_FALSE(SaveData::DoesSaveDataExist(3));
    // The failed attempt at slot 3 must not renumber the game.
    EXPECT_EQ(save->slotNumber, 2);
    EXPECT_EQ(told, (std::vector{true, false, false}));
    for (const fs::path& left : fs::directory_iterator(folder))
        EXPECT_TRUE(left == file || left.extension() == ".lock") << left << " is left lying about";
}

TEST_F(SaveSlotsTest, AProgramThatDiesWhileSavingLeavesAWholeGame) {
    const auto save = FullGame::Make();
    ASSERT_TRUE(SaveData::PerformSaveData(2, *save));
    constexpr int Deaths = 20;
    for (int i = 0; i < Deaths; ++i) {
        const pid_t child = fork();
        if (child == 0) {
            // The child saves without pause and can't leave the loop, so it never gets to the
            // fixture's destructor.
            while (true) {
                ++save->playtimeSeconds;
                SaveData::PerformSaveData(2, *save);
            }
        }
        // Spreads the kills over different moments of a save: 0 microseconds for i = 0, 6822 for i
        // = 6, 959 for i = 7.
        usleep(1000 * (i % 7) + 137 * i);
        kill(child, SIGKILL);
        // Waits until the child is really gone, so that nobody writes during the read below.
        waitpid(child, nullptr, 0);
        const auto read = SaveData::RetrieveSaveData(2);
        ASSERT_NE(read, nullptr);
        ASSERT_FALSE(read->HasErrors()) << i;
    }
}

TEST_F(SaveSlotsTest, TheFormOfTheFirstBuildsIsStillRead) {
    Configuration::PLATFORM = "something-new";
    const auto save = FullGame::Make();
    SaveData older(2);
    ASSERT_TRUE(SaveData::PerformSaveData(2, older));
    // With false as third argument the game is written in the older form, which has to take the
    // place of the one just saved.
    ASSERT_TRUE(SaveData::PerformSaveData(2, *save, false));
    EXPECT_EQ(SaveData::CheckSaveDataType(2), std::pair(false, true));
    const auto read = SaveData::RetrieveSaveData(2);
    ASSERT_FALSE(read->HasErrors());
    EXPECT_TRUE(read->autoSaveEnabled);
    EXPECT_EQ(read->party.units.size(), 3u);
    EXPECT_TRUE(Unit::Equivalent(*read->party.units[1], *save->party.units[1]).first);
    EXPECT_EQ(read->storage.CountUnits(), save->storage.CountUnits());
    EXPECT_EQ(read->inventory.content, save->inventory.content);
    EXPECT_EQ(read->mining.ComputeChecksum(), save->mining.ComputeChecksum());
    EXPECT_EQ(read->rematcher.timestamps, save->rematcher.timestamps);
    EXPECT_EQ(read->variables, save->variables);
    EXPECT_EQ(read->ownedMonsters, save->ownedMonsters);
    EXPECT_TRUE(read->GetSwitch(1));
    EXPECT_FALSE(read->GetSwitch(696));  // recomputed from the body

    // Cut off, a list instead of an object, and a party of the wrong kind: each gives an object
    // with an error, whereas the blank text further down counts as an empty slot.
    for (const char* text : {"{", "[]", "{\"party\": []}"}) {
        Settings::SetText("data-2", text);
        EXPECT_TRUE(SaveData::RetrieveSaveData(2)->error_hadStreamException) << text;
    }
    Settings::SetText("data-2", " ");
    EXPECT_EQ(SaveData::RetrieveSaveData(2), nullptr);

    // The very first ones had a list of switches instead of pairs.
    SaveData first(2);
    std::string text = save->ToJSON();
    // The key with its quotes and colon is 11 characters long, so `begin` is where the value
    // starts. The replacement ends at the next closing brace, which holds as long as the pairs
    // contain no nested object.
    const size_t begin = text.find("\"switches\":") + 11;
    text.replace(begin, text.find('}', begin) + 1 - begin, R"(["1","0","1","0","0","0","0","0","0","0","0"])");
    ASSERT_TRUE(SaveData::ExtractDataAsJSON(2, first, text));
    // Zeros count as switches too, and the list starts at switch 1: its third entry, "1", is
    // switch 3.
    EXPECT_EQ(first.CountSwitches(), 11);
    EXPECT_TRUE(first.GetSwitch(1) && !first.GetSwitch(2) && first.GetSwitch(3));
}
