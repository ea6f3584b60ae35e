/*
 * Feeds scripted keys, pads, touches and axes into Input and checks what buttons, keys and touches
 * report frame by frame. Script calls queue events, and each Poll begins a new frame that takes
 * them in. The state is static and thus shared, so the fixture resets it before and after each
 * test.
 */
#include <gtest/gtest.h>

#include "engine/input/BusyMoment.h"
#include "engine/input/Input.h"

namespace {

class InputTest : public testing::Test {
  protected:
    void SetUp() override {
        Input::Reset();
        Input::IgnoreDevices(true);
        // K belongs to both ACTION and RPAD-A, and ACTION also has a second key; several tests
        // rely on this overlap.
        Input::SetBindings({{"ACTION", {"K", "Space"}, {}},
                            {"BACK", {"L"}, {}},
                            {"RPAD-A", {"K"}, {"b"}},
                            {"MENU", {"Return"}, {"start"}}});
    }
    void TearDown() override { Input::Reset(); }

    // Scripts one key event and begins the frame that sees it.
    static void Key(const char* name, bool down) {
        Input::ScriptKey(name, down);
        Input::Poll();
    }
};

TEST_F(InputTest, APressLastsOneFrameAndAHoldUntilTheRelease) {
    Key("K", true);
    EXPECT_TRUE(Input::Pressed("ACTION"));
    EXPECT_TRUE(Input::Pressed("RPAD-A"));
    EXPECT_TRUE(Input::Held("ACTION"));
    EXPECT_TRUE(Input::AnyPressed());
    EXPECT_FALSE(Input::Pressed("BACK"));

    Input::Poll();
    EXPECT_FALSE(Input::Pressed("ACTION"));
    EXPECT_TRUE(Input::Held("ACTION"));

    // A second key for the same button is no new press, and the button stays held until both are up.
    Key("Space", true);
    EXPECT_FALSE(Input::Pressed("ACTION"));
    Key("K", false);
    EXPECT_TRUE(Input::Held("ACTION"));
    // RPAD-A has only K, so it ends here while Space keeps ACTION held.
    EXPECT_FALSE(Input::Held("RPAD-A"));
    EXPECT_TRUE(Input::KeyReleased("K"));
    Key("Space", false);
    EXPECT_FALSE(Input::Held("ACTION"));
}

TEST_F(InputTest, APressWithinOneFrameIsNotLost) {
    Input::ScriptPad("start", true);
    Input::ScriptPad("start", false);
    // Both events wait for the same frame. The press is shown first and the release is put off to
    // the next Poll, so a quick tap counts as held for one frame.
    Input::Poll();
    EXPECT_TRUE(Input::Pressed("MENU"));
    EXPECT_TRUE(Input::Held("MENU"));
    Input::Poll();
    EXPECT_FALSE(Input::Held("MENU"));
}

TEST_F(InputTest, AConsumedPressIsGoneForEverybody) {
    Key("K", true);
    // Consuming goes through to the key: K's press disappears for RPAD-A as well, while the hold
    // goes on.
    Input::Consume("ACTION");
    EXPECT_FALSE(Input::Pressed("ACTION"));
    EXPECT_FALSE(Input::Pressed("RPAD-A"));
    EXPECT_FALSE(Input::KeyPressed("K"));
    EXPECT_TRUE(Input::Held("ACTION"));

    Key("L", true);
    // The other way round, consuming the key takes the press from the button bound to it.
    Input::ConsumeKey("L");
    EXPECT_FALSE(Input::Pressed("BACK"));
}

TEST_F(InputTest, APostponedPressWaitsUntilSomebodyListens) {
    Key("K", true);
    // The press is put off three times, and the key is already up from the second round on. Each
    // time it vanishes from the current frame and comes back with the next Poll.
    for (const bool isHeld : {true, false, false}) {
        EXPECT_TRUE(Input::Pressed("ACTION"));
        BusyMoment::PostponePresses();
        EXPECT_FALSE(Input::Pressed("ACTION"));
        Key("K", isHeld);
    }
    EXPECT_TRUE(Input::Pressed("ACTION"));
    // Not postponed this time, so the press ends like a normal one.
    Input::Poll();
    EXPECT_FALSE(Input::Pressed("ACTION"));
    EXPECT_FALSE(Input::Held("ACTION"));
}

TEST_F(InputTest, KeysReachOnlyTheFieldWhileSomeoneTypes) {
    Key("L", true);
    Input::StartTyping({});
    // L is still down, but buttons let go as soon as typing starts.
    EXPECT_FALSE(Input::Held("BACK"));

    Input::ScriptText("kl");
    Input::ScriptKey("Backspace", true);
    Key("K", true);
    EXPECT_FALSE(Input::Pressed("ACTION"));
    EXPECT_FALSE(Input::KeyPressed("K"));
    EXPECT_FALSE(Input::AnyKeyPressed());
    // Of the three events in this frame only the text and Backspace arrive as typed; the plain
    // letter key K adds nothing.
    ASSERT_EQ(Input::TypedNow().size(), 2u);
    EXPECT_EQ(Input::TypedNow()[0].text, "kl");
    EXPECT_EQ(Input::TypedNow()[1].key, "Backspace");

    // Return closes the field, and nobody takes it for the menu button afterwards.
    Key("Return", true);
    EXPECT_TRUE(Input::KeyPressed("Return"));
    Input::StopTyping();
    EXPECT_FALSE(Input::Pressed("MENU"));
    // The Return that closed the field is still down. It counts for MENU only after it has been
    // released and pressed again.
    Input::Poll();
    EXPECT_FALSE(Input::Held("MENU"));
    Key("Return", false);
    Key("Return", true);
    EXPECT_TRUE(Input::Pressed("MENU"));
}

TEST_F(InputTest, TheMouseIsAFinger) {
    Input::ScriptTouch(0, {100, 50}, true);
    Input::Poll();
    ASSERT_EQ(Input::Touches().size(), 1u);
    EXPECT_EQ(Input::Touches()[0].finger, 0);
    EXPECT_TRUE(Input::Touches()[0].began);
    EXPECT_TRUE(Input::MousePressed(0));
    EXPECT_EQ(Input::MousePosition(), (Vec2{100, 50}));

    // The release and the next press within one frame are two touches, one after the other.
    Input::ScriptTouch(0, {130, 50}, false);
    Input::ScriptTouch(0, {200, 50}, true);
    Input::Poll();
    // Only the release is shown here, still with the start of the old touch. The new press waits
    // for the next Poll.
    ASSERT_EQ(Input::Touches().size(), 1u);
    EXPECT_TRUE(Input::Touches()[0].ended);
    EXPECT_EQ(Input::Touches()[0].start, (Vec2{100, 50}));
    Input::Poll();
    ASSERT_EQ(Input::Touches().size(), 1u);
    EXPECT_TRUE(Input::Touches()[0].began);
    EXPECT_EQ(Input::Touches()[0].position, (Vec2{200, 50}));

    // A slow frame sees the mouse on its way to the next button already; the tap stays where it was.
    Input::ScriptTouch(0, {210, 50}, false);
    Input::ScriptTouch(0, {900, 500}, false);
    Input::Poll();
    ASSERT_EQ(Input::Touches().size(), 1u);
    // The move to (900, 500) came after the release, so it must not carry the ended touch along.
    EXPECT_EQ(Input::Touches()[0].position, (Vec2{210, 50}));
}

TEST_F(InputTest, FingersKeepTheirNumbers) {
    Input::ScriptTouch(7, {1, 1}, true);
    Input::ScriptTouch(9, {2, 2}, true);
    Input::Poll();
    Input::ScriptTouch(7, {1, 1}, false);
    Input::Poll();
    // The first Poll after the release still lists the touch as ended; this second one drops it.
    Input::Poll();
    ASSERT_EQ(Input::Touches().size(), 1u);
    // The finger that stays keeps its number when the earlier one goes. It doesn't move up, and it
    // doesn't take over the mouse button.
    EXPECT_EQ(Input::Touches()[0].finger, 2);
    EXPECT_FALSE(Input::MouseHeld(0));
}

TEST_F(InputTest, AxesAnswerWhatAScriptSets) {
    Input::ScriptAxis("JOYSTICK-LEFT-Y", 0.5f);
    Input::Poll();
    EXPECT_EQ(Input::Axis("JOYSTICK-LEFT-Y"), 0.5f);
    EXPECT_EQ(Input::Axis("JOYSTICK-LEFT-X"), 0);
    Input::ScriptAxis("JOYSTICK-LEFT-Y", 0);
    Input::Poll();
    EXPECT_EQ(Input::Axis("JOYSTICK-LEFT-Y"), 0);
}

}  // namespace
