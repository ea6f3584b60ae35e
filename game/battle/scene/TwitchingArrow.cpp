/*
 * Moves an arrow out and back in an endless loop.
 */
#include "game/battle/scene/TwitchingArrow.h"

void TwitchingArrow::Declare(Fields<TwitchingArrow>& fields) {
    fields("delay", &TwitchingArrow::delay);
    fields("distance", &TwitchingArrow::distance);
    fields("pushDuration", &TwitchingArrow::pushDuration);
    fields("pullbackDuration", &TwitchingArrow::pullbackDuration);
    fields("direction", &TwitchingArrow::direction);
}

void TwitchingArrow::Reset() {
    // A loop that still ran would add its moves to those of the new one.
    KillSequence();
    // With the defaults it goes 15 to the right in 0.1 seconds and back in 0.2. Both moves cancel
    // out, so it doesn't drift.
    const Vec2 push = direction * static_cast<float>(distance);
    sequence_ = Sequence(*this)
                    .Wait(delay)
                    .Append(Tween::MoveBy(Owner(), push, pushDuration))
                    .Append(Tween::MoveBy(Owner(), -push, pullbackDuration))
                    .SetLoops(-1)
                    .SetId("POST-BATTLE");
}
