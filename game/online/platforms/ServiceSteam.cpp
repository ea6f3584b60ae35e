/*
 * Sorts connected controllers into kinds and, frame by frame, looks after the mouse cursor and the
 * window. The two update methods work by timers and counters that they keep between calls. Both
 * add the time of the current frame at each call, so calling one twice in a frame would make its
 * waits run out too early.
 */
#include "game/online/platforms/ServiceSteam.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/graphics/Screen.h"
#include "game/foundation/start/FullscreenSetting.h"

namespace {

constexpr float LeastMouseMove = 1;
constexpr int32_t MovesThatShowCursor = 3;
constexpr float SecondsUntilCursorHides = 1;
constexpr float SecondsUntilWindowSettles = 1;
constexpr float SecondsBetweenSettings = 1;
constexpr float HeightOfWidth = 0.5625f;

// Compares each controller's guid with the whole list; one match is enough.
bool HasAnyOf(std::span<const Input::Controller> joysticks, const std::vector<std::string>& ids) {
    return std::ranges::find_first_of(joysticks, ids, {}, &Input::Controller::guid) != joysticks.end();
}

}  // namespace

const std::vector<std::string> ServiceSteam::playstationControllerIDs = {"c3ad3cad-c7cf-4ca8-8c2e-e3df8d9960bb",
                                                                         "71dfe6c8-9e81-428f-a58e-c7e664b7fbed",
                                                                         "cd9718bf-a87a-44bc-8716-60a0def28a9f"};
const std::vector<std::string> ServiceSteam::xboxControllerIDs = {"d74a350e-fe8b-4e9e-bbcd-efff16d34115",
                                                                  "19002688-7406-4f4a-8340-8d25335406c8"};

void ServiceSteam::Initialize() {
    if (instance) return;
    instance = &Object::Create("Service_Steam").Add<ServiceSteam>();
    instance->Owner().Keep();
}

ServiceSteam::ControllerType ServiceSteam::GetControllerType(std::span<const Input::Controller> joysticks) {
    if (HasAnyOf(joysticks, xboxControllerIDs)) return ControllerType::XBOX;
    if (HasAnyOf(joysticks, playstationControllerIDs)) return ControllerType::PLAYSTATION;
    // Only an empty list means the keyboard. A controller that is in neither list is reported as
    // an unknown joystick.
    return joysticks.empty() ? ControllerType::KEYBOARD : ControllerType::JOYSTICK_UNKNOWN;
}

// Starts both measurements afresh at each change, so that the next one is judged only by what
// happens after it.
void ServiceSteam::ShowCursor(bool isVisible) {
    isCursorVisible_ = isVisible;
    mouseMovedFrames_ = 0;
    mouseStillTime_ = 0;
    Input::ShowCursor(isVisible);
}

void ServiceSteam::UpdateMouseCursorVisibility() {
    if (!Input::HasMouse()) return ShowCursor(false);
    const Vec2 position = Input::MousePosition();
    // Stores the new position while taking the old one, so the difference covers just the time
    // since the last call.
    const Vec2 moved = position - std::exchange(lastMousePosition_, position);
    if (isCursorVisible_) {
        if (moved == Vec2{}) mouseStillTime_ += Time::Delta();
        if (mouseStillTime_ >= SecondsUntilCursorHides) ShowCursor(false);
        return;
    }
    if (std::hypot(moved.x, moved.y) > LeastMouseMove) ++mouseMovedFrames_;
    const bool isPressed = Input::MousePressed(0) || Input::MousePressed(1) || Input::MousePressed(2);
    // A click shows the cursor at once. Movement has to exceed the least distance in three calls,
    // which keeps a small jolt from showing it.
    if (isPressed || mouseMovedFrames_ >= MovesThatShowCursor) ShowCursor(true);
}

void ServiceSteam::UpdateWindowResolution() {
    if (!Screen::IsFullscreen()) KeepWindowShape();
    updatePrefsTimer_ += Time::Delta();
    if (updatePrefsTimer_ < SecondsBetweenSettings) return;
    updatePrefsTimer_ = 0;
    // Reached in fullscreen too, but only about once a second.
    FullscreenSetting::Remember();
}

void ServiceSteam::KeepWindowShape() {
    const Vec2 size = Screen::Size();
    // The time grows only while the size stays the same. Each change sets it back to 0, so a
    // window isn't reshaped while it is being dragged.
    timeSinceLastChange_ = size == std::exchange(lastSize_, size) ? timeSinceLastChange_ + Time::Delta() : 0;
    if (timeSinceLastChange_ < SecondsUntilWindowSettles || size == appliedSize_) return;
    // Keeps the height and derives the width: a window of 1000 by 720 becomes 1280 by 720, since
    // 720 / 0.5625 is 1280.
    Screen::RequestSize(static_cast<int>(size.y / HeightOfWidth), static_cast<int>(size.y));
    // Remembers the size that the screen reports, not the one asked for. If the two differ, the
    // window isn't asked for the same shape over and over.
    lastSize_ = appliedSize_ = Screen::Size();
    timeSinceLastChange_ = 0;
    Log::Info("Resolution set to {}x{}", appliedSize_.x, appliedSize_.y);
}
