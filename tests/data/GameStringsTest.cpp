/*
 * Checks how the game's texts are found, filled in and loaded, using a small archive in memory.
 * The fixture builds a file map with two languages, mounts it and resets the shared static state,
 * because strings, depot, routines, platform and player callbacks outlive a single test. Some
 * tests load a language at once with LoadNow; others ask through SetupLanguage and run frames
 * until the loading ends. The results are then read with Get or with helpers such as GenericYES.
 * The last test needs no fixture and covers texts whose wording depends on a number.
 */
#include <gtest/gtest.h>

#include "engine/core/Background.h"
#include "engine/core/Log.h"
#include "engine/core/Routine.h"
#include "engine/core/Time.h"
#include "game/core/AssetDepot.h"
#include "game/core/Configuration.h"
#include "game/core/CountedText.h"
#include "game/core/GameStrings.h"
#include "game/core/MemoryArchive.h"
#include "game/core/Player.h"
#include "game/core/ServiceResources.h"
#include "game/core/StringFolders.h"

// Two languages with all their folders, and a few texts that matter.
class GameStringsTest : public testing::Test {
  protected:
    // Tests that set texts call this a second time, so it has to be repeatable: it overwrites the
    // same map entries and mounts a new pack before resetting the depot and the strings. The
    // languages are initialized after mounting, because their list is one of the packed files.
    void SetUp() override {
        Configuration::PLATFORM = "mobile-android";
        files["metadata/languages.json"] = R"({"english": {"strings": "en"}, "spanish": {"strings": "es"}})";
        for (const std::string language : {"en", "es"}) {
            for (const std::string_view folder : StringFolders::Names()) {
                // Each folder gets at least one file, because a folder without any is reported in
                // the log and SwitchesWhileOthersAskToo accepts no errors there.
                files["strings/" + language + "/" + std::string(folder) + "/empty.txt"] = "";
            }
            // English breaks its lines with \r\n and Spanish with \n, so both kinds are read, and
            // no \r may remain in "OK".
            files["strings/" + language + "/ui/generic.txt"] = language == "en" ? "OK\r\nYes\r\n" : "Vale\nSí\n";
        }
        files["strings/en/ui/Shop.txt"] = texts;
        files["strings/en/terminology-patch-1/ui-title.txt"] = Lines(22);
        ServiceResources::Mount(nullptr, MemoryArchive::Packs(files));
        AssetDepot::Reset();
        GameStrings::Reset();
        DatabaseLanguages::Initialize();
        Routines::Reset();
    }
    void TearDown() override {
        Player::game.Fill(usual);
        Configuration::PLATFORM = "mobile-android";
        ServiceResources::Unmount();
        AssetDepot::Reset();
    }

    static std::string Lines(int count) {
        std::string text;
        for (int i = 1; i <= count; ++i) text += "line " + std::to_string(i) + "\n";
        return text;
    }
    static void Frame() {
        // The clock moves first, then background work is delivered, then routines step, so a
        // routine can use in the same frame what has just arrived.
        Time::Advance(0.025);
        Background::Deliver();
        Routines::Step();
    }
    // Runs frames until no language loads any more.
    static void Settle() {
        while (GameStrings::IsLoading()) Frame();
    }

    std::string texts;
    MemoryArchive::FileMap files;
    // Filled in while the fixture is constructed, before SetUp: there is no player until a test
    // supplies one. What Fill returns is kept so that TearDown can put it back for the next test.
    const Player::Game usual = Player::game.Fill({.describePlayer = [] { return std::optional<Player>(); }});
};

TEST_F(GameStringsTest, FindsLinesByFileAndNumber) {
    ASSERT_TRUE(GameStrings::LoadNow("english"));
    EXPECT_EQ(GameStrings::Get("ui/generic", 1), "OK");
    EXPECT_EQ(GameStrings::Get("UI/Generic", 2), "Yes");
    EXPECT_EQ(GameStrings::Get("ui/generic", 3), "");
    // The file has three lines, since the last break leaves an empty third one. That one is a
    // real, empty text, while -1, 0 and 4 lie outside and give the sign for a missing text.
    for (const int line : {-1, 0, 4}) EXPECT_EQ(GameStrings::Get("ui/generic", line), "<?>") << line;
    EXPECT_EQ(GameStrings::Get("ui/nothing", 1), "<?>");
}

TEST_F(GameStringsTest, FillsParametersOnce) {
    texts = "[1] meets [2] and [3]\n[x] [1";
    SetUp();
    GameStrings::LoadNow("english");
    // Inserted text is not searched again: [1] becomes "[2]" and stays so, although a second
    // parameter exists. [3] has no parameter and is left standing, as is the unclosed "[1" in the
    // next line.
    EXPECT_EQ(GameStrings::Get("ui/shop", 1, "[2]", 7), "[2] meets 7 and [3]");
    EXPECT_EQ(GameStrings::Get("ui/shop", 2, "a"), "[x] [1");
}

TEST_F(GameStringsTest, ShowsTheLineOfTheEdition) {
    GameStrings::LoadNow("english");
    const std::pair<const char*, const char*> editions[] = {{"mobile-android", "line 21"},
                                                            {"mobile-ios", "line 21"},
                                                            {"standalone-osx", "line 17"},
                                                            {"console-ps4", "line 9"},
                                                            {"console-switch", "line 5"}};
    for (const auto& [edition, text] : editions) {
        Configuration::PLATFORM = edition;
        EXPECT_EQ(GameStrings::Get("terminology-patch-1/ui-title", 5), text) << edition;
        EXPECT_EQ(GameStrings::Get("terminology-patch-1/UI-title", 5), "line 5") << edition;
    }
}

TEST_F(GameStringsTest, AddressesThePlayer) {
    texts =
        "Welcome, he+++ Welcome, she \n"
        "おとこのこ+++おんなのこ\n"
        "he+++she sees\n"
        "boys}+++girls\n"
        "[Playername] [PLAYERNAME] [playername]";
    SetUp();
    GameStrings::LoadNow("english");
    // Without a player neither form can be chosen, so the whole line comes back, separator and
    // trailing space included.
    EXPECT_EQ(GameStrings::Get("ui/shop", 1), "Welcome, he+++ Welcome, she ");
    EXPECT_EQ(GameStrings::Get("ui/shop", 5), "[Playername] [PLAYERNAME] [playername]");

    Player::game.Fill({.describePlayer = [] { return std::optional<Player>({.name = "élOdie", .isMale = false}); }});
    EXPECT_EQ(GameStrings::Get("ui/shop", 1), "Welcome, she");
    EXPECT_EQ(GameStrings::Get("ui/shop", 2), "おんなのこ");
    EXPECT_EQ(GameStrings::Get("ui/shop", 3), "he+++she sees");
    EXPECT_EQ(GameStrings::Get("ui/shop", 4), "boys}+++girls");
    EXPECT_EQ(GameStrings::Get("ui/shop", 5), "Élodie ÉLODIE élodie");
    // A player without a name still decides between the forms, but the name placeholders stay as
    // they are.
    Player::game.Fill({.describePlayer = [] { return std::optional<Player>({.isMale = true}); }});
    EXPECT_EQ(GameStrings::Get("ui/shop", 1), "Welcome, he");
    EXPECT_EQ(GameStrings::Get("ui/shop", 5), "[Playername] [PLAYERNAME] [playername]");
}

TEST_F(GameStringsTest, ReplacesButtonsColoursAndSigns) {
    texts = "<color=#ffff00>Skip[button_skip]</color> [symbol_tm] [button_capture_left]";
    SetUp();
    GameStrings::LoadNow("english");
    // On mobile the skip button vanishes, while the capture button keeps its placeholder. On the
    // desktop both become keys, again without loading anew.
    EXPECT_EQ(GameStrings::Get("ui/shop", 1), "<color=#E2DF1D>Skip</color> ™ [button_capture_left]");
    Configuration::PLATFORM = "standalone-win";
    EXPECT_EQ(GameStrings::Get("ui/shop", 1), "<color=#E2DF1D>Skip(=)</color> ™ Q");
}

TEST_F(GameStringsTest, GuessesTheDevicesLanguage) {
    // The code must match as a whole, so "esx" is not Spanish. In a list the first language on
    // offer wins: "ca_ES:es" goes on to Spanish, "en_GB:es" stops at English. With no match, as
    // for "fr", English is the answer.
    const std::pair<const char*, const char*> devices[] = {
        {"es", "spanish"},  {"es-MX", "spanish"},    {"es_ES", "spanish"},   {"fr", "english"},
        {"esx", "english"}, {"ca_ES:es", "spanish"}, {"en_GB:es", "english"}};
    for (const auto& [device, language] : devices) {
        GameStrings::systemLanguage = device;
        EXPECT_EQ(GameStrings::GuessSystemLanguage()->id, language) << device;
    }
    // This is static and not touched by SetUp, so it is set back by hand for the tests that
    // follow.
    GameStrings::systemLanguage = "en";
}

// Whatever asked for the current language before must not keep its texts from being loaded.
TEST_F(GameStringsTest, LoadsTheDevicesLanguageAlthoughItIsCurrent) {
    GameStrings::systemLanguage = "es_ES";
    EXPECT_EQ(GameStrings::GetCurrentLanguage()->id, "spanish");
    // Null as the language stands for the device's own, and a null callback is allowed.
    GameStrings::SetupLanguage(nullptr, nullptr, true);
    Settle();
    EXPECT_EQ(GameStrings::GenericYES(), "Sí");
    GameStrings::systemLanguage = "en";
}

TEST_F(GameStringsTest, SwitchesWhileOthersAskToo) {
    for (const char* edition : {"mobile-android", "standalone-win"}) {
        SetUp();
        // Set after SetUp, which puts the platform back to mobile-android.
        Configuration::PLATFORM = edition;
        GameStrings::LoadNow("spanish");
        const LogCapture log;
        const int32_t before = GameStrings::updateFlag;
        std::string order;
        const auto note = [&](const char* what) {
            // The name is captured by value because the parameter is gone when the callback runs.
            // The rest is captured by reference, which holds because Settle runs the callbacks
            // before these variables end.
            return [&, what] {
                order += what;
                EXPECT_EQ(GameStrings::updateFlag, before) << edition << " " << what;
            };
        };
        GameStrings::SetupLanguage(DatabaseLanguages::Get("english"), note("a"), true);
        // The old language stays readable until the new one has arrived. The second request for
        // the same language must not swallow the first: both callbacks run, in order, and before
        // updateFlag changes.
        EXPECT_EQ(GameStrings::GenericYES(), "Sí");
        GameStrings::SetupLanguage(DatabaseLanguages::Get("english"), note("b"), false);
        Settle();
        EXPECT_EQ(order, "ab") << edition;
        EXPECT_NE(GameStrings::updateFlag, before);
        EXPECT_EQ(GameStrings::GenericYES(), "Yes");

        // The later request wins, even though it names the language that is still current while
        // Spanish is being loaded.
        GameStrings::SetupLanguage(DatabaseLanguages::Get("spanish"), nullptr, false);
        GameStrings::SetupLanguage(DatabaseLanguages::Get("english"), nullptr, true);
        Settle();
        EXPECT_EQ(GameStrings::GenericYES(), "Yes");
        EXPECT_EQ(log.Count(Log::Level::Error), 0) << edition;
    }
}

// The callback comes although folders are missing, and everything else can be read.
TEST_F(GameStringsTest, EndsALoadWithoutSomeFolders) {
    // The list of languages is missing here too, but SetUp has already initialized it, so
    // "english" is still known.
    files = {{"strings/en/ui/generic.txt", "OK"}};
    ServiceResources::Mount(nullptr, MemoryArchive::Packs(files));
    const LogCapture log;
    int calls = 0;
    GameStrings::SetupLanguage(
        DatabaseLanguages::Get("english"), [&] { ++calls; }, true);
    Settle();
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(GameStrings::GenericOK(), "OK");
    EXPECT_TRUE(log.Contains("No string folder bundle retrieved: story"));
}

TEST_F(GameStringsTest, ShowsADamagedFileInAnotherLanguage) {
    class DamagedArchive : public MemoryArchive {
        using MemoryArchive::MemoryArchive;
        // Fails for a single Spanish file, with a reason and an empty blob; each other entry is
        // read as usual.
        Blob ReadEntry(const std::string& name, uint32_t place, std::string& reason) const override {
            if (name != "strings/es/ui/generic.txt") return MemoryArchive::ReadEntry(name, place, reason);
            reason = "damaged";
            return {};
        }
    };
    ServiceResources::Mount(nullptr, {std::make_shared<DamagedArchive>(files)});
    for (const char* edition : {"mobile-android", "standalone-win"}) {
        // Without this the second edition would start with the texts the first one has loaded.
        GameStrings::Reset();
        Configuration::PLATFORM = edition;
        const LogCapture log;
        GameStrings::SetupLanguage(DatabaseLanguages::Get("spanish"), nullptr, true);
        Settle();
        EXPECT_EQ(GameStrings::GenericYES(), "Yes") << edition;
        EXPECT_TRUE(log.Contains("\"ui/generic\" are damaged in spanish and shown in english")) << edition;
    }
}

TEST_F(GameStringsTest, KeepsFrenchMarksWithTheirWord) {
    EXPECT_EQ(GameStrings::SanitizeFrenchString("Tu viens demain ?"), "Tu viens<nobr> demain ?</nobr>");
    // Nothing changes where the mark has no space before it, or where no space precedes the last
    // word, as in "Oui !".
    for (const char* text : {"", "Oui !", "Tu viens demain.", "!"}) {
        EXPECT_EQ(GameStrings::SanitizeFrenchString(text), text);
    }
    EXPECT_EQ(GameStrings::RemoveTextmeshProTags("Tu viens<nobr> demain ?</nobr>"), "Tu viens demain ?");
}

TEST(CountedTextTest, EachCountHasItsForm) {
    constexpr std::string_view Text = "[n] {item|items}, {found|lost}";
    EXPECT_EQ(CountedText::Fill(Text, "[n]", 1), "1 item, found");
    EXPECT_EQ(CountedText::Fill(Text, "[n]", 0), "0 items, lost");
    // The number 12 chooses the form, while the fourth argument is what is shown in its place.
    EXPECT_EQ(CountedText::Fill(Text, "[n]", 12, "<b>12</b>"), "<b>12</b> items, lost");
    EXPECT_EQ(CountedText::Fill("[n]こ {|", "[n]", 1), "1こ {|");
    // Digits before the colon are the last digits that take the first form: 14 ends in 4, which is
    // listed, and gives ぷん; 5 is not listed and gives ふん.
    for (const auto& [count, minutes] : {std::pair{1, "1ぷん"}, {5, "5ふん"}, {14, "14ぷん"}, {20, "20ぷん"}})
        EXPECT_EQ(CountedText::Fill("[n]{013468:ぷん|ふん}", "[n]", count), minutes);
}
