#pragma once

#include <memory>
#include <vector>

#include "engine/tween/Hops.h"
#include "engine/tween/Motion.h"

// All motions that run at this moment, packed closely, since every one of them is looked at in every frame. Absolute
// ones write their value, relative ones then add what has changed since their last step.
//
// Each is known by a key, a small number given by its owner. All targets must exist whenever Step is called.
class MotionList {
  public:
    // Reads the start value, and silences older absolute motions on the same numbers.
    void Begin(uint32_t key, const MotionPlan& plan, const MotionPace& pace);
    // The same way once more, from the same start value.
    void Repeat(uint32_t key, Micros start);
    // Ends it with its end value.
    void Finish(uint32_t key, const MotionPlan& plan);
    // Ends it where it is. A shake or punch takes its offset back.
    void Leave(uint32_t key, const MotionPlan& plan);

    void Step(Micros now);

  private:
    struct Absolute {
        Handled* target;
        const TweenProperty* property;
        Micros start;
        float perMicrosecond;
        uint32_t key;
        Ease ease;
        uint8_t axes;  // a newer motion takes its own away
        bool snaps;
        bool sharesTarget;  // with something that is only passing
        std::array<float, 4> from;
        std::array<float, 4> change;
    };

    struct Relative {
        Handled* target;
        const TweenProperty* property;
        Micros start;
        float perMicrosecond;
        uint32_t key;
        Ease ease;
        bool snaps;
        Vec2 amount;
        Vec2 origin;                 // where the target would be without this motion
        Vec2 last;                   // where this motion left it
        std::unique_ptr<Hops> hops;  // of those that are only passing
    };

    // Where a key's motion is, and the next one on the same target.
    struct Link {
        uint32_t place = 0;
        uint32_t next = 0;
        bool isAbsolute = false;
    };

    void BeginAbsolute(uint32_t key, const MotionPlan& plan, const MotionPace& pace);
    void BeginRelative(uint32_t key, const MotionPlan& plan, const MotionPace& pace);
    void Silence(Handled& target, const MotionPlan& plan);
    void Connect(uint32_t key, Handled& target);
    void Remove(uint32_t key, const MotionPlan& plan);

    void Write(const Absolute& motion, float part);
    static void Move(Relative& motion, float part);
    Vec2 PassingOffset(const Handled& target, const TweenProperty* property) const;

    std::vector<Absolute> absolutes_;
    std::vector<Relative> relatives_;
    std::vector<Link> links_;  // by key
};
