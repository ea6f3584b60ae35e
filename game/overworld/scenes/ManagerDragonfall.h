#pragma once

#include <vector>

#include "engine/scene/Canvas.h"
#include "game/overworld/scenes/StoryScene.h"

// A look up over the trees: a star twinkles beside the airship, and comes down. It is a dragon.
class ManagerDragonfall : public Registered<ManagerDragonfall, StoryScene> {
  public:
    static void Declare(Fields<ManagerDragonfall>& fields);

    void Perform(const VerbLine& line) override;
    void Hit();
    void Kill() override;

    void Created() override;
    void Started() override;

    Ref<Object> containerRT, explosionRT, star;
    std::vector<Ref<Object>> trees;  // three rows, the farthest first
    Ref<Group> canvasGroup;

  private:
    void Appear();
    void Twinkle();
    void Explode();
};
