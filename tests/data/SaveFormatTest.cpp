/*
 * Pins down the binary format of saved games, so that files already written stay readable. Some
 * tests spell out the expected bytes by hand; others write a full game, read it back and compare,
 * also for older builds. The rest feed the reader with files that are cut, altered or against the
 * rules, and expect either a refusal or a game that can be saved again. The time of writing
 * differs between two otherwise equal files, so it is cut out before bytes are compared.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <chrono>

#include "engine/core/Random.h"
#include "game/core/BinaryReader.h"
#include "game/core/BinaryWriter.h"
#include "game/core/Configuration.h"
#include "game/core/Switches.h"
#include "tests/data/FullGame.h"

namespace {

using Report = SaveData::BinaryExtractionReport;

class SaveFormatTest : public testing::Test {
  protected:
    SaveFormatTest() {
        // The world is prepared before it is loaded, and being a member it lasts as long as the
        // test that uses it.
        FullGame::Prepare(world);
        world.Load();
    }
    SmallWorld world;
};

// The format by hand, as it stands in players' files.
std::string Int(int32_t value) {
    std::string bytes;
    // The lowest byte comes first: 300 becomes 2C 01 00 00, and -1 becomes four bytes of FF.
    for (int i = 0; i < 4; ++i) bytes += static_cast<char>(static_cast<uint32_t>(value) >> (8 * i));
    return bytes;
}
std::string Short(int32_t value) {
    // The two low bytes, which come first in Int; anything above 16 bits is lost.
    return Int(value).substr(0, 2);
}
std::string Words(const std::string& text) {
    // One byte for the length, then the text without a closing zero. This fits only short texts,
    // since a length above 255 would wrap around.
    return static_cast<char>(text.size()) + text;
}

// Where the time of writing begins and ends, which differs each time.
constexpr size_t TimeAt = 4 + 17 + 31 + 15;
// The head before the time is the build number and three texts, each with its length byte: 4 + 17
// + 31 + 15 = 67. The time itself is a length byte and 20 characters. If one of those texts
// changes its length, the sum has to follow.
constexpr size_t TimeSize = 1 + 20;

std::string WithoutTime(std::string bytes) {
    return bytes.erase(TimeAt, TimeSize);
}

std::string WriteForBuild(const SaveData& save, int32_t build) {
    // The build is known to the writer alone; the game that writes itself is the same for each
    // build.
    BinaryWriter writer(build);
    save.ToBinary(writer);
    return writer.Take();
}

}  // namespace

TEST_F(SaveFormatTest, ANewGameHasTheseBytes) {
    SaveData save(1);
    // Set by hand so that the bytes of the seed are known below.
    save.custom.seed = 123;
    std::string expected =
        Int(61) + Words("2022-06-16-00-00") + Words("June 16th 2022. Abyssal Fixes.") + Words("mobile-android");
    // If the head grew or shrank, WithoutTime would cut out the wrong bytes and the comparison
    // would mislead, so the test ends here.
    ASSERT_EQ(expected.size(), TimeAt);
    expected +=
        Words("Default") + Words("male-default") + Int(0) + Words("") + Int(1) + Int(10) + Int(8) + Words("down");
    expected += Int(1) + Int(10) + Int(8) + Int(5) + Int(5) + "\1" + Words("english");
    expected += Int(0);                                                                 // party
    // One box with 60 places, each empty one a single zero byte. These are built with a count,
    // since a literal would end at its first zero; the same goes for the zero byte of the custom
    // mode.
    expected += Int(1) + Words("Box 1") + Int(60) + Int(60) + std::string(60, '\0');    // boxes
    // Three rows, each an item number followed by its quantity.
    expected += Int(3) + Int(1001) + Int(5) + Int(1002) + Int(3) + Int(1003) + Int(1);  // bag
    expected += Int(500) + Int(0) + Int(0);                                             // money
    expected += Int(0) + Int(0) + Int(0);                                               // tamers, ores, rematches
    expected += Int(0) + Int(0) + Int(0) + Int(0);                             // achievements, equipment, defeats
    expected += std::string(1, '\0') + Int(123) + Int(0) + Int(0) + Int(0);    // custom mode
    expected += Int(0) + Int(0) + Int(0) + Int(0) + Int(0) + Int(0) + Int(0);  // lures and the story
    EXPECT_EQ(WithoutTime(FullGame::Write(save)), expected);
}

TEST_F(SaveFormatTest, ACreatureHasTheseBytes) {
    const UnitPtr unit = Unit::Create("ember", 20, true);
    unit->SetNickname("Ada");
    unit->hp = 30;
    unit->sta = 40;
    unit->exp = 50;
    unit->harmony = 60;
    unit->skills = {1, 300};
    // The core goes into the second slot, so the first is written as 0 and the second as 3001.
    unit->EquipCore(DatabaseItems::GetEntry("core-vitality-1"), 1);
    unit->battleStatus.ApplyEffect(std::make_shared<BattleStatus::Effect>("burn", 3, 7));
    BinaryWriter writer;
    unit->ToBinary(writer);
    // After the nickname come level, hp, sta and exp in two bytes each. Skills, cores and effects
    // each start with a count in one byte, followed by numbers of four bytes. The last byte, 3c,
    // is the harmony of 60.
    EXPECT_EQ(writer.Bytes(), Short(2) + "\1" + Words("Ada") + Short(20) + Short(30) + Short(40) + Short(50) +  //
                                  "\2" + Int(1) + Int(300) + "\2" + Int(0) + Int(3001) +                        //
                                  "\1" + Words("burn") + Int(3) + Int(7) + "\1" + "\1" + "\x3c");
}

TEST_F(SaveFormatTest, EverythingComesBack) {
    const auto save = FullGame::Make();
    const std::string bytes = FullGame::Write(*save);
    const auto read = FullGame::Read(bytes);
    EXPECT_FALSE(read->HasErrors());
    EXPECT_EQ(read->ComputeInformation(), save->ComputeInformation());
    // Writing the read game again also catches fields that the information does not mention. The
    // time is removed, as the clock may have moved on between the two writings.
    EXPECT_EQ(WithoutTime(FullGame::Write(*read)), WithoutTime(bytes));
    for (size_t i = 0; i < save->party.units.size(); ++i) {
        EXPECT_TRUE(Unit::Equivalent(*read->party.units[i], *save->party.units[i]).first);
    }
}

TEST_F(SaveFormatTest, CopiesOfAGameAreKnownWheneverTheyWereWritten) {
    const auto save = FullGame::Make();
    BinaryWriter yesterday;
    yesterday.time -= std::chrono::hours(24);
    save->ToBinary(yesterday);
    const std::string bytes = FullGame::Write(*save), content = SaveData::ContentOf(bytes);
    EXPECT_NE(bytes, yesterday.Bytes());
    EXPECT_EQ(content, SaveData::ContentOf(yesterday.Bytes()));
    // A file that was cut off anywhere must never pass for a copy of the whole one.
    for (size_t end = 0; end < bytes.size(); ++end) EXPECT_NE(content, SaveData::ContentOf(bytes.substr(0, end)));
    save->SetSwitch(Switches::AbyssHeardOf, false);  // as in a new game, until it is loaded
    EXPECT_EQ(content, SaveData::ContentOf(FullGame::Write(*save)));
    ++save->wallet.coins;
    EXPECT_NE(content, SaveData::ContentOf(FullGame::Write(*save)));
    BinaryWriter newer(Configuration::VERSION_BUILD_NUMBER + 1);
    save->ToBinary(newer);
    // For a newer build the place of the time is unknown, so nothing is removed and the content is
    // the whole file.
    EXPECT_EQ(SaveData::ContentOf(newer.Bytes()), newer.Bytes()) << "nobody knows what is its head";
}

TEST_F(SaveFormatTest, GamesOfOlderBuildsAreBroughtUpToDate) {
    const auto save = FullGame::Make();
    // The has and keeps columns mostly tell what survives from a build, but isMoved and hasKey
    // tell what reading changes: the player is put at x 4 instead of 10, and a vault key is added.
    // Build 16, for example, gets the key but is not moved, while build 18 gets neither.
    struct Case {
        int32_t build;
        bool hasAchievements, hasEquipment, hasDefeats, hasCustom, hasLures;
        bool isMoved, hasKey, hasOres, keepsMirror, keepsStory;
    };
    const Case cases[] = {
        {1, false, false, false, false, false, true, true, false, false, false},
        {5, false, false, false, false, false, true, true, false, false, false},
        {14, true, false, false, false, false, true, true, false, false, false},
        {16, true, false, false, false, false, false, true, false, false, false},
        {18, true, false, false, false, false, false, false, false, false, false},
        {31, true, true, true, false, false, false, false, true, false, false},
        {32, true, true, true, true, false, false, false, true, false, false},
        {59, true, true, true, true, true, false, false, true, true, false},
        {60, true, true, true, true, true, false, false, true, true, true},
    };
    for (const Case& each : cases) {
        const auto read = FullGame::Read(WriteForBuild(*save, each.build));
        // Names the build in each failure of this round, as the checks themselves do not.
        SCOPED_TRACE(each.build);
        ASSERT_FALSE(read->HasErrors());
        EXPECT_EQ(read->autoSaveEnabled, each.build < 2);
        EXPECT_EQ(!read->achievements.variables.empty(), each.hasAchievements);
        EXPECT_EQ(!read->equipment.data.empty(), each.hasEquipment);
        EXPECT_EQ(!read->beatenMonsters.data.empty(), each.hasDefeats);
        EXPECT_EQ(read->custom.active, each.hasCustom);
        EXPECT_EQ(!read->luring.GetLureTimers().empty(), each.hasLures);
        EXPECT_EQ(read->playerX, each.isMoved ? 4 : 10);
        EXPECT_EQ(read->inventory.GetQuantity("key-vault"), each.hasKey ? 1 : 0);
        EXPECT_EQ(!read->mining.maps.empty(), each.hasOres);
        EXPECT_EQ(read->GetSwitch(680), each.keepsMirror);
        EXPECT_EQ(read->GetSwitch(1500), each.keepsStory);
        EXPECT_TRUE(read->GetSwitch(1001));
        // These follow the build directly: of the builds in the table, 14 is the first to keep
        // cosmic and 16 the first to keep the harmony of 55.
        EXPECT_EQ(read->party.units[1]->cosmic, each.build >= 13);
        EXPECT_EQ(read->party.units[1]->harmony, each.build >= 16 ? 55 : 0);
    }
}

TEST_F(SaveFormatTest, WhatCannotBeRightIsRefused) {
    const auto save = FullGame::Make();
    const std::string good = FullGame::Write(*save);
    EXPECT_TRUE(FullGame::Read(std::string(5000, '\0'))->error_hadStreamException);
    // Each length short of the whole is tried, so there is no place where a file can break off and
    // still be accepted.
    for (size_t length = 0; length < good.size(); ++length) {
        ASSERT_TRUE(FullGame::Read(good.substr(0, length))->error_hadStreamException) << length;
    }

    std::string newer = good;
    // The build number comes first with its lowest byte, so this turns 61 into 62, one more than
    // this build. Such a file is told apart from a damaged one, and its number is kept.
    newer[0] = 62;
    const auto read = FullGame::Read(newer);
    EXPECT_TRUE(read->error_isFromNewerVersionOfTheGame);
    EXPECT_EQ(read->error_isFromNewerVersionOfTheGameVERSION, 62);
    EXPECT_EQ(read->playerName, "Default");

    // Of a species that nobody knows: half of the boxes would be gone for good.
    save->storage.boxes.front()->units.back()->name = "nobody";
    EXPECT_TRUE(FullGame::Read(FullGame::Write(*save))->error_hadStreamException);
}

TEST_F(SaveFormatTest, DamagedGamesNeverHurtTheProgram) {
    const LogCapture quiet;
    const std::string good = FullGame::Write(*FullGame::Make());
    const int32_t seed = testing::UnitTest::GetInstance()->random_seed();
    constexpr int32_t Games = 2000;
    for (int32_t i = 0; i < Games; ++i) {
        // Each game has its own seed, so a failure can be repeated from the number it prints. The
        // seed of googletest is 0 unless tests are shuffled, so a plain run tries the same 2000
        // games; seed 3 would try 6000 to 7999.
        Random random(seed * Games + i);
        std::string bytes = good;
        for (int32_t hits = random.Int(1, 6); hits > 0; --hits) {
            const size_t at = random.Int(0, static_cast<int32_t>(bytes.size()));
            // Flipped bits, numbers at their limits, and pieces that are zeroed, lost or doubled.
            const int32_t size = std::min(random.Int(1, 40), static_cast<int32_t>(bytes.size() - at));
            switch (random.Int(0, 6)) {
                case 0:
                    // The shift binds before the ^, so exactly one bit is flipped.
                    bytes[at] = static_cast<char>(bytes[at] ^ 1 << random.Int(0, 8));
                    break;
                case 1:
                    // Near the end fewer than four bytes are replaced, and the file grows: at the
                    // last byte by three.
                    bytes.replace(at, 4, Int(INT32_MAX));
                    break;
                case 2:
                    bytes.replace(at, 4, Int(-1));
                    break;
                case 3:
                    bytes.replace(at, size, size, '\0');
                    break;
                case 4:
                    bytes.erase(at, size);
                    break;
                case 5:
                    // The piece is copied before it is inserted, so it stands twice in a row and
                    // all that follows moves back.
                    bytes.insert(at, bytes.substr(at, size));
                    break;
            }
        }
        const auto save = FullGame::Read(bytes);
        // What was taken for a game can be played on and saved.
        if (save->HasErrors()) continue;
        save->ComputeInformation();
        ASSERT_FALSE(FullGame::Read(FullGame::Write(*save))->HasErrors()) << i;
    }
}

TEST_F(SaveFormatTest, SwitchesOutsideTheStoryAreDropped) {
    SaveData save(1);
    // The limits are -200 and 2000, both included, so one number just outside each is tried too.
    // 1001 is not set here and is expected all the same.
    for (const int32_t id : {-201, -200, 2000, 2001, 100'000}) save.SetSwitch(id, true);
    const auto read = FullGame::Read(FullGame::Write(save));
    const std::map<int32_t, bool> kept = {{-200, true}, {1001, true}, {2000, true}};
    EXPECT_EQ(read->switches, kept);
}

TEST_F(SaveFormatTest, LargeValuesOfTheCustomModeSurvive) {
    const auto save = FullGame::Make();
    save->custom.toggles[Custom::SETTING_ID::disable_level_cap] = true;
    const UnitPtr inBox = save->storage.boxes.front()->units.back();
    // The pointers share their units with the party and the box, so the changes reach the game
    // itself.
    for (const UnitPtr& unit : {save->party.units[1], inBox}) {
        unit->level = 250;
        unit->RecalculateInternalStats();
        // Set after the recalculation, so that this is the value written. It exceeds 32,767, the
        // most a signed number of two bytes holds, while the first unit gets exactly that limit.
        unit->exp = 40'000;
    }
    save->party.units[0]->exp = INT16_MAX;
    save->LendParty({});  // by the story; the own one is saved
    const size_t variables = save->variables.size();
    const auto read = FullGame::Read(FullGame::Write(*save));
    EXPECT_EQ(read->party.units[0]->exp, INT16_MAX);
    EXPECT_EQ(read->party.units[1]->exp, 40'000);
    EXPECT_EQ(read->storage.boxes.front()->units.back()->exp, 40'000);
    // Whatever is written to carry the large values must not remain among the variables after
    // reading.
    EXPECT_EQ(read->variables.size(), variables);
}

TEST_F(SaveFormatTest, NothingIsLostOfWhatDoesNotFitTheRules) {
    const auto save = FullGame::Make();
    // Seven creatures in the party, and an item of which the bag has two rows.
    while (save->party.units.size() < 7) save->party.units.push_back(Unit::Create("zirezu", 4, false));
    // Counted before writing, so that the seventh creature shows up as one more: reading keeps six
    // in the party and moves the other to the boxes.
    const int32_t stored = save->storage.CountUnits();
    std::string bytes = FullGame::Write(*save);
    const std::string potions = Int(1001) + Int(5);
    const size_t ethers = bytes.find(Int(1002) + Int(3));
    ASSERT_NE(ethers, std::string::npos);
    // Both rows are eight bytes long, so nothing after them moves. The bag now lists item 1001
    // twice with 5 each, which reading must add up to 10 instead of keeping one row.
    bytes.replace(ethers, potions.size(), potions);

    const auto read = FullGame::Read(bytes);
    ASSERT_FALSE(read->HasErrors());
    EXPECT_EQ(read->party.units.size(), 6u);
    EXPECT_EQ(read->storage.CountUnits(), stored + 1);
    EXPECT_EQ(read->inventory.GetQuantity("potion"), 10);
}
