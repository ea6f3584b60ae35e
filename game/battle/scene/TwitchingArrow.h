#pragma once

#include "engine/scene/Fields.h"
#include "engine/tween/Tween.h"

// An arrow that keeps nudging toward what it points at.
class TwitchingArrow : public Registered<TwitchingArrow> {
  public:
    static void Declare(Fields<TwitchingArrow>& fields);

    // Begins anew from where it is.
    void Reset();
    void KillSequence() { sequence_.Kill(); }

    float delay = 0;  // seconds, like the durations
    int32_t distance = 15;
    float pushDuration = 0.1f;
    float pullbackDuration = 0.2f;
    Vec2 direction{1, 0};

    void Created() override { Reset(); }

  private:
    Tween sequence_;
};
