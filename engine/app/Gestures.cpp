/*
 * Plays input by script, as coroutines: each gesture sends a device its down and its up through
 * Input's Script functions, with frames awaited in between, and then waits until the result can be
 * seen. Fumble strings such gestures together by dice, picking from a table of small functions
 * until its time is over. The pace is shared by all of them and lengthens presses and taps, also
 * the tap that ends a drag.
 */
#include "engine/app/Gestures.h"

#include <vector>

#include "engine/app/Application.h"
#include "engine/app/ScreenReader.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/graphics/Screen.h"
#include "engine/input/Input.h"
#include "engine/interface/Button.h"
#include "engine/scene/World.h"

namespace {

double pace = 0;

// A generator of its own, so that fumbling doesn't change what the game rolls.
Random& FumblingDice() {
    static Random dice(static_cast<int32_t>(Application::GetOptions().seed.value_or(1)));
    return dice;
}

// The list must not be empty, so callers check those that could be. The index is in range only
// because Int leaves out its upper end.
template <class List>
auto AnyOf(const List& list) {
    return list[static_cast<size_t>(FumblingDice().Int(0, static_cast<int32_t>(std::size(list))))];
}

Vec2 AnyPixel() {
    const float x = FumblingDice().Float(0, Screen::Size().x);
    return {x, FumblingDice().Float(0, Screen::Size().y)};
}

std::string AnyButton() {
    const std::vector<std::string> names = Input::ButtonNames();
    return names.empty() ? "" : AnyOf(names);
}

Routine PressAny() {
    return Gestures::Press(Input::ScriptButton, AnyButton());
}

Routine PressCommonKey() {
    constexpr const char* Keys[] = {"Space", "Space", "Return", "Escape", "Up", "Down", "Left", "Right"};
    return Gestures::Press(Input::ScriptKey, AnyOf(Keys));
}

// Two in one frame find what one after the other doesn't.
Routine PressTwo() {
    const std::string first = AnyButton();
    Input::ScriptButton(first, true);
    Routine second = FumblingDice().Int(0, 2) == 0 ? PressAny() : Gestures::Tap(AnyPixel());
    co_await second;
    Input::ScriptButton(first, false);
}

Routine HoldAny() {
    constexpr const char* Keys[] = {"Up", "Down", "Left", "Right"};
    const char* key = AnyOf(Keys);
    return Gestures::Hold(Input::ScriptKey, key, FumblingDice().Float(0.1f, 1.2f));
}

Routine TapAnywhere() {
    return Gestures::Tap(AnyPixel());
}

Routine TapAnyButton() {
    const std::vector<Button*> buttons = World::Collect<Button>();
    return Gestures::Tap(buttons.empty() ? AnyPixel() : ScreenReader::MiddleOf(AnyOf(buttons)->Owner()));
}

Routine DragAnywhere() {
    const Vec2 from = AnyPixel(), to = AnyPixel();
    return Gestures::Drag(from, to, FumblingDice().Float(0.05f, 0.5f));
}

Routine TypeOrPause() {
    constexpr const char* Texts[] = {"a", "Ada", " ", "7", "<b>", "<size=900%>", "ñ", "ねこ", "{}", "a@b.c", "+++"};
    if (Input::IsTyping()) Input::ScriptText(AnyOf(Texts));
    co_await Seconds(FumblingDice().Float(0.02f, 0.5f));
}

// What is named twice is done twice as often.
constexpr Routine (*FumblingMoves[])() = {PressAny,     PressAny,     PressCommonKey, PressCommonKey,
                                          PressTwo,     HoldAny,      TapAnywhere,    TapAnyButton,
                                          TapAnyButton, DragAnywhere, TypeOrPause};

}  // namespace

// The name is taken by value: the coroutine still needs it in later frames, when the caller's
// string may be gone.
Routine Gestures::Press(Device device, std::string name, int times) {
    for (int i = 0; i < times; ++i) {
        device(name, true);
        co_await NextFrame();
        device(name, false);
        co_await NextFrame();
        if (pace > 0) co_await Seconds(pace);
    }
    // The loop has already waited one frame since the last release, so one less is needed here.
    co_await Frames(FramesToShow - 1);
}

Routine Gestures::Hold(Device device, std::string name, double seconds) {
    device(name, true);
    co_await Seconds(seconds);
    device(name, false);
    co_await Frames(FramesToShow);
}

Routine Gestures::Tap(Vec2 pixel) {
    Input::ScriptTouch(Finger, pixel, true);
    co_await NextFrame();
    Input::ScriptTouch(Finger, pixel, false);
    co_await Frames(FramesToShow);
    if (pace > 0) co_await Seconds(pace);
}

Routine Gestures::Drag(Vec2 fromPixel, Vec2 toPixel, double seconds) {
    const double start = Time::Now();
    // The place follows the clock and not the count of frames: 0.1 seconds into a drag of 0.5,
    // part is 0.2 and the finger a fifth of the way along.
    for (double part = 0; part < 1; part = (Time::Now() - start) / seconds) {
        Input::ScriptTouch(Finger, Lerp(fromPixel, toPixel, static_cast<float>(part)), true);
        co_await NextFrame();
    }
    // The loop ends before it has touched the goal itself. The tap puts the finger exactly there
    // for a frame and then lifts it.
    Routine release = Tap(toPixel);
    co_await release;
}

void Gestures::SetPace(double seconds) {
    pace = seconds;
}

Routine Gestures::Fumble(double seconds) {
    // The time is only looked at between moves, so the last one is always finished, with its
    // buttons and finger up again, even if that takes longer.
    for (const double end = Time::Now() + seconds; Time::Now() < end;) {
        Routine move = AnyOf(FumblingMoves)();
        co_await move;
    }
}
