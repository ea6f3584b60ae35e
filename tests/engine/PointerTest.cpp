/*
 * Checks which objects lie under a touch and what buttons, sliders and toggles make of it. The
 * fixture puts boxes on canvases in the global World; they can be hit only once
 * FrameLoop::RunFrame has started them. Pointer::AllAt then tells what lies under a point, and
 * Touches presses, moves and releases there. Several tests are about time: whether a tap counts
 * can depend on the taps before it and on what has appeared since, so the frames run between taps
 * are part of the case.
 */
#include <gtest/gtest.h>

#include <functional>
#include <string>

#include "engine/app/FrameLoop.h"
#include "engine/core/Time.h"
#include "engine/interface/Button.h"
#include "engine/interface/Pointer.h"
#include "engine/interface/Slider.h"
#include "engine/interface/Toggle.h"
#include "engine/scene/Canvas.h"
#include "engine/scene/Image.h"
#include "engine/scene/World.h"
#include "tests/engine/Touches.h"

class PointerTest : public testing::Test {
  protected:
    void SetUp() override {
        Time::Reset();
        canvas_ = &AddCanvas("canvas", 0);
    }
    void TearDown() override {
        World::Clear();
        Pointer::Reset();
    }

    // Built inactive and switched on last, so the canvas has its order and size by the time it
    // becomes active.
    static Object& AddCanvas(const char* name, int order, Object* parent = nullptr) {
        Object& object = Object::CreateInactive(name, parent);
        object.Add<Canvas>().SetOrder(order);
        object.Rect().SetSizeOffset({1000, 1000});
        object.SetActive(true);
        return object;
    }
    static Object& AddBox(const char* name, Object& parent, Vec2 position, bool isTarget = true) {
        Object& object = Object::Create(name, &parent);
        object.Rect().SetPosition(position);
        object.Add<Image>().SetTarget(isTarget);
        return object;
    }
    static std::string NamesAt(const Object& canvas, Vec2 point) {
        std::string names;
        // Keeps the order of AllAt, topmost first. A space follows each name, so the expected
        // strings end with one too.
        for (const Object* hit : Pointer::AllAt(Pointer::ToScreen(canvas, point))) names += hit->Name() + " ";
        return names;
    }

    Object* canvas_ = nullptr;
};

TEST_F(PointerTest, FindsTheTopmostFirst) {
    Object& low = AddBox("low", *canvas_, {0, 0});
    Object& nested = AddCanvas("nested", 0, canvas_);
    AddBox("inside", nested, {0, 0});
    AddBox("high", *canvas_, {20, 0});
    AddBox("deaf", *canvas_, {0, 0}, false);
    EXPECT_EQ(NamesAt(*canvas_, {0, 0}), "") << "nothing can be touched before it has started";
    FrameLoop::RunFrame(0.02);
    // What was added later lies higher: high, then inside of the nested canvas, then low. The box
    // deaf was added last of all but is no target.
    EXPECT_EQ(NamesAt(*canvas_, {0, 0}), "high inside low ");
    // Boxes are 100 wide here. This one, at 20, reaches to 70, while those at 0 end at 50.
    EXPECT_EQ(NamesAt(*canvas_, {60, 0}), "high ");
    EXPECT_EQ(NamesAt(*canvas_, {200, 0}), "");

    Object& above = AddCanvas("above", 5);
    AddBox("dialog", above, {0, 0});
    // With 9 the nested canvas leaves its place within canvas_ and passes the 5 of above, so
    // inside comes before dialog.
    nested.Get<Canvas>()->SetOrder(9);
    FrameLoop::RunFrame(0.02);
    EXPECT_EQ(NamesAt(*canvas_, {0, 0}), "inside dialog high low ");
    above.Get<Canvas>()->SetEnabled(false);
    EXPECT_EQ(NamesAt(*canvas_, {0, 0}), "inside high low ") << "what is switched off can't be seen";
    above.Get<Canvas>()->SetEnabled(true);
    // Three ways to drop out, one for each object: an untouchable canvas takes dialog away, an
    // inactive parent inside, a disabled image low. No frame has to run in between.
    above.Get<Canvas>()->SetTouchable(false);
    nested.SetActive(false);
    low.Get<Image>()->SetEnabled(false);
    EXPECT_EQ(NamesAt(*canvas_, {0, 0}), "high ");
}

TEST_F(PointerTest, GroupsAndMasksDecideToo) {
    Object& window = AddBox("window", *canvas_, {0, 0});
    AddBox("button", window, {80, 0});
    FrameLoop::RunFrame(0.02);
    EXPECT_EQ(NamesAt(*canvas_, {100, 0}), "button ");
    // The button reaches from 30 to 130 and its masked parent only to 50. So 100 no longer hits
    // it, while 40 still hits both.
    window.Add<Mask>();
    EXPECT_EQ(NamesAt(*canvas_, {100, 0}), "");
    EXPECT_EQ(NamesAt(*canvas_, {40, 0}), "button window ");

    Group& group = window.Add<Group>();
    group.SetAlpha(0);
    EXPECT_EQ(NamesAt(*canvas_, {40, 0}), "button window ") << "what can't be seen still blocks";
    // The group counts for its own object as well as for those below it, so window and button
    // vanish together.
    group.SetBlocksTouches(false);
    EXPECT_EQ(NamesAt(*canvas_, {40, 0}), "");
}

TEST_F(PointerTest, PicturesAreHitWhereTheyCanBeSeen) {
    Image& image = *AddBox("leaf", *canvas_, {0, 0}).Get<Image>();
    // The left pixel is opaque. The right one has 0x20 in all four bytes, so its alpha is 32/255,
    // about 0.13. It is hit until a limit of 0.5 is set.
    image.SetSprite(Sprite::Of(Texture::Create({2, 1, {0xffffffff, 0x20202020}}, "half")));
    FrameLoop::RunFrame(0.02);
    EXPECT_EQ(NamesAt(*canvas_, {30, 0}), "leaf ");
    image.SetHitAlpha(0.5f);
    EXPECT_EQ(NamesAt(*canvas_, {30, 0}), "");
    EXPECT_EQ(NamesAt(*canvas_, {-30, 0}), "leaf ");
}

TEST_F(PointerTest, ClicksArePressAndReleaseOnTheSameObject) {
    Object& button = AddBox("button", *canvas_, {0, 0});
    Object& other = AddBox("other", *canvas_, {200, 0});
    // It lies on top of the button and has no Button of its own, so a touch in the middle has to
    // reach the one on its parent.
    AddBox("icon", button, {0, 0});
    int clicks = 0;
    button.Add<Button>().OnClick([&] { clicks++; });
    // Adds 100 instead of 1, so that the sum would show which of the two was clicked.
    other.Add<Button>().OnClick([&] { clicks += 100; });
    const Button& first = *button.Get<Button>();
    FrameLoop::RunFrame(0.02);

    Touches touches(*canvas_);
    touches.Press({0, 0});
    EXPECT_TRUE(first.IsHeld());
    EXPECT_EQ(button.Get<Image>()->GetShade(), first.pressedColor);
    EXPECT_EQ(clicks, 0);
    touches.Release();
    EXPECT_FALSE(first.IsHeld());
    EXPECT_TRUE(first.WasTapped());
    EXPECT_EQ(clicks, 1);
    // A tap stays readable after the release until it is cleared here.
    Pointer::ClearTaps();
    EXPECT_FALSE(first.WasTapped());

    // Released elsewhere, on another button, and back on its own.
    touches.Drag({0, 0}, {0, 300});
    touches.Drag({0, 0}, {200, 0});
    EXPECT_EQ(clicks, 1);
    // The place of the release decides. Being 200 units away in between doesn't end the press, and
    // {10, 0} lies on the button again.
    touches.Press({0, 0});
    touches.Move({0, 200});
    touches.Move({10, 0});
    touches.Release();
    EXPECT_EQ(clicks, 2);
}

TEST_F(PointerTest, APressCountsWhereTheFingerCameDown) {
    Object& box = AddBox("button", *canvas_, {0, 0});
    Button& button = box.Add<Button>();
    FrameLoop::RunFrame(0.02);
    // A finger that came down and moved on within a single report: it starts on the box, but its
    // position is already 200 units beside it.
    Touch touch{.start = Pointer::ToScreen(*canvas_, {0, 0}), .began = true};
    touch.position = Pointer::ToScreen(*canvas_, {200, 0});
    touch.moved = touch.position - touch.start;
    Pointer::Dispatch(std::span(&touch, 1));
    EXPECT_TRUE(button.IsHeld());
}

TEST_F(PointerTest, NothingHappensToWhatIsForbiddenOrGone) {
    Object& box = AddBox("button", *canvas_, {0, 0});
    int clicks = 0;
    Button& button = box.Add<Button>();
    button.OnClick([&] { clicks++; });
    FrameLoop::RunFrame(0.02);
    Touches touches(*canvas_);

    button.SetInteractable(false);
    touches.Tap({0, 0});
    button.SetInteractable(true);
    // The same ban from further up: a group on the canvas counts for the button inside it.
    Group& group = canvas_->Add<Group>();
    group.SetInteractable(false);
    touches.Tap({0, 0});
    group.SetInteractable(true);
    EXPECT_EQ(clicks, 0);

    touches.Press({0, 0});
    // Losing the focus ends the hold at once, though the finger is still down.
    World::SetFocus(false);
    EXPECT_FALSE(button.IsHeld());
    touches.Release();

    // Hidden while the finger is down.
    clicks = 0;
    touches.Press({0, 0});
    box.SetActive(false);
    EXPECT_FALSE(button.IsHeld());
    touches.Release();
    box.SetActive(true);

    // Destroyed by the first of two listeners.
    button.ClearClicks();
    // The box goes while its button is still working through its listeners. The second listener
    // must not be called any more, and the next tap finds nothing there.
    button.OnClick([&] { box.Destroy(); });
    button.OnClick([&] { clicks++; });
    touches.Tap({0, 0});
    touches.Tap({0, 0});
    EXPECT_EQ(clicks, 0);
}

// Whatever the first tap has brought there: a list that opens, one that slides in, what lay below a closed window.
TEST_F(PointerTest, AHastySecondTapChoosesNothingThatTheFirstOneHasBrought) {
    // Beside is 25 units from Spot (20 across, 15 down) and thus on the same row. Elsewhere is on
    // the other row, 300 units away.
    constexpr Vec2 Spot{0, 0}, Beside{20, -15}, Elsewhere{0, 300};
    Object& list = Object::Create("list", canvas_);
    int chosen = 0;
    for (const Vec2 place : {Spot, Elsewhere}) {
        AddBox("row", list, place).Add<Button>().OnClick([&] { ++chosen; });
    }
    Object& opener = AddBox("opener", *canvas_, Spot);
    // The listener reaches this through a reference, so each round can change what the opener does
    // without adding another listener.
    std::function<void()> act;
    opener.Add<Button>().OnClick([&] { act(); });
    Touches touches(*canvas_);
    // Spreads the time over ten frames and then taps once. The count starts from 0 each time, so
    // the result tells whether this very tap has chosen one row.
    const auto tapAfter = [&](double seconds, Vec2 place) {
        for (int i = 0; i < 10; ++i) FrameLoop::RunFrame(seconds / 10);
        chosen = 0;
        touches.Tap(place);
        return chosen == 1;
    };

    struct Way {
        const char* name;
        std::function<void()> before, after;
    };
    // The third way leaves the list alone. The opener was added after it and covers the row, so
    // switching the opener off is enough.
    const Way ways[] = {
        {"opens", [&] { list.SetActive(false); }, [&] { list.SetActive(true); }},
        {"slides in", [&] { list.Rect().SetX(2000); }, [&] { list.Rect().SetX(0); }},
        {"is uncovered", [] {}, [] {}},
    };
    for (const Way& way : ways) {
        SCOPED_TRACE(way.name);
        const auto open = [&] {
            way.before();
            opener.SetActive(true);
            act = [&] {
                opener.SetActive(false);
                way.after();
            };
            // A whole second of rest keeps this tap from being taken for a hasty one itself; the
            // opener has to receive it.
            tapAfter(1, Spot);
            ASSERT_FALSE(opener.IsActive());
        };
        // The taps follow after 0.15, 0.25, 0.25 and 0.25 seconds. The first three are refused,
        // although the third comes 0.65 seconds after the opening, and the fourth counts.
        open();
        EXPECT_FALSE(tapAfter(0.15, Spot));
        EXPECT_FALSE(tapAfter(0.25, Beside)) << "nor does a third one";
        EXPECT_FALSE(tapAfter(0.25, Spot));
        EXPECT_TRUE(tapAfter(0.25, Spot)) << "whoever goes on tapping means it";
        open();
        // Only 0.1 seconds have passed, but this is far from where the opener was tapped.
        EXPECT_TRUE(tapAfter(0.1, Elsewhere));
        open();
        // One longer pause is enough: 0.35 seconds count at once where 0.25 did not.
        EXPECT_TRUE(tapAfter(0.35, Spot));
        EXPECT_TRUE(tapAfter(0.05, Spot)) << "a second tap on the same thing counts";
    }
}

// Such as the button that talks to somebody: the taps that turn his pages don't begin anew with him.
TEST_F(PointerTest, HastyTapsOnNobodyAreNotMeantForWhatComesBackAfterwards) {
    Object& box = AddBox("talk", *canvas_, {0, 0});
    int talks = 0;
    box.Add<Button>().OnClick([&] {
        ++talks;
        box.SetActive(false);
    });
    Touches touches(*canvas_);
    const auto tapAfter = [&](double seconds) {
        for (int i = 0; i < 10; ++i) FrameLoop::RunFrame(seconds / 10);
        touches.Tap({0, 0});
    };
    // The first tap talks and hides the box. The other two meet nobody, but they go on with the
    // row of quick taps, so the one after the return is refused as well.
    for (int page = 0; page < 3; ++page) tapAfter(0.12);
    box.SetActive(true);
    tapAfter(0.12);
    EXPECT_EQ(talks, 1);
    // Half a second of rest ends the row, and the same button counts again.
    tapAfter(0.5);
    EXPECT_EQ(talks, 2);
}

// Such as a page that comes out of the dark while one still taps the title.
TEST_F(PointerTest, ATapIsMeantForWhatWasThereWhenItBegan) {
    Object& card = AddBox("card", *canvas_, {0, 0});
    int chosen = 0;
    card.Add<Button>().OnClick([&] { ++chosen; });
    card.SetActive(false);
    FrameLoop::RunFrame(0.1);
    Touches touches(*canvas_);
    touches.Press({0, 0});
    // Appears under a finger that is already down. Neither the release nor the tap 0.05 seconds
    // later may choose it.
    card.SetActive(true);
    FrameLoop::RunFrame(0.05);
    touches.Release();
    FrameLoop::RunFrame(0.05);
    touches.Tap({0, 0});
    EXPECT_EQ(chosen, 0);
    // Ten frames of 0.05 seconds make the half second after which a tap on the card is meant for
    // it.
    for (int i = 0; i < 10; ++i) FrameLoop::RunFrame(0.05);
    touches.Tap({0, 0});
    EXPECT_EQ(chosen, 1);
}

TEST_F(PointerTest, QuickTapsOnNeighboursAllCount) {
    std::string typed;
    for (const char letter : {'a', 'b', 'c'}) {
        // Keys stand 60 apart and are 50 wide, so a gap of 10 keeps each tap on one key.
        Object& key = AddBox("key", *canvas_, {static_cast<float>(letter - 'a') * 60, 0});
        key.Rect().SetSize({50, 50});
        key.Add<Button>().OnClick([&typed, letter] { typed += letter; });
    }
    Touches touches(*canvas_);
    // Only 0.06 seconds lie between taps, yet none is dropped. The double c covers the same key
    // twice in a row.
    for (const char letter : std::string("abccba")) {
        for (int i = 0; i < 3; ++i) FrameLoop::RunFrame(0.02);
        touches.Tap({static_cast<float>(letter - 'a') * 60, 0});
    }
    EXPECT_EQ(typed, "abccba");
}

TEST_F(PointerTest, SlidersFollowTheFinger) {
    Object& box = AddBox("slider", *canvas_, {0, 0});
    Object& handle = AddBox("handle", box, {0, 0});
    Slider& slider = box.Add<Slider>();
    slider.max = 10;
    slider.wholeNumbers = true;
    slider.handle = &handle;
    std::string heard;
    slider.OnChange([&](float value) { heard += std::to_string(static_cast<int>(value)) + " "; });
    FrameLoop::RunFrame(0.02);
    Touches touches(*canvas_);
    // The box is 100 wide for values from 0 to 10. At -20 it gives (50 - 20) / 10 = 3; -18 gives
    // 3.2, which rounds to 3 again and isn't heard; 11 gives 6.1, so 6; 400 is held at 10.
    touches.Press({-20, 0});
    touches.Move({-18, 0});
    touches.Move({11, 0});
    touches.Move({400, 0});
    touches.Release();
    EXPECT_EQ(heard, "3 6 10 ");

    slider.SetValueSilently(4.4f);
    EXPECT_EQ(slider.Value(), 4);
    // A value of 4 out of 10 is 40 of 100 units from the left end, so 10 left of the middle.
    EXPECT_FLOAT_EQ(handle.Rect().WorldPosition().x, box.Rect().WorldPosition().x - 10);
    // Rounds to the 4 it already has and is not reported. The -3 after it is held at 0, which is a
    // change.
    slider.SetValue(4.2f);
    slider.SetValue(-3);
    EXPECT_EQ(heard, "3 6 10 0 ");
}

TEST_F(PointerTest, TogglesTurnOver) {
    Object& box = AddBox("toggle", *canvas_, {0, 0});
    Object& mark = AddBox("mark", box, {0, 0});
    Toggle& toggle = box.Add<Toggle>();
    toggle.mark = &mark;
    // Starts from off without a report, so that the tap has to turn it on.
    toggle.SetSilently(false);
    int changes = 0;
    toggle.OnChange([&](bool) { changes++; });
    FrameLoop::RunFrame(0.02);
    Touches(*canvas_).Tap({0, 0});
    EXPECT_TRUE(toggle.IsOn());
    EXPECT_TRUE(mark.IsActive());
    // It is on already, so this changes nothing. The silent call moves the mark but isn't counted,
    // which leaves one change, from the tap.
    toggle.Set(true);
    toggle.SetSilently(false);
    EXPECT_FALSE(mark.IsActive());
    EXPECT_EQ(changes, 1);
}

TEST_F(PointerTest, NothingOfASceneIsClickedOnceItIsLeft) {
    int clicks = 0;
    Button& leave = AddBox("leave", *canvas_, {0, 0}).Add<Button>();
    Button& other = AddBox("other", *canvas_, {200, 0}).Add<Button>();
    // Added before the counting listener, so leaving the scene has to stop the rest of this
    // button's own listeners as well as the click on the other one.
    leave.OnClick([] { World::Load("next"); });
    for (Button* button : {&leave, &other}) button->OnClick([&] { ++clicks; });
    leave.Click();
    other.Click();
    EXPECT_EQ(clicks, 0);
    EXPECT_FALSE(other.WasTapped());
}
