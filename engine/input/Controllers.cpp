/*
 * Keeps the list of open SDL controllers and translates their events into presses in a ButtonMap
 * and stick positions of its own. Take sends an event to Plugged, Unplugged or Moved, or straight
 * to the map, where pads are told apart by SDL's instance id. Triggers arrive as axes and are made
 * into buttons on the way. Pads enter the list only through events, so it stays empty until Start
 * has run and events are taken.
 */
#include "engine/input/Controllers.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/core/Log.h"
#include "engine/input/ButtonMap.h"

namespace {

// A stick at rest is never quite still; below this share of its way it counts as such.
constexpr float DeadZone = 0.2f;
// Two thresholds, so that a trigger resting near one of them doesn't flicker: at 14000 it stays
// pulled if it was pulled, and stays up if it was up.
constexpr int TriggerDown = 16000;
constexpr int TriggerUp = 12000;

// `id` is what later events carry. The handle is open as long as the pad is listed, and is closed
// in Unplugged or Stop.
struct Pad {
    SDL_GameController* handle = nullptr;
    SDL_JoystickID id = 0;
    Input::Device device = Input::Device::Xbox;
    std::array<float, SDL_CONTROLLER_AXIS_MAX> axes{};
    std::array<bool, SDL_CONTROLLER_AXIS_MAX> pulled{};  // triggers, as buttons
};
std::vector<Pad> pads;
// The pad used last, so that unplugging another one of the same family leaves the last device as
// it is.
SDL_JoystickID lastPad = -1;

struct AxisName {
    std::string_view name;
    SDL_GameControllerAxis axis;
    float sign;  // SDL's sticks count downwards
};
constexpr AxisName AxisNames[] = {
    {"JOYSTICK-LEFT-X", SDL_CONTROLLER_AXIS_LEFTX, 1},
    {"JOYSTICK-LEFT-Y", SDL_CONTROLLER_AXIS_LEFTY, -1},
    {"JOYSTICK-RIGHT-X", SDL_CONTROLLER_AXIS_RIGHTX, 1},
    {"JOYSTICK-RIGHT-Y", SDL_CONTROLLER_AXIS_RIGHTY, -1},
};

Pad* Find(SDL_JoystickID id) {
    const auto found = std::ranges::find(pads, id, &Pad::id);
    return found == pads.end() ? nullptr : &*found;
}

Input::Device DeviceOf(SDL_GameController* handle) {
    switch (SDL_GameControllerGetType(handle)) {
        case SDL_CONTROLLER_TYPE_PS3:
        case SDL_CONTROLLER_TYPE_PS4:
        case SDL_CONTROLLER_TYPE_PS5:
            return Input::Device::PlayStation;
        case SDL_CONTROLLER_TYPE_NINTENDO_SWITCH_PRO:
        case SDL_CONTROLLER_TYPE_NINTENDO_SWITCH_JOYCON_LEFT:
        case SDL_CONTROLLER_TYPE_NINTENDO_SWITCH_JOYCON_RIGHT:
        case SDL_CONTROLLER_TYPE_NINTENDO_SWITCH_JOYCON_PAIR:
            return Input::Device::Switch;
        default:
            return Input::Device::Xbox;
    }
}

// An added event carries an index into the plugged devices, unlike the other events, hence the way
// from the handle to the instance id.
void Plugged(int index) {
    SDL_GameController* handle = SDL_GameControllerOpen(index);
    if (handle == nullptr) {
        Log::Warning("[Input] A controller can't be used: {}", SDL_GetError());
        return;
    }
    const SDL_JoystickID id = SDL_JoystickInstanceID(SDL_GameControllerGetJoystick(handle));
    // SDL counts openings; this gives back the second one and leaves the listed pad open.
    if (Find(id) != nullptr) return SDL_GameControllerClose(handle);
    pads.push_back({handle, id, DeviceOf(handle)});
    const char* name = SDL_GameControllerName(handle);
    Log::Info("[Input] Controller: {}", name != nullptr ? name : "without a name");
}

void Use(const Pad& pad, Input::Device& last) {
    last = pad.device;
    lastPad = pad.id;
}

// Its buttons are let go here, since no more events will come to do so. `pad` points into the list
// and is dead after the erase, so the handle is closed before.
void Unplugged(SDL_JoystickID id, ButtonMap& buttons, Input::Device& last) {
    Pad* pad = Find(id);
    if (pad == nullptr) return;
    if (id == lastPad && last == pad->device) last = Input::Device::None;
    buttons.ReleaseDevice(ButtonMap::Kind::Pad, id);
    SDL_GameControllerClose(pad->handle);
    std::erase_if(pads, [&](const Pad& one) { return one.id == id; });
}

// What lies beyond the dead zone, stretched so that the stick's whole way still gives 0..1.
float WithoutDeadZone(Sint16 raw) {
    // The raw range goes down to -32768, a little past -1, hence the clamp. A push of 0.6 gives
    // (0.6 - 0.2) / 0.8 = 0.5.
    const float value = std::clamp(static_cast<float>(raw) / 32767.0f, -1.0f, 1.0f);
    const float size = std::max(0.0f, std::abs(value) - DeadZone) / (1 - DeadZone);
    return std::copysign(size, value);
}

void Moved(const SDL_ControllerAxisEvent& event, ButtonMap& buttons, Input::Device& last) {
    Pad* pad = Find(event.which);
    if (pad == nullptr || event.axis >= SDL_CONTROLLER_AXIS_MAX) return;
    const auto axis = static_cast<SDL_GameControllerAxis>(event.axis);
    pad->axes[axis] = WithoutDeadZone(event.value);
    // Within the dead zone the value is 0, so a stick that merely trembles doesn't make its pad
    // the last device.
    if (pad->axes[axis] != 0) Use(*pad, last);
    if (axis != SDL_CONTROLLER_AXIS_TRIGGERLEFT && axis != SDL_CONTROLLER_AXIS_TRIGGERRIGHT) return;
    const bool pulled = event.value > (pad->pulled[axis] ? TriggerUp : TriggerDown);
    if (pulled == pad->pulled[axis]) return;
    pad->pulled[axis] = pulled;
    const char* name = SDL_GameControllerGetStringForAxis(axis);
    if (pulled)
        buttons.Down(ButtonMap::Kind::Pad, event.which, name);
    else
        buttons.Up(ButtonMap::Kind::Pad, event.which, name);
}

// Games tell a controller's family by the identifier of its most common member.
std::string TypeGuid(SDL_GameController* handle) {
    switch (SDL_GameControllerGetType(handle)) {
        case SDL_CONTROLLER_TYPE_XBOX360:
        case SDL_CONTROLLER_TYPE_XBOXONE:
            return "d74a350e-fe8b-4e9e-bbcd-efff16d34115";
        case SDL_CONTROLLER_TYPE_PS3:
        case SDL_CONTROLLER_TYPE_PS4:
        case SDL_CONTROLLER_TYPE_PS5:
            return "c3ad3cad-c7cf-4ca8-8c2e-e3df8d9960bb";
        default:
            break;
    }
    char text[33];
    SDL_JoystickGetGUIDString(SDL_JoystickGetGUID(SDL_GameControllerGetJoystick(handle)), text, sizeof text);
    return text;
}

}  // namespace

void Controllers::Start() {
    // Buttons are named by their place, also on pads that print other letters on them.
    SDL_SetHint(SDL_HINT_GAMECONTROLLER_USE_BUTTON_LABELS, "0");
    // Once this works, SDL reports pads that are already plugged in as added, too.
    if (SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER) != 0)
        Log::Warning("[Input] Controllers can't be used: {}", SDL_GetError());
}

void Controllers::Stop() {
    for (const Pad& pad : pads) SDL_GameControllerClose(pad.handle);
    pads.clear();
    if (SDL_WasInit(SDL_INIT_GAMECONTROLLER) != 0) SDL_QuitSubSystem(SDL_INIT_GAMECONTROLLER);
}

void Controllers::Take(const SDL_Event& event, ButtonMap& buttons, Input::Device& last) {
    // A function rather than a value, because event.cbutton is meaningful only for button events.
    const auto name = [&] {
        return SDL_GameControllerGetStringForButton(static_cast<SDL_GameControllerButton>(event.cbutton.button));
    };
    switch (event.type) {
        case SDL_CONTROLLERDEVICEADDED:
            return Plugged(event.cdevice.which);
        case SDL_CONTROLLERDEVICEREMOVED:
            return Unplugged(event.cdevice.which, buttons, last);
        case SDL_CONTROLLERBUTTONDOWN:
            if (const Pad* pad = Find(event.cbutton.which)) Use(*pad, last);
            return buttons.Down(ButtonMap::Kind::Pad, event.cbutton.which, name());
        case SDL_CONTROLLERBUTTONUP:
            return buttons.Up(ButtonMap::Kind::Pad, event.cbutton.which, name());
        case SDL_CONTROLLERAXISMOTION:
            return Moved(event.caxis, buttons, last);
        default:
            return;
    }
}

// Pads stay open. With `pulled` cleared, a trigger that is still down counts as a new press at its
// next movement beyond TriggerDown.
void Controllers::LetGo(ButtonMap& buttons) {
    for (Pad& pad : pads) {
        pad.axes = {};
        pad.pulled = {};
        buttons.ReleaseDevice(ButtonMap::Kind::Pad, pad.id);
    }
}

float Controllers::Axis(std::string_view axis) {
    const auto* named = std::ranges::find(AxisNames, axis, &AxisName::name);
    if (named == std::end(AxisNames)) return 0;
    float furthest = 0;
    // Compares by size alone: with -0.8 and 0.3 on the left stick's y axis the result is 0.8, as
    // the sign turns SDL's direction round.
    for (const Pad& pad : pads)
        if (std::abs(pad.axes[named->axis]) > std::abs(furthest)) furthest = pad.axes[named->axis] * named->sign;
    return furthest;
}

std::vector<Input::Controller> Controllers::All() {
    std::vector<Input::Controller> all;
    for (const Pad& pad : pads) {
        const char* name = SDL_GameControllerName(pad.handle);
        all.push_back({name != nullptr ? name : "", TypeGuid(pad.handle), pad.device});
    }
    return all;
}
