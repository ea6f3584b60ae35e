/*
 * Feeds hand-made SDL events and virtual controllers to Input and checks what a game would then
 * read from it. Keyboard, pointer, finger and window events go through Report, which queues one
 * event and polls once, so each expectation sees the state right after that event. Controllers
 * take another path: a virtual joystick is attached, its axes and buttons are set, and the next
 * poll brings the values in. Input and Controllers are used through static calls, so the fixture
 * resets them around each test.
 */
#include <gtest/gtest.h>
#include <SDL2/SDL.h>

#include <tuple>

#include "engine/graphics/Screen.h"
#include "engine/input/Controllers.h"
#include "engine/input/Input.h"
#include "engine/input/PrintedKeys.h"

// What the system reports of keyboards, touch screens and controllers. Tours begin behind this.
class DevicesTest : public testing::Test {
  protected:
    void SetUp() override {
        SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1");  // there is no window to have the focus
        Controllers::Start();
        Input::Reset();
        Input::IgnoreDevices(false);
        // PULL has no key, so only the left trigger can make it held, while ACTION can come from
        // K, Return or the pad's A button.
        Input::SetBindings({{"ACTION", {"K", "Return"}, {"a"}}, {"PULL", {}, {"lefttrigger"}}});
    }
    void TearDown() override {
        Controllers::Stop();
        Input::Reset();
    }

    // SDL_PushEvent copies the event into SDL's queue, so the local parameter may go away
    // afterwards.
    static void Report(SDL_Event event) {
        SDL_PushEvent(&event);
        Input::Poll();
    }
    static void Key(Uint32 type, SDL_Keycode key, SDL_Scancode place, bool isRepeated = false) {
        // SDL_Event is a union whose members share the leading type, so setting it inside .key
        // also sets the type of the whole event.
        Report({.key = {.type = type, .repeat = isRepeated, .keysym = {.scancode = place, .sym = key}}});
    }
};

TEST_F(DevicesTest, LettersCountByTheirPlaceAndOtherKeysByWhatTheyDo) {
    constexpr SDL_Keycode CyrillicEl = 0x43b;
    // In order: a T printed where K usually lies, a Cyrillic letter at that place, a K whose place
    // is unknown and so counts by its letter, Return moved to the Caps Lock place, and the
    // keypad's Enter, which counts as Return.
    const std::pair<SDL_Keycode, SDL_Scancode> keys[] = {{SDLK_t, SDL_SCANCODE_K},
                                                         {CyrillicEl, SDL_SCANCODE_K},
                                                         {SDLK_k, SDL_SCANCODE_UNKNOWN},
                                                         {SDLK_RETURN, SDL_SCANCODE_CAPSLOCK},
                                                         {SDLK_KP_ENTER, SDL_SCANCODE_KP_ENTER}};
    for (const auto& [key, place] : keys) {
        Key(SDL_KEYDOWN, key, place);
        EXPECT_TRUE(Input::Pressed("ACTION")) << key;
        // A repeat that the system sends for a held key must not count as a new press.
        Key(SDL_KEYDOWN, key, place, true);
        EXPECT_FALSE(Input::Pressed("ACTION")) << key;
        EXPECT_TRUE(Input::Held("ACTION")) << key;
        Key(SDL_KEYUP, key, place);
        EXPECT_FALSE(Input::Held("ACTION")) << key;
    }
}

TEST_F(DevicesTest, WhoeverTypesMeansWhatIsPrinted) {
    Input::StartTyping({});
    // The key lies where Q usually is but prints A, as on a French keyboard. Typing has to give
    // "A", even with Ctrl held.
    Report({.key = {.type = SDL_KEYDOWN, .keysym = {.scancode = SDL_SCANCODE_Q, .sym = SDLK_a, .mod = KMOD_LCTRL}}});
    ASSERT_EQ(Input::TypedNow().size(), 1u);
    EXPECT_EQ(Input::TypedNow()[0].key, "A");

    // The string gives the printed letters in the order of the QWERTY rows: W is the second place
    // and gives Z, Q the first and gives A, K the eighteenth and stays K. Names of other keys,
    // such as Escape, come back unchanged.
    PrintedKeys::Pretend("AZERTYUIOPQSDFGHJKLMWXCVBN");
    EXPECT_EQ(PrintedKeys::On("W") + PrintedKeys::On("Q") + PrintedKeys::On("K") + PrintedKeys::On("Escape"),
              "ZAKEscape");
    PrintedKeys::Pretend("");
}

TEST_F(DevicesTest, KeysBelongToWhatAnInputMethodComposes) {
    const auto compose = [](const char* text) {
        SDL_Event event{.edit = {.type = SDL_TEXTEDITING}};
        // The event holds its text in a fixed array, so the copy is cut to that size and stays
        // terminated.
        SDL_strlcpy(event.edit.text, text, sizeof event.edit.text);
        Report(event);
    };
    // A key is heard if it counts either as pressed or as typed. The answer is taken before the
    // key goes up, because that report polls again.
    const auto isHeard = [](SDL_Keycode key) {
        Key(SDL_KEYDOWN, key, SDL_SCANCODE_UNKNOWN);
        const bool is = Input::KeyPressed(SDL_GetKeyName(key)) || !Input::TypedNow().empty();
        Key(SDL_KEYUP, key, SDL_SCANCODE_UNKNOWN);
        return is;
    };
    const SDL_Keycode keys[] = {SDLK_RETURN, SDLK_ESCAPE, SDLK_BACKSPACE};
    Input::StartTyping({});
    compose("にほ");
    for (const SDL_Keycode key : keys) EXPECT_FALSE(isHeard(key)) << SDL_GetKeyName(key);
    compose("");
    for (const SDL_Keycode key : keys) EXPECT_TRUE(isHeard(key)) << SDL_GetKeyName(key);

    // The field is closed in the middle of a word.
    compose("にほ");
    Input::StopTyping();
    // This report comes after typing has stopped. If it were kept, the next field would open with
    // a stale composition, and Return, Escape and Backspace would be swallowed.
    compose("にほ");
    Input::StartTyping({});
    EXPECT_EQ(Input::Composition(), "");
    for (const SDL_Keycode key : keys) EXPECT_TRUE(isHeard(key)) << SDL_GetKeyName(key);
}

TEST_F(DevicesTest, FingersAreCountedFromTheLowerLeftCorner) {
    Report({.tfinger = {.type = SDL_FINGERDOWN, .x = 0.25f, .y = 0.25f}});
    ASSERT_EQ(Input::Touches().size(), 1u);
    EXPECT_TRUE(Input::Touches()[0].began);
    // SDL gives fingers as fractions counted from the top, so a y of 0.25 becomes 0.75 of the
    // screen's height from the bottom.
    EXPECT_EQ(Input::Touches()[0].position, (Screen::Size() * Vec2{0.25f, 0.75f}));
    Report({.tfinger = {.type = SDL_FINGERMOTION, .x = 0.5f, .y = 0.25f}});
    EXPECT_EQ(Input::Touches()[0].moved, (Screen::Size() * Vec2{0.25f, 0}));
    Report({.tfinger = {.type = SDL_FINGERUP, .x = 0.5f, .y = 0.25f}});
    // The list is only expected to be empty one poll after the finger was lifted.
    Input::Poll();
    EXPECT_TRUE(Input::Touches().empty());
}

TEST_F(DevicesTest, FingersGoWithTheFocus) {
    Report({.tfinger = {.type = SDL_FINGERDOWN, .fingerId = 4, .x = 0.5f, .y = 0.5f}});
    // The left mouse button counts as a touch too, which makes two together with the finger.
    Report({.button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_LEFT}});
    EXPECT_EQ(Input::Touches().size(), 2u);
    Report({.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_FOCUS_LOST}});
    EXPECT_TRUE(Input::Touches().empty());
    // The finger that was down when the focus went is lifted late. It must not bring its touch
    // back.
    Report({.tfinger = {.type = SDL_FINGERUP, .fingerId = 4, .x = 0.5f, .y = 0.5f}});
    EXPECT_TRUE(Input::Touches().empty());
    // The button was not reported as released before, yet a new press has to start a touch again.
    Report({.button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_LEFT}});
    EXPECT_EQ(Input::Touches().size(), 1u);
}

TEST_F(DevicesTest, AControllerIsPluggedInPlayedAndPulledOut) {
    const int index = SDL_JoystickAttachVirtual(SDL_JOYSTICK_TYPE_GAMECONTROLLER, SDL_CONTROLLER_AXIS_MAX,
                                                SDL_CONTROLLER_BUTTON_MAX, 0);
    ASSERT_GE(index, 0) << SDL_GetError();
    Input::Poll();
    ASSERT_FALSE(Input::Controllers().empty());
    // SDL finds a joystick by its instance id only once it is opened, so the poll that lets
    // Controllers take up the device has to come first.
    SDL_Joystick* pad = SDL_JoystickFromInstanceID(SDL_JoystickGetDeviceInstanceID(index));
    const auto move = [pad](SDL_GameControllerAxis axis, Sint16 value) {
        // SDL applies a virtual axis value at its next joystick update, which the poll brings
        // about.
        SDL_JoystickSetVirtualAxis(pad, axis, value);
        Input::Poll();
    };

    // SDL's y axis points down, so the lowest value means fully up and is read as 1.
    move(SDL_CONTROLLER_AXIS_LEFTY, -32768);
    EXPECT_EQ(Input::Axis("JOYSTICK-LEFT-Y"), 1);
    move(SDL_CONTROLLER_AXIS_LEFTY, 3000);
    EXPECT_EQ(Input::Axis("JOYSTICK-LEFT-Y"), 0) << "a stick at rest trembles";
    move(SDL_CONTROLLER_AXIS_TRIGGERLEFT, 32767);
    EXPECT_TRUE(Input::Held("PULL"));
    // A virtual trigger rests at the low end of its axis, not at 0, so this lets it go completely.
    move(SDL_CONTROLLER_AXIS_TRIGGERLEFT, -32768);
    EXPECT_FALSE(Input::Held("PULL"));

    // The button waits for the poll inside the following move, so button and stick arrive
    // together.
    SDL_JoystickSetVirtualButton(pad, SDL_CONTROLLER_BUTTON_A, 1);
    move(SDL_CONTROLLER_AXIS_LEFTX, 32767);
    EXPECT_TRUE(Input::Pressed("ACTION"));
    Report({.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_FOCUS_LOST}});
    EXPECT_FALSE(Input::Held("ACTION"));
    EXPECT_EQ(Input::Axis("JOYSTICK-LEFT-X"), 0) << "another window has the focus";

    move(SDL_CONTROLLER_AXIS_LEFTX, 30000);
    EXPECT_GT(Input::Axis("JOYSTICK-LEFT-X"), 0);
    // The stick is still pushed and A still down when the pad goes, so its removal has to let go
    // of both.
    SDL_JoystickDetachVirtual(index);
    Input::Poll();
    EXPECT_FALSE(Input::Held("ACTION"));
    EXPECT_EQ(Input::Axis("JOYSTICK-LEFT-X"), 0);
}

TEST_F(DevicesTest, KnowsWhichDeviceWasUsedLast) {
    using enum Input::Device;
    // The ids of maker and product decide which kind of controller is told; one without ids counts
    // as Xbox.
    constexpr std::tuple<Uint16, Uint16, Input::Device> Makers[] = {
        {0x045e, 0x028e, Xbox}, {0x054c, 0x09cc, PlayStation}, {0x057e, 0x2009, Switch}, {0, 0, Xbox}};
    EXPECT_EQ(Input::LastDevice(), None);
    for (const auto& [maker, product, device] : Makers) {
        SDL_VirtualJoystickDesc kind{};
        // SDL checks the version in the description and refuses the device if it doesn't match.
        kind.version = SDL_VIRTUAL_JOYSTICK_DESC_VERSION;
        kind.type = SDL_JOYSTICK_TYPE_GAMECONTROLLER;
        kind.naxes = SDL_CONTROLLER_AXIS_MAX;
        kind.nbuttons = SDL_CONTROLLER_BUTTON_MAX;
        kind.vendor_id = maker;
        kind.product_id = product;
        const int index = SDL_JoystickAttachVirtualEx(&kind);
        ASSERT_GE(index, 0) << SDL_GetError();
        Key(SDL_KEYDOWN, SDLK_k, SDL_SCANCODE_K);
        EXPECT_EQ(Input::LastDevice(), Keyboard) << "a controller that is only plugged in isn't used yet";
        SDL_Joystick* pad = SDL_JoystickFromInstanceID(SDL_JoystickGetDeviceInstanceID(index));
        SDL_JoystickSetVirtualAxis(pad, SDL_CONTROLLER_AXIS_LEFTX, 3000);
        Input::Poll();
        EXPECT_EQ(Input::LastDevice(), Keyboard) << "a stick at rest trembles";
        // About 61 percent of the axis's range counts as use, while the 3000 before, about 9
        // percent, did not.
        SDL_JoystickSetVirtualAxis(pad, SDL_CONTROLLER_AXIS_LEFTX, 20000);
        Input::Poll();
        EXPECT_EQ(Input::LastDevice(), device);
        // The pointer takes over in between, so that the button press below has to win the
        // controller back by itself.
        Report({.button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_LEFT}});
        EXPECT_EQ(Input::LastDevice(), Pointer);
        Report({.button = {.type = SDL_MOUSEBUTTONUP, .button = SDL_BUTTON_LEFT}});
        SDL_JoystickSetVirtualButton(pad, SDL_CONTROLLER_BUTTON_A, 1);
        Input::Poll();
        EXPECT_EQ(Input::LastDevice(), device);
        SDL_JoystickDetachVirtual(index);
        Input::Poll();
        EXPECT_EQ(Input::LastDevice(), None) << "it was pulled out";
        // K is let go so that the next round begins with a new press.
        Key(SDL_KEYUP, SDLK_k, SDL_SCANCODE_K);
    }
}
