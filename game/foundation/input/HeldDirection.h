#pragma once

#include "game/foundation/input/ManagerInput.h"
#include "game/foundation/input/Repetition.h"

// A direction that the player holds, by a button or by the stick, moves a cursor on and on. Any other press or touch
// ends that, so that a screen that it opens waits for a press of its own.
class HeldDirection {
  public:
    // Whether it counts in this frame: because it was just pressed, or because it is still held. Ask once a frame.
    static bool Counts(ManagerInput::Direction direction, Repetition::Pace pace = Repetition::Pace::Steady);

    // Of a stick that is pushed aslant, only the longer way counts.
    static bool IsStickPushed(ManagerInput::Direction direction);

    static void Update();  // each frame, before anyone asks
};
