/*
 * Plays small tour scripts against a scene of labels and checks what they report. Play writes the
 * script to a temporary folder, lets Tour read and start it, runs frames until it ends or fails,
 * and returns the failure text, which is empty on success. Tour, World and Input are shared by the
 * whole program, so the fixture resets them before and after each test.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/app/FrameLoop.h"
#include "engine/app/ScreenReader.h"
#include "engine/app/Tour.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "engine/interface/Pointer.h"
#include "engine/scene/Canvas.h"
#include "engine/scene/World.h"
#include "engine/text/Label.h"

namespace {

class TourTest : public testing::Test {
  protected:
    TourTest() {
        std::filesystem::create_directories(folder_);
        World::Clear();
        Input::Reset();
        Input::SetBindings({{"ACTION", {"K"}, {}}});
        Screen::RequestSize(1920, 1080);
        RegisterTourSteps();
    }
    ~TourTest() override {
        Tour::Reset();
        World::Clear();
        Input::Reset();
        std::filesystem::remove_all(folder_);
    }

    // The stream is a temporary and closes at the end of the statement, so the file is complete
    // before a tour reads it.
    void Write(const char* name, const std::string& text) { std::ofstream(folder_ / name) << text; }

    // Why it failed; empty when it came to its end.
    std::string Play(const std::string& text) {
        Write("main.tour", text);
        if (Tour::Read((folder_ / "main.tour").string())) {
            Tour::Start();
            // 5000 frames of 1/60 second are about 83 seconds of tour time, more than the minute
            // an until may wait.
            for (int frame = 0; frame < 5000 && !Tour::HasEnded() && Tour::Failure().empty(); ++frame)
                FrameLoop::RunFrame(1.0 / 60);
        }
        // Copied before Reset, which makes Tour ready for the next Play in the same test.
        const std::string failure = Tour::Failure();
        Tour::Reset();
        return failure;
    }

    static Label& Show(const char* name, const char* text, Vec2 position) {
        // The static outlives a test but the object doesn't: once World::Clear has removed it, the
        // Ref tests as false and a new canvas is made.
        static Ref<Object> root;
        if (!root) {
            root = &Object::Create("root");
            root->Add<Canvas>();
        }
        Object& object = Object::Create(name, root.Get());
        object.Rect().SetPosition(position);
        object.Rect().SetSize({200, 50});
        Label& label = object.Add<Label>();
        label.SetText(text);
        return label;
    }

    std::filesystem::path folder_ = std::filesystem::temp_directory_path() / "lumoran-tour-test";
};

TEST_F(TourTest, ReadsTheScreen) {
    Show("lower", "Second <b>line</b>", {0, -100});
    Show("upper", "First", {100, 100});
    Show("hidden", "Nobody sees this", {0, 0}).SetAlpha(0);
    Show("outside", "Far away", {5000, 0});
    FrameLoop::RunFrame(0.02);
    const auto texts = ScreenReader::Texts();
    ASSERT_EQ(texts.size(), 2u);
    EXPECT_EQ(texts[0].text, "First");
    // The middle of the 1920 by 1080 screen, (960, 540), plus the label's (100, 100). The upper
    // text comes first although it was created second.
    EXPECT_EQ(texts[0].place, (Vec2{1060, 640}));
    EXPECT_EQ(texts[1].text, "Second line");

    // Part of a text is enough for a match, tags don't count, and a word without quotes is the
    // name of an object.
    EXPECT_EQ(Play("expect \"line\"\nrefuse \"Nobody\"  # a comment\nuntil \"First\"\nuntil upper\n"), "");
    const std::string failure = Play("wait 0.1\n\nexpect \"Third\"\n");
    EXPECT_NE(failure.find("main.tour:3: expect: \"Third\" is not shown"), failure.npos) << failure;
    EXPECT_NE(failure.find("\"Second line\""), failure.npos) << failure;
}

TEST_F(TourTest, WaitsAMinuteAtMost) {
    const double before = Time::Now();
    EXPECT_NE(Play("until SceneTitle").find("did not appear within a minute"), std::string::npos);
    EXPECT_NEAR(Time::Now() - before, 60, 1);
}

TEST_F(TourTest, ActsThroughTheDevicesOwnRoads) {
    class Watcher : public Component {
      public:
        void Update() override {
            presses += Input::Pressed("ACTION");
            for (const Touch& touch : Input::Touches()) touched = touch.position;
        }
        int presses = 0;
        Vec2 touched;
    };
    Watcher& watcher = Object::Create("watcher").Add<Watcher>();
    // Three presses of the button and one of K, which the fixture binds to ACTION, make the four
    // below.
    EXPECT_EQ(Play("press ACTION 3\nkey K\ntap 960 540"), "");
    EXPECT_EQ(watcher.presses, 4);
    EXPECT_EQ(watcher.touched, (Vec2{960, 540}));
    EXPECT_NE(Play("press NOTHING").find("there is no button NOTHING"), std::string::npos);
    EXPECT_NE(Play("type Ada").find("no text field has the focus"), std::string::npos);
}

TEST_F(TourTest, FailsOnErrorsInTheLogUnlessTheyAreAllowed) {
    // The step has to survive the Reset at the end of the first Play, as the second one uses it
    // again.
    Tour::AddStep("complain", "complain TEXT", [](const TourLine& line) { Log::Error(line.Text(0)); });
    EXPECT_NE(Play("complain \"the disk is full\"\nwait 1").find("unexpected error: the disk is full"),
              std::string::npos);
    EXPECT_EQ(Play("allow error \"disk\"\ncomplain \"the disk is full\"\nwait 1"), "");
}

TEST_F(TourTest, FailsOnTextsWithGaps) {
    Label& label = Show("words", "A picture by number: <sprite=0>", {0, 0});
    EXPECT_EQ(Play("wait 2"), "");
    // In turn an unknown character, a placeholder nobody filled and a sprite name that doesn't
    // exist.
    for (const char* text : {"Hello <?>", "Hello [name]", "Hold <sprite=button-nowhere>"}) {
        label.SetText(text);
        EXPECT_NE(Play("wait 2"), "") << text;
    }
}

TEST_F(TourTest, IncludesOtherFiles) {
    Write("part.steps", "wait 0.1\nstumble\n");
    // The failure names the included file and its own line, not the line of the include.
    EXPECT_NE(Play("include part.steps").find("part.steps:2: there is no step stumble"), std::string::npos);
    EXPECT_NE(Play("include main.tour").find("includes itself"), std::string::npos);
    EXPECT_NE(Play("include nowhere").find("can't be read"), std::string::npos);
}

}  // namespace
