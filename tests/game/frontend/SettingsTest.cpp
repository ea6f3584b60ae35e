/*
 * Opens the settings through the real menu and checks the entries, saving, loading, the checkpoint
 * and full screen. Stories go to a folder that belongs to this process. Most tests enter a panel
 * by its tag, answer with buttons and compare the question on show with the game's own strings, so
 * they do not depend on the wording. Open must come first, because the settings belong to the menu
 * it spawns and end with it.
 */
#include <unistd.h>

#include "engine/core/Files.h"
#include "game/foundation/start/FullscreenSetting.h"
#include "game/frontend/settings/UIMenuSettings.h"
#include "game/frontend/WidgetSlotData.h"
#include "game/ui/UIMenu.h"
#include "tests/FullDisk.h"
#include "tests/game/FullPacks.h"

// The settings with real slots in a folder of their own.
class SettingsTest : public FullPacks {
  protected:
    using Mode = UIMenuSettings::Mode;

    void SetUp() override {
        FullPacks::SetUp();
        Files::SetPersistentFolder(folder_);
    }
    void TearDown() override {
        FullPacks::TearDown();
        std::filesystem::remove_all(folder_);
    }

    UIMenuSettings& Open() {
        UIMenu& menu = Spawn<UIMenu>("ui-menu");
        menu.Initialize();
        menu.Show();
        Run(1);
        menu.Open(UIMenu::Settings);
        Run(0.5);
        return *menu.Owner().Collect<UIMenuSettings>().front();
    }
    // Opens a panel and waits until it listens.
    static void Enter(UIMenuSettings& settings, std::string_view entry) {
        // The entry is run by its tag, so its place in the list, which differs between editions,
        // does not matter.
        settings.RunEntry(entry);
        Run(1);
    }
    static void Choose() {
        Press("ACTION");
        Run(1);
    }
    static void ChooseYes() {
        // The question begins on "no"; Choose alone would refuse it.
        Press("DPAD-LEFT");
        Choose();
    }
    static std::string Question(const UIMenuSettings& settings) {
        // Outside the confirmation mode the answer is empty, so a question left over from before
        // cannot satisfy a test. The newest one is at the back.
        return settings.CURRENT_MODE == Mode::CONFIRMATION
                   ? World::Collect<UIConfirmation>().back()->boxLabel->GetText()
                   : "";
    }
    static std::string Bytes(int32_t slot) {
        // A missing file reads as empty.
        return Files::Read(SaveData::ComputeDataSavePathForDesktopAndMobile(slot)).value_or("");
    }

  private:
    // The process id keeps test runs that go on at the same time out of each other's files.
    const std::filesystem::path folder_ =
        std::filesystem::temp_directory_path() / ("settings-test-" + std::to_string(getpid()));
};

TEST_F(SettingsTest, EachEditionHasTheEntriesThatWorkThere) {
    const std::pair<const char*, std::vector<std::string>> editions[] = {
        {"mobile-android", {"save", "load", "sfx", "bgm", "autosave", "language", "checkpoint", "title", "voucher"}},
        {"standalone-win",
         {"save", "load", "sfx", "bgm", "autosave", "language", "checkpoint", "title", "voucher", "fullscreen",
          "exit"}},
    };
    for (const auto& [platform, expected] : editions) {
        Configuration::PLATFORM = platform;
        UIMenuSettings& settings = Open();
        std::vector<std::string> tags;
        for (const auto& entry : settings.osa_settings->Data) {
            tags.push_back(entry.tag);
            EXPECT_TRUE(entry.icon) << entry.tag;
        }
        EXPECT_EQ(tags, expected);
        // The menu goes before the platform changes, so the next edition builds its list from
        // nothing.
        settings.ui_menu->Owner().DetachAndDestroy();
        Run(0.1);
    }
}

TEST_F(SettingsTest, TheGameGoesOnInTheSlotThatItWasSavedInto) {
    UIMenuSettings& settings = Open();
    Enter(settings, "save");
    Press("DPAD-DOWN");
    Press("DPAD-DOWN");
    // Two steps down lead to the third slot, and with room for only 100 bytes the story cannot be
    // written there. The slot number must then stay at 1, or the game would go on in a slot that
    // holds nothing.
    WithRoomFor(100, Choose);
    EXPECT_EQ(Question(settings), GameStrings::Get("ui-patch-1/data", 30));
    EXPECT_EQ(SaveData::current->slotNumber, 1);
    EXPECT_FALSE(SaveData::DoesSaveDataExist(3));

    Choose();
    EXPECT_EQ(settings.CURRENT_MODE, Mode::SUBMENU_SAVE);
    // The cursor is still on the third slot. With room on the disk the same press succeeds, and
    // only now does the current story take the number 3.
    Choose();
    EXPECT_EQ(Question(settings), GameStrings::Get("ui/menu-settings", 21));
    EXPECT_EQ(SaveData::current->slotNumber, 3);
    EXPECT_EQ(SaveData::RetrieveSaveData(3)->playerName, "Ada");
}

TEST_F(SettingsTest, AStoryThatCanNotBeReadIsWrittenOverOnlyAfterTwoQuestions) {
    ASSERT_TRUE(SaveData::PerformSaveData(1, *SaveData::current));
    std::string newer = Bytes(1);
    // One changed byte at the front is enough to make the story unreadable. The altered bytes are
    // kept, to show later that a refusal leaves them alone.
    newer[0] = 62;
    ASSERT_EQ(Files::ReplaceWith(SaveData::ComputeDataSavePathForDesktopAndMobile(1), newer), "");

    UIMenuSettings& settings = Open();
    Enter(settings, "load");
    Choose();
    EXPECT_EQ(Question(settings), GameStrings::Get("ui-patch-1/data", 4));
    // This closes the message and returns to the list; nothing was loaded.
    Choose();
    EXPECT_EQ(settings.CURRENT_MODE, Mode::SUBMENU_LOAD);
    Press("BACK");
    Run(1);

    Enter(settings, "save");
    Choose();
    EXPECT_EQ(Question(settings), GameStrings::Get("ui-patch-1/data", 31));
    ChooseYes();
    EXPECT_EQ(Question(settings), GameStrings::Get("ui-patch-1/data", 33));
    // The second question is answered with "no", so the first "yes" alone must not have touched
    // the file.
    Choose();
    EXPECT_EQ(settings.CURRENT_MODE, Mode::SUBMENU_SAVE);
    EXPECT_EQ(Bytes(1), newer);

    Choose();
    // Only with "yes" to both questions is the slot written, after which it can be read again.
    ChooseYes();
    ChooseYes();
    EXPECT_FALSE(SaveData::RetrieveSaveData(1)->HasErrors());
}

TEST_F(SettingsTest, ADamagedStoryDoesNotLookLikeAnEmptySlot) {
    ASSERT_TRUE(SaveData::PerformSaveData(1, *SaveData::current));
    // Nine bytes are left, so the file exists but the story in it is cut short.
    ASSERT_EQ(Files::ReplaceWith(SaveData::ComputeDataSavePathForDesktopAndMobile(1), Bytes(1).substr(0, 9)), "");
    Enter(Open(), "save");
    const auto cards = World::Collect<WidgetSlotData>();
    // Cards count from 0 and slots from 1: the first card is the damaged story, the second an
    // empty slot.
    EXPECT_FALSE(cards[0]->boxNoData->IsActive());
    EXPECT_TRUE(cards[1]->boxNoData->IsActive());
}

TEST_F(SettingsTest, SomeMapsForbidTheWayBackToTheLastSafePlace) {
    SaveData& save = *SaveData::current;
    save.checkpointMapID = 1;
    save.checkpointX = save.checkpointY = 8;
    constexpr int32_t Village = 1, Airship = 115;
    // The checkpoint is the same for both maps, so the different answer comes from the map the
    // player stands on.
    for (const auto& [map, answer] : {std::pair{Village, 43}, std::pair{Airship, 47}}) {
        save.mapID = map;
        UIMenuSettings& settings = Open();
        Enter(settings, "checkpoint");
        EXPECT_EQ(Question(settings), UIMenuSettings::Text(answer)) << map;
        settings.ui_menu->Owner().DetachAndDestroy();
        Run(0.1);
    }
}

TEST_F(SettingsTest, FullScreenIsTurnedOnAndOffAndFoundSoNextTime) {
    Configuration::PLATFORM = "standalone-win";
    UIMenuSettings& settings = Open();
    const bool before = Screen::IsFullscreen();
    // The second round turns the setting back, so the screen ends as it was found.
    for (const bool expected : {!before, before}) {
        Enter(settings, "fullscreen");
        EXPECT_EQ(Screen::IsFullscreen(), expected);
        // Changes the screen without going through the settings. Restore can then only bring the
        // expected state back from what the entry has stored.
        Screen::SetFullscreen(!expected);
        FullscreenSetting::Restore();
        EXPECT_EQ(Screen::IsFullscreen(), expected);
    }
}
