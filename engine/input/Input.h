#pragma once

#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Vec2.h"

// A finger on the screen, or the mouse with its left button held (number 0). Points are screen pixels, origin at the
// lower left.
struct Touch {
    int finger = 0;
    Vec2 position;
    Vec2 start;
    Vec2 moved;        // since the last frame
    double since = 0;  // when it came down, in game time
    bool began = false;
    bool ended = false;
};

// What the player does, read once a frame: every query answers the same for the whole frame, but for presses that
// someone consumed. Named buttons ("ACTION", "DPAD-UP") and axes ("JOYSTICK-LEFT-X", -1..1, up positive) belong to
// player 0, who always exists; controllers and the keyboard feed them. While a text field has the focus, keys reach
// only the field.
class Input {
  public:
    static bool Pressed(std::string_view button);  // went down this frame
    static bool Held(std::string_view button);
    static bool AnyPressed();
    static float Axis(std::string_view axis);
    // Nobody else sees this press in this frame: neither this button nor another or a raw key that the same press
    // feeds.
    static void Consume(std::string_view button);
    static void ConsumeKey(std::string_view key);

    // Keys by their names: "Escape", "Return", "Q", "F5", "Left".
    static bool KeyPressed(std::string_view key);
    static bool KeyReleased(std::string_view key);
    static bool AnyKeyPressed();  // keys and pointer presses

    // Those that the window loses together with the focus are gone without having ended.
    static std::span<const Touch> Touches();
    static bool HasMouse();
    static Vec2 MousePosition();
    static bool MousePressed(int button);  // 0 left, 1 right, 2 middle
    static bool MouseHeld(int button);
    static bool MouseReleased(int button);
    static Vec2 Wheel();  // lines turned in this frame, up positive
    static void ShowCursor(bool shown);

    // Which keys and controller parts feed a button. The game sets its map once at the start.
    struct Binding {
        std::string button;
        std::vector<std::string> keys;
        std::vector<std::string> pads;  // SDL names: "a", "dpup", "leftshoulder"
    };
    static void SetBindings(std::vector<Binding> bindings);
    static std::vector<std::string> ButtonNames();

    // What a player holds in his hands. Controllers go by the signs on their buttons; those that nobody knows mostly
    // have the letters of an Xbox one.
    enum class Device { None, Keyboard, Pointer, Xbox, PlayStation, Switch };
    // The one that was used last: a key, a button, a stick, a click or a finger. None at first, and once that
    // controller has been pulled out.
    static Device LastDevice();

    struct Controller {
        std::string name;
        std::string guid;
        Device device = Device::Xbox;
    };
    static std::vector<Controller> Controllers();

    // Typed text, for the field that has the focus. From StartTyping on keys reach nobody else, though Return and
    // Escape can still be asked for by name.
    static void StartTyping(const Bounds& field);  // pixels; input methods show their choices beside it
    static void StopTyping();
    static bool IsTyping();

    // One thing that was typed: a text, or a key that edits ("Backspace", "Delete", "Left", "Home", "A" with control).
    // Held keys repeat. What is pasted arrives as text.
    struct Typed {
        std::string text;
        std::string key;
        bool shift = false;
        bool control = false;
    };
    static std::span<const Typed> TypedNow();  // in this frame, in order
    static const std::string& Composition();   // what an input method has not finished yet
    static void SetClipboard(const std::string& text);

    // Scripted input, used by tours and tests: it goes through the same mapping as the devices, and is read with them
    // by the next Poll. Finger 0 is the mouse.
    static void ScriptButton(std::string_view button, bool down);
    static void ScriptKey(std::string_view key, bool down);
    static void ScriptPad(std::string_view part, bool down);
    static void ScriptAxis(std::string_view axis, float value);
    // From here on scripted buttons are pressed on that device, where it has them, and scripted parts and axes are
    // those of that controller. None pulls it out; then buttons are pressed by name again.
    static void ScriptDevice(Device device);
    static void ScriptTouch(int finger, Vec2 position, bool down);
    static void ScriptText(std::string_view text);
    // A scripted run hears nothing of the real devices, so that it stays repeatable.
    static void IgnoreDevices(bool ignored);

    // Reads the devices. Called by the frame loop in its second step.
    static void Poll();
    static void Reset();
};
