/*
 * Turns a held direction into repeated cursor steps. Counts takes hold of a newly pressed
 * direction and starts the one shared Repetition, which decides the later steps. Update lets go
 * first in each frame, so that a new press takes hold afresh.
 */
#include "game/foundation/input/HeldDirection.h"

#include <cmath>
#include <optional>

#include "engine/input/Input.h"

namespace {

using Direction = ManagerInput::Direction;

constexpr float LeastStick = 0.1f;

std::optional<Direction> held;
Repetition repetition;

// DPAD_IS_PRESSING knows only the buttons, so the stick is asked apart.
bool IsHeld(Direction direction) {
    return ManagerInput::DPAD_IS_PRESSING(direction) || HeldDirection::IsStickPushed(direction);
}

}  // namespace

bool HeldDirection::Counts(Direction direction, Repetition::Pace pace) {
    const bool isPressed = ManagerInput::DPAD_JUST_PRESSED(direction);
    // The stick presses again by itself before the repetition has begun.
    if (held == direction) return repetition.IsDue(pace) || (isPressed && !repetition.HasRun());
    if (!isPressed) return false;
    held = direction;
    repetition.Begin();
    return true;
}

bool HeldDirection::IsStickPushed(Direction direction) {
    const float x = ManagerInput::JOYSTICK_LEFT_X(), y = ManagerInput::JOYSTICK_LEFT_Y();
    float along = 0, across = 0;
    if (direction == Direction::Down) along = -y, across = x;
    if (direction == Direction::Up) along = y, across = x;
    if (direction == Direction::Left) along = -x, across = y;
    if (direction == Direction::Right) along = x, across = y;
    // Exactly aslant, both ways pass: x 0.5 and y 0.5 count as Right and as Up.
    return along >= LeastStick && along >= std::abs(across);
}

void HeldDirection::Update() {
    if (held && (Input::AnyPressed() || !Input::Touches().empty() || !IsHeld(*held))) held.reset();
}
