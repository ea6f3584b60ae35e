/*
 * Gathers what the player or a script does into one `devices` object, which the query functions
 * read for the rest of the frame. Poll begins the frame, takes SDL's events and then runs the
 * queued script actions; real and scripted keys meet in Apply, mouse buttons in PressMouse, text
 * in Type. So Poll has to run once a frame before anything asks, and what the Script functions
 * queue shows only after the next one. While a text field is active, keys are muted for buttons
 * and may edit the text instead.
 */
#include "engine/input/Input.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <cmath>

#include "engine/core/Text.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/Window.h"
#include "engine/input/BusyMoment.h"
#include "engine/input/ButtonMap.h"
#include "engine/input/Controllers.h"
#include "engine/input/PrintedKeys.h"
#include "engine/input/TouchList.h"
#include "engine/scene/World.h"

namespace {

constexpr int MouseButtons = 3;
// SDL's instance ids start at 0, so no real pad shares parts with the scripted one.
constexpr int ScriptedPad = -1;  // among the controllers

// `wheel`, `pressed` and `released` last for one frame; `held` lasts until the button goes up or
// the focus is lost. The buttons are left, right and middle.
struct Mouse {
    Vec2 position;
    Vec2 wheel;
    bool known = false;
    struct {
        bool held = false, pressed = false, released = false;
    } buttons[MouseButtons];
};

struct Typing {
    bool active = false;
    std::vector<Input::Typed> now;
    std::string composition;
    std::string clipboard;  // without a window
    // Keys that were down before: the player who holds one did not mean to type it again and again.
    std::vector<std::string> heldBefore;
    // Set anew by each key event and read by the text event that follows it.
    bool dropsText = false;
};

struct Devices {
    ButtonMap buttons;
    TouchList touches;
    Mouse mouse;
    Typing typing;
    std::vector<std::pair<std::string, float>> scriptedAxes;
    std::vector<std::function<void()>> script;  // what happens at the next Poll
    bool ignoresDevices = false;
    Input::Device last = Input::Device::None;
    Input::Device scripted = Input::Device::None;
};
Devices devices;

// Keys that a text field understands beside letters.
bool Edits(std::string_view key) {
    constexpr std::string_view Keys[] = {"Backspace", "Delete", "Left", "Right", "Up", "Down", "Home", "End"};
    return std::ranges::find(Keys, key) != std::end(Keys);
}

bool IsHeardWhileTyping(std::string_view key) {
    return key == "Return" || key == "Escape";
}

void Type(std::string_view text) {
    if (!devices.typing.active || text.empty()) return;
    devices.typing.now.push_back({std::string(text), "", false, false});
    devices.last = Input::Device::Keyboard;
}

// The system's clipboard counts only with a window and real devices. Otherwise the copy kept by
// SetClipboard serves, so a run that ignores devices neither reads nor changes the player's.
std::string Clipboard() {
    if (!Window::IsOpen() || devices.ignoresDevices) return devices.typing.clipboard;
    char* text = SDL_GetClipboardText();
    std::string pasted = text != nullptr ? text : "";
    SDL_free(text);
    return Text::MakeValid(pasted);
}

struct KeyEvent {
    std::string name;
    bool down = false;
    bool shift = false;
    bool control = false;
    std::string printed = name;  // what the key is called when it edits a text
};

// While an input method composes, keys choose among its proposals.
void TypeKey(const KeyEvent& key) {
    if (!devices.typing.active || !key.down || !devices.typing.composition.empty()) return;
    // Plain letters aren't taken here; they come as text events. Control with a letter goes on as
    // an edit, so Ctrl+C becomes {"", "C", false, true}, while Ctrl+V is turned into the pasted
    // text at once.
    if (key.control && key.printed == "V")
        Type(Clipboard());
    else if (Edits(key.printed) || (key.control && key.printed.size() == 1))
        devices.typing.now.push_back({"", key.printed, key.shift, key.control});
}

void Apply(const KeyEvent& key) {
    TypeKey(key);
    // Releases pass even during a composition, or a key pressed before it would stay held.
    if (!key.down) return devices.buttons.Up(ButtonMap::Kind::Key, 0, key.name);
    // While an input method composes, Return takes the proposal, not the whole name.
    if (devices.typing.active && !devices.typing.composition.empty()) return;
    // Muted while typing: the part is still marked as pressed, which is how KeyPressed hears
    // Return and Escape.
    devices.buttons.Down(ButtonMap::Kind::Key, 0, key.name, devices.typing.active);
    devices.last = Input::Device::Keyboard;
}

// Scripted controllers have the letters of an Xbox one unless they are told otherwise.
Input::Device ScriptedController() {
    // Relies on Device listing the controllers from Xbox onwards.
    const bool isController = devices.scripted >= Input::Device::Xbox;
    return isController ? devices.scripted : Input::Device::Xbox;
}

void PressPad(std::string_view part, bool down) {
    if (!down) return devices.buttons.Up(ButtonMap::Kind::Pad, ScriptedPad, part);
    devices.buttons.Down(ButtonMap::Kind::Pad, ScriptedPad, part);
    devices.last = ScriptedController();
}

void MoveMouse(Vec2 position) {
    devices.mouse.known = true;
    devices.mouse.position = position;
    devices.touches.Move(0, position);
}

// The left button is a finger as well.
void PressMouse(int button, Vec2 position, bool down) {
    MoveMouse(position);
    auto& one = devices.mouse.buttons[button];
    // A repeated state only moves the mouse. After LoseFocus has cleared `held`, the late release
    // of a button ends here as well.
    if (one.held == down) return;
    one.held = down;
    (down ? one.pressed : one.released) = true;
    devices.last = Input::Device::Pointer;
    if (button != 0) return;
    if (down)
        devices.touches.Down(0, position);
    else
        devices.touches.Up(0, position);
}

void TouchScreen(int64_t finger, Vec2 position, bool down) {
    devices.last = Input::Device::Pointer;
    if (down)
        devices.touches.Down(finger, position);
    else
        devices.touches.Up(finger, position);
}

// A letter, digit or mark. Space, Return and all that print nothing are not.
bool IsPrinted(SDL_Keycode key) {
    return key > SDLK_SPACE && key != SDLK_DELETE && (key & SDLK_SCANCODE_MASK) == 0;
}

// The name is that of the place on a US keyboard, so bindings keep their position: the key that
// prints A on a French keyboard is called "Q". Without a known place, the printed name has to do.
std::string NameOf(const SDL_Keysym& key) {
    if (key.sym == SDLK_KP_ENTER) return "Return";
    const bool goesByPlace = IsPrinted(key.sym) && key.scancode != SDL_SCANCODE_UNKNOWN;
    return goesByPlace ? SDL_GetScancodeName(key.scancode) : SDL_GetKeyName(key.sym);
}

// Letters of other alphabets have the name of their place.
std::string PrintedNameOf(const SDL_Keysym& key) {
    // Here that French key is "A", so that Ctrl+A goes by its label. A Cyrillic letter lies beyond
    // 127 and takes the Latin name of its place, which keeps Ctrl+C working.
    return key.sym < 128 ? SDL_GetKeyName(key.sym) : NameOf(key);
}

void TakeKey(const SDL_KeyboardEvent& event) {
    const bool control = (event.keysym.mod & (KMOD_CTRL | KMOD_GUI)) != 0;
    const bool shift = (event.keysym.mod & KMOD_SHIFT) != 0;
    const KeyEvent key{NameOf(event.keysym), event.type == SDL_KEYDOWN, shift, control, PrintedNameOf(event.keysym)};
    Typing& typing = devices.typing;
    if (!key.down) std::erase(typing.heldBefore, key.name);
    typing.dropsText = std::ranges::find(typing.heldBefore, key.name) != typing.heldBefore.end();
    // A repeat may edit the text again, as with Backspace held down, but doesn't count as a press.
    if (event.repeat != 0)
        TypeKey(key);
    else
        Apply(key);
}

void TakeMouseButton(const SDL_MouseButtonEvent& event) {
    const int button = event.button == SDL_BUTTON_LEFT     ? 0
                       : event.button == SDL_BUTTON_RIGHT  ? 1
                       : event.button == SDL_BUTTON_MIDDLE ? 2
                                                           : -1;
    if (button < 0) return;
    const Vec2 position = Window::ToPixels(static_cast<float>(event.x), static_cast<float>(event.y));
    PressMouse(button, position, event.type == SDL_MOUSEBUTTONDOWN);
}

// Fingers come in fractions of the window, y down.
void TakeFinger(const SDL_TouchFingerEvent& event) {
    const Vec2 size = Screen::Size();
    // In a picture of 1920 by 1080, a finger at (0.5, 0.25) is at (960, 810).
    const Vec2 position{event.x * size.x, (1 - event.y) * size.y};
    const int64_t finger = event.fingerId + 1;  // 0 is the mouse
    if (event.type == SDL_FINGERMOTION)
        devices.touches.Move(finger, position);
    else
        TouchScreen(finger, position, event.type == SDL_FINGERDOWN);
}

// What is down now may be lifted without a word.
void LoseFocus() {
    devices.touches.Clear();
    Controllers::LetGo(devices.buttons);
    devices.typing.composition.clear();
    // `released` isn't set here, so a click broken off by the loss of focus isn't taken for a
    // finished one.
    for (auto& button : devices.mouse.buttons) button.held = false;
    World::SetFocus(false);
}

void TakeDeviceEvent(const SDL_Event& event) {
    switch (event.type) {
        case SDL_KEYDOWN:
        case SDL_KEYUP:
            return TakeKey(event.key);
        case SDL_KEYMAPCHANGED:
            return PrintedKeys::Changed();
        case SDL_TEXTINPUT:
            devices.typing.composition.clear();
            if (!devices.typing.dropsText) Type(event.text.text);
            return;
        case SDL_TEXTEDITING:
            // One that is broken off may still report when its field is closed.
            if (devices.typing.active) devices.typing.composition = event.edit.text;
            return;
        case SDL_MOUSEMOTION:
            return MoveMouse(Window::ToPixels(static_cast<float>(event.motion.x), static_cast<float>(event.motion.y)));
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            return TakeMouseButton(event.button);
        case SDL_MOUSEWHEEL:
            devices.mouse.wheel += {event.wheel.preciseX, event.wheel.preciseY};
            return;
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP:
            return TakeFinger(event.tfinger);
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) World::SetFocus(true);
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) LoseFocus();
            return;
        default:
            Controllers::Take(event, devices.buttons, devices.last);
            return;
    }
}

}  // namespace

bool Input::Pressed(std::string_view button) {
    return devices.buttons.Pressed(button);
}
bool Input::Held(std::string_view button) {
    return devices.buttons.Held(button);
}
bool Input::AnyPressed() {
    return devices.buttons.AnyPressed();
}
void Input::Consume(std::string_view button) {
    devices.buttons.Consume(button);
}
void Input::ConsumeKey(std::string_view key) {
    devices.buttons.ConsumeKey(key);
}
void BusyMoment::PostponePresses() {
    devices.buttons.Postpone();
}

float Input::Axis(std::string_view axis) {
    // A scripted axis at 0 leaves the word to the real sticks.
    for (const auto& [name, value] : devices.scriptedAxes)
        if (name == axis && value != 0) return value;
    return Controllers::Axis(axis);
}

bool Input::KeyPressed(std::string_view key) {
    const ButtonMap::Part* part = devices.buttons.FindKey(key);
    // A key never pressed has no part yet. Muted presses happened while someone typed, so of those
    // only Return and Escape are reported.
    return part != nullptr && part->pressed && !part->consumed && (!part->muted || IsHeardWhileTyping(part->name));
}

bool Input::KeyReleased(std::string_view key) {
    const ButtonMap::Part* part = devices.buttons.FindKey(key);
    return part != nullptr && part->released && (!part->muted || IsHeardWhileTyping(part->name));
}

// Pads don't count here, though touches and the three mouse buttons do. Asks KeyPressed, so
// letters being typed and consumed keys are left out.
bool Input::AnyKeyPressed() {
    for (const ButtonMap::Part& part : devices.buttons.Parts())
        if (part.kind == ButtonMap::Kind::Key && KeyPressed(part.name)) return true;
    for (const Touch& touch : Touches())
        if (touch.began) return true;
    return MousePressed(0) || MousePressed(1) || MousePressed(2);
}

std::span<const Touch> Input::Touches() {
    return devices.touches.All();
}
bool Input::HasMouse() {
    return devices.mouse.known || (Window::HasDisplay() && !devices.ignoresDevices);
}
Vec2 Input::MousePosition() {
    return devices.mouse.position;
}
bool Input::MousePressed(int button) {
    return button >= 0 && button < MouseButtons && devices.mouse.buttons[button].pressed;
}
bool Input::MouseHeld(int button) {
    return button >= 0 && button < MouseButtons &&
           (devices.mouse.buttons[button].held || devices.mouse.buttons[button].pressed);
}
bool Input::MouseReleased(int button) {
    return button >= 0 && button < MouseButtons && devices.mouse.buttons[button].released;
}
Vec2 Input::Wheel() {
    return devices.mouse.wheel;
}
void Input::ShowCursor(bool shown) {
    SDL_ShowCursor(shown ? SDL_ENABLE : SDL_DISABLE);
}

void Input::SetBindings(std::vector<Binding> bindings) {
    devices.buttons.Bind(std::move(bindings));
}
std::vector<std::string> Input::ButtonNames() {
    return devices.buttons.Names();
}
Input::Device Input::LastDevice() {
    return devices.last;
}
std::vector<Input::Controller> Input::Controllers() {
    return Controllers::All();
}

// May be called again while typing, to move the field. Only the first call mutes keys and notes
// the held ones; a later one would otherwise add keys pressed for the text itself, and their
// repeats would be dropped.
void Input::StartTyping(const Bounds& field) {
    if (!devices.typing.active) {
        devices.buttons.MuteKeys();
        for (const ButtonMap::Part& part : devices.buttons.Parts())
            if (part.kind == ButtonMap::Kind::Key && part.held) devices.typing.heldBefore.push_back(part.name);
    }
    devices.typing.active = true;
    if (!Window::IsOpen()) return;
    const Bounds area = Window::ToPoints(field);
    const SDL_Rect place{static_cast<int>(area.min.x), static_cast<int>(area.min.y), static_cast<int>(area.Size().x),
                         static_cast<int>(area.Size().y)};
    // Tells the input method where the field is, so it can put its proposals beside it.
    SDL_SetTextInputRect(&place);
    SDL_StartTextInput();
}

// Keys that are still down stay muted until they are pressed anew, so the Return that closes a
// field doesn't also hold a button.
void Input::StopTyping() {
    devices.typing.active = false;
    devices.typing.composition.clear();
    devices.typing.heldBefore.clear();
    if (Window::IsOpen()) SDL_StopTextInput();
}

bool Input::IsTyping() {
    return devices.typing.active;
}
std::span<const Input::Typed> Input::TypedNow() {
    return devices.typing.now;
}
const std::string& Input::Composition() {
    return devices.typing.composition;
}

void Input::SetClipboard(const std::string& text) {
    devices.typing.clipboard = text;
    if (Window::IsOpen() && !devices.ignoresDevices) SDL_SetClipboardText(text.c_str());
}

// All is decided when the action runs, so a ScriptDevice queued before it already counts. With a
// scripted device the button's first key or pad part is pressed, and a key is muted while typing
// as a real one is. Without a device or a fitting part, the button is pressed by its own name.
void Input::ScriptButton(std::string_view button, bool down) {
    devices.script.push_back([button = std::string(button), down] {
        const bool isKey = devices.scripted == Device::Keyboard;
        const std::string part =
            devices.scripted == Device::None
                ? ""
                : devices.buttons.FirstPart(isKey ? ButtonMap::Kind::Key : ButtonMap::Kind::Pad, button);
        if (!part.empty()) return isKey ? Apply(KeyEvent{part, down}) : PressPad(part, down);
        if (down)
            devices.buttons.Down(ButtonMap::Kind::Script, 0, button);
        else
            devices.buttons.Up(ButtonMap::Kind::Script, 0, button);
    });
}

void Input::ScriptKey(std::string_view key, bool down) {
    devices.script.push_back([key = KeyEvent{std::string(key), down}] { Apply(key); });
}

void Input::ScriptPad(std::string_view part, bool down) {
    devices.script.push_back([part = std::string(part), down] { PressPad(part, down); });
}

// Holds until it is scripted again or the device changes. There is one entry for a name, so the
// newest value counts.
void Input::ScriptAxis(std::string_view axis, float value) {
    devices.script.push_back([axis = std::string(axis), value] {
        std::erase_if(devices.scriptedAxes, [&](const auto& one) { return one.first == axis; });
        devices.scriptedAxes.emplace_back(axis, value);
        if (value != 0) devices.last = ScriptedController();
    });
}

void Input::ScriptDevice(Device device) {
    devices.script.push_back([device] {
        // What the old controller held is let go now, because an Up that follows may go to a part
        // of the new device instead.
        devices.buttons.ReleaseDevice(ButtonMap::Kind::Pad, ScriptedPad);
        devices.scriptedAxes.clear();
        // Has to come before `scripted` changes, since ScriptedController depends on it.
        if (device == Device::None && devices.last == ScriptedController()) devices.last = Device::None;
        devices.scripted = device;
    });
}

void Input::ScriptTouch(int finger, Vec2 position, bool down) {
    devices.script.push_back([finger, position, down] {
        if (finger == 0) return PressMouse(0, position, down);
        devices.touches.Move(finger, position);
        TouchScreen(finger, position, down);
    });
}

// Dropped unless a field is active when the action runs, not when it is queued.
void Input::ScriptText(std::string_view text) {
    devices.script.push_back([text = std::string(text)] { Type(text); });
}

// Takes effect in Poll, which still hands events to the window, and in the clipboard functions.
void Input::IgnoreDevices(bool ignored) {
    devices.ignoresDevices = ignored;
    PrintedKeys::Pretend(ignored ? PrintedKeys::English : "");
}

void Input::Poll() {
    // Last frame's presses go before new events come; the other way round this would wipe out the
    // fresh ones.
    devices.buttons.BeginFrame();
    devices.touches.BeginFrame();
    devices.typing.now.clear();
    devices.mouse.wheel = {};
    for (auto& button : devices.mouse.buttons) button.pressed = button.released = false;

    SDL_Event event;
    while (SDL_PollEvent(&event) != 0)
        if (!Window::Take(event) && !devices.ignoresDevices) TakeDeviceEvent(event);

    if (devices.script.empty()) return;
    // Taken out of the queue before it runs, so anything queued meanwhile would wait for the next
    // Poll and not disturb the loop.
    const auto script = std::move(devices.script);
    devices.script.clear();
    for (const auto& act : script) act();
}

// Drops bindings, queued script actions and held keys alike; the pads that Controllers has opened
// stay open.
void Input::Reset() {
    devices = Devices();
}
