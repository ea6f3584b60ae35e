/*
 * Checks how the desktop service picks a controller type, shows or hides the mouse cursor and
 * restores the window's shape. The last two are driven by hand: a helper runs one frame of 0.025
 * seconds and then calls the service's update, since the outcome depends on how many frames have
 * passed.
 */
#include <gtest/gtest.h>

#include "engine/core/Settings.h"
#include "engine/graphics/Screen.h"
#include "game/online/platforms/ServiceSteam.h"
#include "tests/game/SmallGame.h"

namespace {

class ServiceSteamTest : public SmallGame {
  protected:
    // Scripted touches and the window size outlive a test, so they are put back for the next one.
    void TearDown() override {
        Input::Reset();
        Screen::RequestSize(1920, 1080);
        SmallGame::TearDown();
    }
};

}  // namespace

TEST_F(ServiceSteamTest, AnXboxPadWinsOverOthers) {
    using Type = ServiceSteam::ControllerType;
    const Input::Controller pads[] = {
        {"", "other"}, {"", ServiceSteam::playstationControllerIDs[2]}, {"", ServiceSteam::xboxControllerIDs[1]}};
    const Type types[] = {Type::KEYBOARD, Type::JOYSTICK_UNKNOWN, Type::PLAYSTATION, Type::XBOX};
    // Each round sees one pad more, from none to all three, and the Xbox pad wins although it
    // comes last.
    for (size_t count = 0; count < std::size(types); ++count)
        EXPECT_EQ(ServiceSteam::GetControllerType(std::span(pads, count)), types[count]);
}

TEST_F(ServiceSteamTest, TheCursorShowsWhileTheMouseIsUsed) {
    ServiceSteam::Initialize();
    float x = 0;
    const auto showsAfter = [&x](int frames, float step) {
        for (int i = 0; i < frames; ++i) {
            Input::ScriptTouch(0, {x += step, 100}, false);
            Run(0.025);
            ServiceSteam::instance->UpdateMouseCursorVisibility();
        }
        return ServiceSteam::instance->IsCursorVisible();
    };
    EXPECT_TRUE(showsAfter(30, 0));
    EXPECT_TRUE(showsAfter(5, 10));
    EXPECT_FALSE(showsAfter(15, 0)) << "still frames add up";
    EXPECT_FALSE(showsAfter(9, 0.5f)) << "a trembling hand is no move";
    EXPECT_FALSE(showsAfter(2, 10));
    EXPECT_FALSE(showsAfter(9, 0));
    EXPECT_TRUE(showsAfter(1, 10)) << "and so do moves";

    ASSERT_FALSE(showsAfter(45, 0));
    // A press without any movement is enough to bring the cursor back.
    Input::ScriptTouch(0, {x, 100}, true);
    EXPECT_TRUE(showsAfter(1, 0));
}

TEST_F(ServiceSteamTest, AWindowThatIsLeftAloneGoesBackToItsShape) {
    ServiceSteam::Initialize();
    const auto pass = [](int frames) {
        for (int i = 0; i < frames; ++i) {
            Run(0.025);
            ServiceSteam::instance->UpdateWindowResolution();
        }
    };
    Screen::RequestSize(1000, 700);
    pass(30);
    EXPECT_EQ(Screen::Size(), (Vec2{1000, 700}));
    pass(50);
    // The height stays and the width follows at 16:9, as 700 * 16 / 9 is 1244 after rounding down.
    EXPECT_EQ(Screen::Size(), (Vec2{1244, 700}));
    EXPECT_EQ(Settings::GetInt("FULLSCREEN", -1), 0);
}
