#pragma once

#include <functional>

#include "engine/scene/Canvas.h"
#include "engine/scene/Fields.h"
#include "engine/tween/Tween.h"

// What the two buttons have in common that lie above all screens on phones. They grow out of nothing when they are
// shown and shrink into it when they are hidden, and take no taps meanwhile.
class OverlayButton : public Registered<OverlayButton> {
  public:
    static void Declare(Fields<OverlayButton>& fields);
    using Callback = std::function<void()>;

    Ref<Group> group;  // its opacity, and whether it stops touches
    Ref<Object> button;

    void SetOpacity(float opacity);

    void Created() override { Owner().Keep(); }
    void Update() override;

  protected:
    static constexpr float Padding = 35;  // from the edges of the screen

    // Hangs the button into a corner, given in parts of the screen.
    void PlaceInCorner(Vec2 corner, Vec2 shift = {});
    void GrowTo(float scale, float seconds, Callback done);
    void Shrink(float seconds, Callback done);
    bool IsAnimating() const { return animationSequence_.IsRunning(); }

  private:
    Tween animationSequence_;
};
