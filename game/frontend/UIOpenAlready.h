#pragma once

#include "engine/text/Label.h"

// All that a second window does while the game is open: says so and ends, by itself if need be. The first one then
// comes to the front. It begins without any start-up, and leaves stories and settings alone.
class UIOpenAlready : public Registered<UIOpenAlready> {
  public:
    static constexpr const char* Scene = "SceneOpenAlready";
    static void Declare(Fields<UIOpenAlready>& fields);

    Ref<Label> message;

    void Created() override;
    void Update() override;

  private:
    float seconds_ = 0;  // since it has opened
};
