/*
 * Plays the screen of saved games against real files in a temporary folder. SetUp stores a story
 * in slot 1 and clears the current save, so a test can tell by SaveData::current whether a story
 * was loaded. Buttons, touches and typed text are scripted, and Run lets the screen react to them.
 */
#include "engine/core/Files.h"
#include "engine/interface/Pointer.h"
#include "game/foundation/assets/GameLayouts.h"
#include "game/frontend/SharedEvening.h"
#include "game/frontend/UIData.h"
#include "tests/game/FullPacks.h"

// The screen of the saved games, with a story in the first slot.
class SaveSlotsScreenTest : public FullPacks {
  protected:
    void SetUp() override {
        // The folder is changed before anything is set up, so that no story is written among the
        // player's own.
        Files::SetPersistentFolder(folder_);
        FullPacks::SetUp();
        SaveData::PerformSaveData(1, *SaveData::current);
        SaveData::current = nullptr;
        ASSERT_TRUE(GameLayouts::BuildScene("SceneData"));
        Run(1);
    }
    void TearDown() override {
        // The base is torn down while the temporary folder still exists; only then is the old
        // folder put back and the temporary one removed.
        FullPacks::TearDown();
        Files::SetPersistentFolder(previous_);
        std::filesystem::remove_all(folder_);
    }
    // There must be a screen, and the reference ends with it: after a scene is replaced, it has to
    // be asked for again.
    static UIData& Screen() { return *World::Collect<UIData>().front(); }
    static void Hold(int card, double seconds) {
        const Object& object = World::Collect<WidgetSlotData>()[static_cast<size_t>(card)]->Owner();
        const Vec2 middle = Pointer::ToScreen(object, object.Rect().LocalBounds().Center());
        // The finger goes down on the middle of the card, stays for the given time and is lifted,
        // which may be what opens the menu; the last pause covers that.
        Input::ScriptTouch(0, middle, true);
        Run(seconds);
        Input::ScriptTouch(0, middle, false);
        Run(0.5);
    }
    static bool Shows(std::string_view text) {
        return std::ranges::any_of(World::Collect<Label>(), [text](const Label* label) {
            return label->IsActiveAndEnabled() && label->GetText() == text;
        });
    }

  private:
    // Read when the fixture is constructed, which is before SetUp changes the folder.
    const std::filesystem::path previous_ = Files::PersistentFolder();
    const std::filesystem::path folder_ = std::filesystem::temp_directory_path() / "lumoran-slots-test";
};

TEST_F(SaveSlotsScreenTest, NothingIsChosenInTheDark) {
    // The screen from SetUp has had a second to light up, so a new one is needed to press a button
    // while it is still dark.
    Screen().Owner().Destroy();
    Run(0.1);
    ASSERT_TRUE(GameLayouts::BuildScene("SceneData"));
    // One short frame is too early for the press; after a further second the same button loads the
    // story.
    Run(0.025);
    Press("ACTION");
    EXPECT_EQ(SaveData::current, nullptr);
    Run(1);
    Press("ACTION");
    EXPECT_NE(SaveData::current, nullptr);
}

TEST_F(SaveSlotsScreenTest, OnlyACardThatWasHeldForLongOffersSafeMode) {
    Hold(0, 0.2);
    EXPECT_EQ(Screen().currentMode, UIData::Mode::MOBILE_CONTEXT);
    EXPECT_FALSE(Shows("LOAD WITH SAFE MODE"));
    EXPECT_TRUE(GameLayouts::BuildScene("SceneData"));  // another one, beside the first
    World::Collect<UIData>().front()->Owner().Destroy();
    Run(1);
    // The short hold above opened the menu without this entry, so the length of the touch alone
    // makes the difference.
    Hold(0, 10.2);
    EXPECT_TRUE(Shows("LOAD WITH SAFE MODE"));
}

TEST_F(SaveSlotsScreenTest, AStoryThatHasEndedGoesOnWithItsCode) {
    std::shared_ptr<SaveData> save = SaveData::RetrieveSaveData(1);
    save->custom.active = true;
    save->custom.toggles[Custom::SETTING_ID::permadeath_and_lock_file_on_game_over] = true;
    save->custom.toggles[Custom::SETTING_ID::recorded_is_file_perma_locked] = true;
    // The screen loads from the file, so the rules that end the story have to be written there.
    SaveData::PerformSaveData(1, *save);
    // The wrong code comes first. The check at the top of the second round shows that it opened
    // nothing.
    for (const std::string& code : {std::string("1"), std::to_string(save->GeneratePermaUnlockCode())}) {
        EXPECT_EQ(SaveData::current, nullptr);
        for (const char* shoulder : {"SHOULDER-LEFT", "SHOULDER-RIGHT"}) Input::ScriptButton(shoulder, true);
        Run(10.1);
        EXPECT_EQ(Screen().currentMode, UIData::Mode::INPUT_PERMA_UNLOCK_CODE);
        // The buttons are let go before typing, so that the long hold does not go on during the
        // input.
        for (const char* shoulder : {"SHOULDER-LEFT", "SHOULDER-RIGHT"}) Input::ScriptButton(shoulder, false);
        Run(1);
        Input::ScriptText(code);
        Run(0.1);
        Input::ScriptKey("Return", true);
        Run(0.1);
        Input::ScriptKey("Return", false);
        Run(0.5);
    }
    ASSERT_NE(SaveData::current, nullptr);
    EXPECT_EQ(SaveData::current->playerName, "Ada");
}

TEST_F(SaveSlotsScreenTest, AStoryThatCannotBeReadIsNeitherPlayedNorReplaced) {
    const std::filesystem::path file = SaveData::ComputeDataSavePathForDesktopAndMobile(1);
    // Text that is no saved story makes reading fail while the file still exists.
    Files::ReplaceWith(file, "spilt ink");
    Press("ACTION");
    EXPECT_EQ(Screen().currentMode, UIData::Mode::CONFIRMATION);
    EXPECT_EQ(SaveData::current, nullptr);
    Run(1);
    Press("ACTION");
    Run(1);
    EXPECT_EQ(Screen().currentMode, UIData::Mode::NONE);
    // Closing the message must leave the file as it was, byte for byte.
    EXPECT_EQ(Files::Read(file), "spilt ink");
}

TEST_F(SaveSlotsScreenTest, TheScreenStaysDarkBetweenTwoQuestions) {
    Press("RPAD-X");
    Run(1);
    Press("DPAD-LEFT");
    Press("ACTION");
    // Twenty frames of 0.025 s cover the half second in which one question gives way to the next.
    // In each of them a question must exist and its background keep its darkness, without a dip
    // between the two.
    for (int frame = 0; frame < 20; ++frame) {
        const auto questions = World::Collect<UIConfirmation>();
        ASSERT_FALSE(questions.empty());
        EXPECT_NEAR(questions.front()->background->GetColor().a, 0.8f, 0.01f) << frame;
        Run(0.025);
    }
}

TEST_F(SaveSlotsScreenTest, WhoeverLooksIntoTheCloudStaysInTheSameEvening) {
    World::SetSceneBuilder(GameLayouts::BuildScene);
    Run(2);
    // Looked up anew at each call, so no reference is kept across the change of scene.
    const auto position = [] {
        return World::Collect<SharedEvening>().front()->Owner().Get<AudioSource>()->Position();
    };
    for (const char* scene : {"SceneMobileCloud", "SceneData"}) {
        const double before = position();
        SharedEvening::GoTo(scene, Object::Create("cards"));
        Run(0.25);
        // The music has to advance by just the time that has passed: a restart would give a
        // smaller or negative difference, a pause a smaller one.
        EXPECT_NEAR(position() - before, 0.25, 0.002) << scene;
    }
    EXPECT_EQ(Screen().fader->GetColor().a, 0);
}
