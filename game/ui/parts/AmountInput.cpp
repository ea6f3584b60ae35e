/*
 * Turns held directions or arrows into steps of 1, -1 or 0 for the present frame. The finger's
 * state lives here between calls and is shared by all callers.
 */
#include "game/ui/parts/AmountInput.h"

#include <utility>

#include "game/foundation/input/HeldDirection.h"
#include "game/ui/MobileButtonController.h"

namespace {

constexpr Repetition::Pace Growing = Repetition::Pace::Growing;

// Only compared, never followed.
const Object* heldArrow = nullptr;
Repetition repetition;

}  // namespace

int AmountInput::StepBy(ManagerInput::Direction less, ManagerInput::Direction more) {
    // With both directions counting, `more` wins.
    return HeldDirection::Counts(more, Growing) ? 1 : HeldDirection::Counts(less, Growing) ? -1 : 0;
}

// A tap counts when the finger is lifted, but not where the amount has run on under it.
int AmountInput::StepByFinger(const Object* less, const Object* more) {
    const Object* arrow = MobileButtonController::IsBeingHeld(more)   ? more
                          : MobileButtonController::IsBeingHeld(less) ? less
                                                                      : nullptr;
    const Object* before = std::exchange(heldArrow, arrow);
    // Sliding from one arrow to the other starts the repetition anew.
    if (arrow != nullptr && arrow != before) repetition.Begin();
    if (arrow != nullptr) return !repetition.IsDue(Growing) ? 0 : arrow == more ? 1 : -1;
    // The frame in which the finger leaves: an amount that has already run on gets no further step
    // for the tap.
    if (before != nullptr && repetition.HasRun()) return 0;
    return MobileButtonController::WasTapped(more) ? 1 : MobileButtonController::WasTapped(less) ? -1 : 0;
}
