#pragma once

#include <string>
#include <string_view>

#include "engine/core/Routine.h"
#include "engine/core/Vec2.h"

// What a player's hands do, for the steps of tours. Each ends when what it brought about can be read.
struct Gestures {
    // Input::ScriptButton, ScriptKey or ScriptPad.
    using Device = void (*)(std::string_view name, bool down);

    // Down in one frame and up in the next.
    static Routine Press(Device device, std::string name, int times = 1);
    static Routine Hold(Device device, std::string name, double seconds);
    static Routine Tap(Vec2 pixel);
    static Routine Drag(Vec2 fromPixel, Vec2 toPixel, double seconds);
    // Presses, taps, drags and types at random for a while. The same seed gives the same moves.
    static Routine Fumble(double seconds);

    // From here on he looks for so many seconds at what each press and tap has brought about.
    static void SetPace(double seconds);

    static constexpr int FramesToShow = 2;
    static constexpr int Finger = 1;  // 0 is the mouse
};
