#pragma once

#include <functional>

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"
#include "engine/tween/Tween.h"

// What the windows of items and of the team share: each slides in from the left or the right, to a place on that side.
class SideWindow : public Component {
  public:
    enum class Side { Left, Right };
    using Action = std::function<void()>;

    enum State { Moving = 1, Ready = 2 };
    int32_t currentState = Moving;

  protected:
    struct Motion {
        Side side;
        Vec2 placeOnTheLeft;  // the one on the right is as high
        float seconds;
    };
    // `done` runs that long after the window has arrived.
    void SlideIn(Object& window, const Motion& motion, float delay, float afterwards, Action done);
    void SlideOut(Object& window, const Motion& motion, Action done);

  private:
    static Vec2 PlaceOf(const Motion& motion);
    // Where nobody sees it, as high as its place.
    static Vec2 OutOfSight(Object& window, const Motion& motion);

    Tween slide_;
};
