/*
 * Puts the settings store through its round trip in a folder of its own below the temporary one,
 * named after the process so that parallel runs stay apart. Settings and Files are static, so the
 * fixture points Files at that folder and reloads before a test begins. Tests change values
 * between Save and Reload to tell what is in memory from what is on disk. The later ones write
 * broken JSON straight to settings.json, then check which entries Reload rescues and that the
 * damaged bytes stay in the file or beside it as settings.json.damaged.
 */
#include <gtest/gtest.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <fstream>

#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Settings.h"
#include "tests/FullDisk.h"

namespace {

namespace fs = std::filesystem;

class SettingsTest : public testing::Test {
  protected:
    // Without the Reload, values that an earlier test left in memory would show up in this one.
    SettingsTest() {
        Files::SetPersistentFolder(folder);
        Settings::Reload();
    }
    ~SettingsTest() override { fs::remove_all(folder); }

    const fs::path folder = fs::temp_directory_path() / ("settings-test-" + std::to_string(getpid()));
    // Built from folder, so it has to be declared after it: members are initialised in the order
    // of their declaration.
    const fs::path file = folder / "settings.json";
};

}  // namespace

TEST_F(SettingsTest, RemembersWhatWasSaved) {
    EXPECT_EQ(Settings::GetText("account", "<none>"), "<none>");
    EXPECT_TRUE(Settings::GetBool("postprocessing_enabled", true));
    Settings::SetText("account", "Ada \"é\"\n");
    Settings::SetInt("boots", -3);
    Settings::SetBool("debugger", true);
    EXPECT_TRUE(Settings::Save());
    // Neither this change nor the removal is saved. Reload must drop both: boots goes back from 4
    // to -3, and debugger is there again.
    Settings::SetInt("boots", 4);
    Settings::Remove("debugger");
    Settings::Reload();

    EXPECT_EQ(Settings::GetText("account"), "Ada \"é\"\n");
    EXPECT_EQ(Settings::GetInt("boots"), -3);
    EXPECT_TRUE(Settings::GetBool("debugger"));
    // The entry exists but holds text, so the fallback of 7 comes back.
    EXPECT_EQ(Settings::GetInt("account", 7), 7);
    Settings::Remove("account");
    EXPECT_TRUE(Settings::Save());
    Settings::Reload();
    EXPECT_FALSE(Settings::Has("account"));

    struct stat info;
    ASSERT_EQ(stat(file.c_str(), &info), 0);
    EXPECT_EQ(info.st_mode & 0777, 0600u);
}

TEST_F(SettingsTest, AFailedSaveIsToldAndTriedAgain) {
    Settings::SetInt("boots", 1);
    EXPECT_TRUE(Settings::Save());
    Settings::SetInt("boots", 2);
    // /dev/null is no folder, so no file can be made beneath it, whoever runs the test.
    Files::SetPersistentFolder("/dev/null");
    {
        LogCapture log;
        EXPECT_FALSE(Settings::Save());
        EXPECT_EQ(log.Count(Log::Level::Error), 1);
    }
    Files::SetPersistentFolder(folder);
    // Nothing was set since the failure. Save must still know that boots 2 is waiting to be
    // written, or the file would keep the 1.
    EXPECT_TRUE(Settings::Save());
    Settings::Reload();
    EXPECT_EQ(Settings::GetInt("boots"), 2);
}

TEST_F(SettingsTest, EachDamagedFileIsKept) {
    const LogCapture log;
    const fs::path damaged = file.string() + ".damaged";
    const std::string whole = R"({"mobile-iaps-log": "[{\"product\": 1}]", "boots": 12, "debugger": false})";
    // A fixed seed gives the same thousand texts on each run, so a failure can be repeated.
    Random random(1);
    for (int i = 0; i < 1000; ++i) {
        std::string text = whole.substr(0, random.Int(0, 2) == 0 ? random.Int(0, 70) : whole.size());
        for (int changes = random.Int(0, 3); changes > 0 && !text.empty(); --changes) {
            text[random.Int(0, static_cast<int32_t>(text.size()))] = static_cast<char>(random.Int(0, 256));
        }
        fs::remove(file);
        // A copy left by the round before would be read in place of this round's file.
        fs::remove(damaged);
        std::ofstream(file) << text;
        Settings::Reload();
        // Some texts are still good JSON and stay where they are. Either way the bytes must be
        // found again unchanged.
        ASSERT_EQ(Files::Read(fs::exists(damaged) ? damaged : file), text);
    }
    fs::remove(damaged);
    // The first is good JSON but no object, the second is cut off. They are set aside one after
    // the other, and the second gets "-2" so that it doesn't overwrite the first.
    for (const char* text : {"[]", "{"}) {
        ASSERT_EQ(Files::ReplaceWith(file, text), "");
        Settings::Reload();
        EXPECT_FALSE(Settings::Has("boots"));
    }
    EXPECT_EQ(Files::Read(damaged), "[]");
    EXPECT_EQ(Files::Read(damaged.string() + "-2"), "{");
    Settings::SetInt("boots", 1);
    EXPECT_TRUE(Settings::Save());
}

// A console keeps its stories there. No damage to one makes the others look as if they had never been.
TEST_F(SettingsTest, OfADamagedFileAllGoesOnThatCanBeRead) {
    const LogCapture log;
    const std::string keys[] = {"data-1", "data-2", "data-3"};
    for (const std::string& key : keys) Settings::SetText(key, key + "==");
    // The text has something in it that looks like an entry. If damage upsets the quotes around
    // it, data-4 still must not become a setting.
    Settings::SetText("log", "[{\"data-4\": \"a\", \"b\": 1}]");
    Settings::SetInt("volume", 3);
    ASSERT_TRUE(Settings::Save());
    const std::string whole = Files::Read(file).value();
    const fs::path damaged = file.string() + ".damaged";
    for (size_t at = 0; at < whole.size(); ++at) {
        SCOPED_TRACE(at);
        std::string text = whole;
        // Five kinds of damage take turns: at position 7 it is 7 % 5 = 2, the backslash. The
        // length is given because the first one is a zero byte, which would otherwise end the
        // text.
        text[at] = std::string_view("\0\"\\{\xff", 5)[at % 5];
        std::ofstream(file) << text;
        Settings::Reload();
        const auto isWhole = [](const std::string& key) { return Settings::GetText(key) == key + "=="; };
        // One changed byte touches one entry at most, so two of the three must keep both name and
        // value.
        EXPECT_GE(std::ranges::count_if(keys, isWhole), 2);
        // Damage to a name is another thing.
        const auto isNamed = [&text](const std::string& key) { return text.find(key + "\":") != text.npos; };
        EXPECT_GE(std::ranges::count_if(keys, &Settings::Has), std::ranges::count_if(keys, isNamed));
        EXPECT_FALSE(Settings::Has("data-4"));
        fs::remove(damaged);
    }
    // What was rescued is written properly.
    Settings::Reload();
    EXPECT_FALSE(fs::exists(damaged));
    EXPECT_EQ(Settings::GetInt("volume"), 3);
}

TEST_F(SettingsTest, ADamagedFileStaysWhereNothingCanTakeItsPlace) {
    const LogCapture log;
    const std::string text = R"({"boots": 3, "data-1": "AAA)";
    std::ofstream(file) << text;
    WithRoomFor(0, [] {
        for (const char* when : {"first", "again"}) {
            // The second round reads what the first left behind, so a failed replacement may
            // neither empty nor move the file.
            Settings::Reload();
            EXPECT_EQ(Settings::GetInt("boots"), 3) << when;
        }
    });
    EXPECT_EQ(Files::Read(file), text);
    Settings::Reload();
    EXPECT_EQ(Settings::GetInt("boots"), 3);
    EXPECT_EQ(Files::Read(file.string() + ".damaged"), text);
    // The two failed attempts left no copy behind, or this one would have needed the next free
    // name.
    EXPECT_FALSE(fs::exists(file.string() + ".damaged-2"));
}

TEST_F(SettingsTest, WhoIsKilledWhileADamagedFileIsReplacedFindsItAgain) {
    const LogCapture log;
    std::ofstream(file) << R"({"boots": 3, "data-1": "AAA)";
    const auto reload = [] {
        // With the default action, a write beyond the size limit ends the process at once instead
        // of returning an error.
        std::signal(SIGXFSZ, SIG_DFL);
        Settings::Reload();
    };
    // The reload runs in a child process, which dies of the signal. The folder is shared, so the
    // parent then reads whatever the child left there.
    EXPECT_EXIT(WithRoomFor(0, reload), testing::KilledBySignal(SIGXFSZ), "");
    Settings::Reload();
    EXPECT_EQ(Settings::GetInt("boots"), 3);
}
