#pragma once

#include "engine/tween/Motion.h"

// The way of a motion that ends where it began: the arcs of a jump, the trembling of a shake, the swinging back of a
// punch.
class Hops {
  public:
    explicit Hops(const MotionPlan& plan);

    // How far it is off when the part `part` (0..1) is over. Asked in the order of time; an earlier part begins anew.
    Vec2 OffsetAt(float part);

  private:
    void TurnTo(int hop);

    MotionPlan::Way way_;
    bool fadesOut_;
    int count_;
    float randomness_;
    float elasticity_;
    Vec2 amount_;

    int hop_ = -1;
    float angle_ = 0;
    Vec2 from_, to_;  // the turning points before and after
};
