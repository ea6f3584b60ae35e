#pragma once

#include "game/overworld/scenes/StoryScene.h"

// The way down to the floor of the sea, or up again, in Eliza's submarine.
class SubmarineController : public Registered<SubmarineController, StoryScene> {
  public:
    static void Declare(Fields<SubmarineController>& fields);

    void Perform(const VerbLine& line) override;
    void GoDown();
    void GoUp();
    void FadeIn() { Uncover(Black, FadeSeconds); }
    void FadeOut() { Cover(Black, FadeSeconds); }
    void Kill() override;

    Ref<Object> bg, subDown, subUp;

  private:
    static constexpr double FadeSeconds = 4;
};
