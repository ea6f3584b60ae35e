#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/input/Input.h"

union SDL_Event;
class ButtonMap;

// The game controllers that are plugged in, now or later, read by SDL's own database of their layouts.
class Controllers {
  public:
    // Looks for them; takes a moment, so it waits until the first picture is shown.
    static void Start();
    static void Stop();
    // Hands their buttons to the map and remembers their sticks. `last` is the device that the player used last.
    static void Take(const SDL_Event& event, ButtonMap& buttons, Input::Device& last);
    // Until they are moved again: what happens to them meanwhile is another window's.
    static void LetGo(ButtonMap& buttons);

    // The stick that is pushed furthest, -1..1, up positive.
    static float Axis(std::string_view axis);
    static std::vector<Input::Controller> All();
};
