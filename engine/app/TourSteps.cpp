/*
 * Holds the engine's own steps for tours and adds them to Tour under the names used in the file.
 * Steps that need frames are routines with their own copy of the line; the others are plain
 * functions that are done at once. Both take their words from the line, act through Input,
 * Gestures and the ScreenReader, and throw TourFailure when they can't do their work.
 * RegisterTourSteps() has to run before Tour::Start(), which refuses a tour with unknown steps.
 */
#include <SDL2/SDL.h>

#include <algorithm>
#include <cstdio>

#include "engine/app/Application.h"
#include "engine/app/Gestures.h"
#include "engine/app/ScreenCopies.h"
#include "engine/app/ScreenReader.h"
#include "engine/app/Tour.h"
#include "engine/audio/AudioDevice.h"
#include "engine/core/Background.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/Window.h"
#include "engine/input/Input.h"
#include "engine/input/PrintedKeys.h"
#include "engine/interface/Pointer.h"
#include "engine/scene/World.h"
#include "engine/tween/Tween.h"

namespace {

// In seconds. The messages in Settle() and WaitUntil() speak of a minute, so they change with it.
constexpr double LongestWait = 60;
constexpr double LongestWaitForSound = 1;

// Adds what is shown to the message. As it never returns, callers may use a pointer after their
// null check without an else.
[[noreturn]] void FailStep(const std::string& message) {
    throw TourFailure(message + "; " + ScreenReader::Describe());
}

// ---- Time

Routine Wait(TourLine line) {
    co_await Seconds(line.Number(0));
}

Routine Settle(TourLine) {
    const double end = Time::Now() + LongestWait;
    // One frame passes before the first look, so that what the last step set off can begin.
    co_await NextFrame();
    // All three must be quiet in the same frame. Only finite tweens are asked about, as waiting
    // for an endless one would always run into the time limit.
    while (Tween::AnyFinite() || World::IsLoading() || !Background::IsIdle()) {
        if (Time::Now() > end) FailStep("something still moves or loads after a minute");
        co_await NextFrame();
    }
}

Routine WaitUntil(TourLine line) {
    const std::string& wanted = line.Text(0);
    // Quotation marks choose what is looked for: until "Play" waits for a label, until Play for a
    // scene, class, template or object of that name.
    const bool isText = line.words[0].isQuoted;
    const double end = Time::Now() + LongestWait;
    while (isText ? ScreenReader::FindText(wanted) == nullptr : !ScreenReader::IsThere(wanted)) {
        if (Time::Now() > end) FailStep(fmt::format("{} did not appear within a minute", wanted));
        co_await NextFrame();
    }
    co_await NextFrame();  // in its place as well
}

// ---- Buttons, keys and controllers

const std::string& ButtonOf(const TourLine& line, size_t word = 0) {
    const std::vector<std::string> known = Input::ButtonNames();
    const std::string& name = line.Text(word);
    if (std::ranges::find(known, name) == known.end())
        throw TourFailure(fmt::format("there is no button {}; there are {}", name, Text::Join(known, ", ")));
    // Refers to the word in the line, not to the list of known names, which is gone after the
    // return; the line has to outlive it.
    return name;
}

Routine PressButton(TourLine line) {
    Routine pressing = Gestures::Press(Input::ScriptButton, ButtonOf(line), line.Integer(1, 1));
    co_await pressing;
}

Routine PressKey(TourLine line) {
    const SDL_Keycode key = SDL_GetKeyFromName(line.Text(0).c_str());
    if (key == SDLK_UNKNOWN) throw TourFailure("there is no key " + line.Text(0));
    // SDL finds keys in any case; asking it for the name again gives its own spelling, so "escape"
    // is passed on as "Escape".
    Routine pressing = Gestures::Press(Input::ScriptKey, SDL_GetKeyName(key), line.Integer(1, 1));
    co_await pressing;
}

Routine PressPad(TourLine line) {
    const std::string part = Text::LowerAscii(line.Text(0));
    // A part may be a button, such as "a", or an axis, such as "lefttrigger"; only a name that is
    // neither is refused.
    if (SDL_GameControllerGetButtonFromString(part.c_str()) == SDL_CONTROLLER_BUTTON_INVALID &&
        SDL_GameControllerGetAxisFromString(part.c_str()) == SDL_CONTROLLER_AXIS_INVALID)
        throw TourFailure("controllers have no " + part);
    Routine pressing = Gestures::Press(Input::ScriptPad, part, line.Integer(1, 1));
    co_await pressing;
}

void TakeDevice(const TourLine& line) {
    using enum Input::Device;
    constexpr std::pair<std::string_view, Input::Device> Devices[] = {
        {"keyboard", Keyboard}, {"xbox", Xbox}, {"playstation", PlayStation}, {"switch", Switch}, {"none", None}};
    const auto* found = std::ranges::find(Devices, line.Text(0), &std::pair<std::string_view, Input::Device>::first);
    // An unknown device fails before the printed keys are changed.
    if (found == std::end(Devices)) throw TourFailure("there is no device " + line.Text(0));
    if (line.words.size() > 1) PrintedKeys::Pretend(line.Text(1));
    Input::ScriptDevice(found->second);
}

Routine PushStick(TourLine line) {
    Input::ScriptAxis("JOYSTICK-LEFT-X", static_cast<float>(line.Number(0)));
    Input::ScriptAxis("JOYSTICK-LEFT-Y", static_cast<float>(line.Number(1)));
    co_await Seconds(line.Number(2, 0.1));
    // An axis keeps its value until it is set again, so without this the stick would stay pushed
    // in later steps.
    for (const char* axis : {"JOYSTICK-LEFT-X", "JOYSTICK-LEFT-Y"}) Input::ScriptAxis(axis, 0);
    co_await Frames(Gestures::FramesToShow);
}

Routine HoldButton(TourLine line) {
    Routine holding = Gestures::Hold(Input::ScriptButton, ButtonOf(line), line.Number(1));
    co_await holding;
}

Routine HoldChord(TourLine line) {
    std::vector<std::string> others;
    // In "chord A 0.5 B C" words 0 and 1 are what HoldButton() reads from the same line, so the
    // others start at 2. Their names are checked before the first of them goes down.
    for (size_t i = 2; i < line.words.size(); ++i) others.push_back(ButtonOf(line, i));
    for (const std::string& button : others) Input::ScriptButton(button, true);
    // The other buttons are down before this one and are let go after it, so they frame the whole
    // hold.
    Routine holding = HoldButton(line);
    co_await holding;
    for (const std::string& button : others) Input::ScriptButton(button, false);
}

// ---- Touches and typing

// Whether a touch there reaches the object or something that it belongs to.
void CheckReach(const Object& wanted, Vec2 pixel, const std::string& name) {
    const Object* top = Pointer::TopAt(pixel);
    // Nothing on top counts as free. A label may lie within the button that takes the touch, or
    // the touch may land on a part of the wanted object, so both directions are allowed.
    if (top == nullptr || wanted.IsWithin(*top) || top->IsWithin(wanted)) return;
    FailStep(fmt::format("{} is covered by {}", name, top->Name()));
}

Vec2 PointOf(const TourLine& line) {
    // Bare numbers are a canvas point and are used without a check of what lies there. Otherwise
    // "text" in quotation marks finds a label and a bare word an object by its name.
    if (line.IsNumber(0))
        return ScreenReader::ToPixels({static_cast<float>(line.Number(0)), static_cast<float>(line.Number(1))});
    const std::string& name = line.Text(0);
    const Object* found = line.words[0].isQuoted ? ScreenReader::FindText(name) : ScreenReader::FindShown(name);
    if (found == nullptr) FailStep(name + " is not shown");
    const Vec2 pixel = ScreenReader::MiddleOf(*found);
    CheckReach(*found, pixel, name);
    return pixel;
}

Routine Tap(TourLine line) {
    Routine tapping = Gestures::Tap(PointOf(line));
    co_await tapping;
}

Routine Drag(TourLine line) {
    // Each point takes two words: "drag 100 200 900 200" goes from words 0 and 1 to words 2 and 3,
    // in 0.3 seconds as word 4 is missing.
    const auto point = [&](size_t index) {
        return ScreenReader::ToPixels(
            {static_cast<float>(line.Number(index)), static_cast<float>(line.Number(index + 1))});
    };
    Routine dragging = Gestures::Drag(point(0), point(2), line.Number(4, 0.3));
    co_await dragging;
}

Routine Fumble(TourLine line) {
    Routine fumbling = Gestures::Fumble(line.Number(0));
    co_await fumbling;
}

Routine Type(TourLine line) {
    // All words belong to the text, so it needs no quotation marks unless it has several blanks in
    // a row or a word that begins with #.
    const std::string text = line.Rest(0);
    if (!Input::IsTyping()) FailStep("no text field has the focus");
    Input::ScriptText(text);
    co_await Frames(Gestures::FramesToShow);
}

// ---- Listening and reading

// By its name in the packs, or the end of it.
Routine Hear(TourLine line) {
    const double end = Time::Now() + LongestWaitForSound;
    const auto isWanted = [&line](const std::string& name) { return name.ends_with(line.Text(0)); };
    // Only what plays at the moment of a look counts: a sound that has already ended is not found,
    // one that starts within the second is.
    while (std::ranges::none_of(AudioDevice::Playing(), isWanted)) {
        if (Time::Now() > end)
            throw TourFailure(
                fmt::format("{} isn't heard, but {}", line.Text(0), Text::Join(AudioDevice::Playing(), ", ")));
        co_await NextFrame();
    }
}

// Looks once and doesn't wait; a text that takes time to appear needs "until" or "settle" before
// it.
void Expect(const TourLine& line) {
    if (ScreenReader::FindText(line.Text(0)) == nullptr) FailStep(fmt::format("\"{}\" is not shown", line.Text(0)));
}

void Refuse(const TourLine& line) {
    // A label that merely holds the text counts as well: refuse "Play" fails while "Play again" is
    // shown.
    if (const Object* found = ScreenReader::FindText(line.Text(0)))
        FailStep(fmt::format("\"{}\" is shown by {}", line.Text(0), found->Name()));
}

void PrintTexts(const TourLine&) {
    // The places are canvas points, the same units that "tap X Y" and "drag" take.
    for (const ScreenReader::ShownText& text : ScreenReader::Texts())
        std::printf("%5.0f %5.0f  %s\n", text.place.x, text.place.y, text.text.c_str());
    std::fflush(stdout);
}

void ExpectLegible(const TourLine&) {
    const std::vector<std::string> found = ScreenReader::FindIllegible();
    if (!found.empty()) throw TourFailure("some texts can't be read\n" + Text::Join(found, "\n"));
}

void CopyScreen(const TourLine& line) {
    if (!ScreenCopies::Take(line.Text(0))) throw TourFailure("there is a screen " + line.Text(0) + " already");
}

void SetPace(const TourLine& line) {
    Gestures::SetPace(line.Number(0));
}

// A film of so many pictures at such an interval, while the tour goes on.
Routine ShootFilm(std::string name, int count, int frames) {
    for (int i = 0; i < count; ++i) {
        Application::TakePicture(fmt::format("{}-{:03}", name, i));
        co_await Frames(frames);
    }
}

Routine BeginFilm(TourLine line) {
    // Started but not awaited, so the next steps are what the film shows. The words are read here,
    // and a wrong one fails this step.
    Routines::Start(ShootFilm(line.Text(0), line.Integer(1), line.Integer(2)));
    co_await NextFrame();
}

Routine TakePicture(TourLine line) {
    Application::TakePicture(line.Text(0));
    // Leaves a frame before the next step can change the screen.
    co_await NextFrame();
}

void Allow(const TourLine& line) {
    // The word "error" is required but not part of the text, which starts at word 1.
    if (line.Text(0) != "error") throw TourFailure(fmt::format("usage: {}", line.usage));
    Tour::AllowError(line.Rest(1));
}

void Seed(const TourLine& line) {
    // The number passes through a double, so whole seeds are exact up to 2 to the power of 53.
    Random::SeedAll(static_cast<uint64_t>(line.Number(0)));
}

Routine Minimize(TourLine line) {
    Window::PretendMinimized(true);
    co_await Seconds(line.Number(0));
    Window::PretendMinimized(false);
}

Routine QuitAfter(double seconds) {
    co_await Seconds(seconds);
    Screen::Quit();
}

void Quit(const TourLine& line) {
    // With a number the tour goes on while the time runs. The cast to void gives both branches the
    // same type, which the operator demands.
    line.Count() == 0 ? Screen::Quit() : void(Routines::Start(QuitAfter(line.Number(0))));
}

}  // namespace

// The type of each function picks the AddStep() for routines or the one for plain functions. The
// usage texts are literals, as Tour keeps only views of them.
void RegisterTourSteps() {
    Tour::AddStep("wait", "wait SECONDS", Wait);
    Tour::AddStep("settle", "settle", Settle);
    Tour::AddStep("until", "until NAME | until \"text\"", WaitUntil);
    Tour::AddStep("press", "press ACTION [TIMES]", PressButton);
    Tour::AddStep("key", "key NAME [TIMES]", PressKey);
    Tour::AddStep("pad", "pad PART [TIMES]", PressPad);
    Tour::AddStep("stick", "stick X Y [SECONDS]", PushStick);
    Tour::AddStep("device", "device keyboard [LETTERS]|xbox|playstation|switch|none", TakeDevice);
    Tour::AddStep("hold", "hold ACTION SECONDS", HoldButton);
    Tour::AddStep("chord", "chord ACTION SECONDS ACTION ACTION", HoldChord);
    Tour::AddStep("tap", "tap X Y | tap \"text\" | tap OBJECT", Tap);
    Tour::AddStep("drag", "drag X Y X Y [SECONDS]", Drag);
    Tour::AddStep("fumble", "fumble SECONDS", Fumble);
    Tour::AddStep("type", "type TEXT", Type);
    Tour::AddStep("expect", "expect \"text\"", Expect);
    Tour::AddStep("refuse", "refuse \"text\"", Refuse);
    Tour::AddStep("legible", "legible", ExpectLegible);
    Tour::AddStep("hear", "hear NAME", Hear);
    Tour::AddStep("texts", "texts", PrintTexts);
    Tour::AddStep("screen", "screen NAME", CopyScreen);
    Tour::AddStep("picture", "picture NAME", TakePicture);
    Tour::AddStep("pace", "pace SECONDS", SetPace);
    Tour::AddStep("film", "film NAME COUNT FRAMES", BeginFilm);
    Tour::AddStep("allow", "allow error \"text\"", Allow);
    Tour::AddStep("seed", "seed NUMBER", Seed);
    Tour::AddStep("minimize", "minimize SECONDS", Minimize);
    Tour::AddStep("quit", "quit [SECONDS]", Quit);
}
