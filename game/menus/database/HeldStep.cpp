/*
 * Turns presses and a held direction into single steps, with a longer wait before the first repeat
 * than between later ones.
 */
#include "game/menus/database/HeldStep.h"

#include "engine/core/Time.h"
#include "game/ui/parts/ScreenInput.h"

namespace {

constexpr float SecondsUntilFirstRepeat = 0.35f;
constexpr float SecondsBetweenRepeats = 0.07f;

}  // namespace

int HeldStep::Take() {
    if (const int step = ScreenInput::ListStep(); step != 0) {
        direction_ = step;
        secondsUntilRepeat_ = SecondsUntilFirstRepeat;
        return step;
    }
    using Direction = ManagerInput::Direction;
    if (!ManagerInput::DPAD_IS_PRESSING(direction_ > 0 ? Direction::Down : Direction::Up)) direction_ = 0;
    secondsUntilRepeat_ -= Time::Delta();
    if (secondsUntilRepeat_ > 0) return 0;
    secondsUntilRepeat_ = SecondsBetweenRepeats;
    // This is 0 once the button is released, so a timer that runs out then yields no step.
    return direction_;
}
