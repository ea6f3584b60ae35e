#pragma once

#include "game/foundation/input/ManagerInput.h"

class Object;

// What changes an amount: two directions, or on phones two arrows. It runs on while one of them is held, faster after a
// moment.
namespace AmountInput {

// By how much the amount is to change in this frame.
int StepBy(ManagerInput::Direction less, ManagerInput::Direction more);
int StepByFinger(const Object* less, const Object* more);

inline int Step(const Object* less, const Object* more) {
    const int step = StepBy(ManagerInput::Direction::Left, ManagerInput::Direction::Right);
    return step != 0 ? step : StepByFinger(less, more);
}

}  // namespace AmountInput
