#pragma once

#include "game/overworld/scenes/StoryScene.h"

// The airship after the dragon has bumped into it: it tumbles away from the viewer for some twenty seconds.
class ControllerZurovAirshipHit : public Registered<ControllerZurovAirshipHit, StoryScene> {
  public:
    static void Declare(Fields<ControllerZurovAirshipHit>& fields);

    void Perform(const VerbLine& line) override;
    void Initialize();
    void FadeIn() { Uncover(White, FadeSeconds); }
    void FadeOut() { Cover(White, FadeSeconds); }
    void Kill() override;

    Ref<Object> airship, shake, background, backgroundShake;

  private:
    static constexpr double FadeSeconds = 2;
};
