/*
 * Keeps running motions in two dense arrays and writes their values to the targets at every step.
 * A key leads through links_ to a motion's place, and links_ also chains the absolute and passing
 * motions of one target, starting at the target's motions_. Through that chain a new absolute
 * motion silences older ones, and absolute motions learn which offset shakes, punches and arcs
 * have laid on top. Relative motions work from what they last wrote, so they accept changes made
 * by others.
 */
#include "engine/tween/MotionList.h"

#include <algorithm>
#include <cmath>

namespace {

// Zero for a motion without length, so PartAt stays 0 and the end value comes from Finish.
float PerMicrosecond(Micros length) {
    return length > 0 ? 1 / static_cast<float>(length) : 0;
}

float PartAt(Micros now, Micros start, float perMicrosecond) {
    return std::clamp(static_cast<float>(now - start) * perMicrosecond, 0.0f, 1.0f);
}

}  // namespace

// --- Beginning

void MotionList::Begin(uint32_t key, const MotionPlan& plan, const MotionPace& pace) {
    // A key must not be 0, which marks the end of a chain.
    if (links_.size() <= key) links_.resize(std::max<size_t>(64, key * 2));
    if (plan.IsAbsolute())
        BeginAbsolute(key, plan, pace);
    else
        BeginRelative(key, plan, pace);
}

void MotionList::BeginAbsolute(uint32_t key, const MotionPlan& plan, const MotionPace& pace) {
    Handled& target = *plan.target.Get();
    // Before Connect, or the new motion would find itself in the chain and lose its own axes.
    Silence(target, plan);

    Absolute motion{&target,    plan.property,
                    pace.start, PerMicrosecond(pace.length),
                    key,        pace.ease,
                    plan.axes,  pace.snaps,
                    false,      {},
                    {}};
    plan.property->read(target, motion.from.data());
    // The start is taken without passing offsets: at 103 with a shake 3 off, the motion starts
    // from 100, and Write adds the shake again.
    const Vec2 passing = PassingOffset(target, plan.property);
    motion.from[0] -= passing.x;
    motion.from[1] -= passing.y;
    for (size_t i = 0; i < motion.change.size(); i++) motion.change[i] = plan.goal[i] - motion.from[i];
    // From 350 to 10 the change of -340 becomes 20.
    if (plan.way == MotionPlan::Way::ToNearest) motion.change[0] = std::remainder(motion.change[0], 360.0f);

    links_[key] = {static_cast<uint32_t>(absolutes_.size()), 0, true};
    absolutes_.push_back(motion);
    Connect(key, target);
}

void MotionList::BeginRelative(uint32_t key, const MotionPlan& plan, const MotionPace& pace) {
    Handled& target = *plan.target.Get();
    float now[4]{};
    plan.property->read(target, now);
    const Vec2 origin{now[0], now[1]};
    Relative motion{&target, plan.property, pace.start, PerMicrosecond(pace.length),
                    key,     pace.ease,     pace.snaps, {plan.goal[0], plan.goal[1]},
                    origin,  origin,        nullptr};
    if (plan.IsPassing()) motion.hops = std::make_unique<Hops>(plan);

    links_[key] = {static_cast<uint32_t>(relatives_.size()), 0, false};
    relatives_.push_back(std::move(motion));
    // Plain relative motions stay out of the chain, as their offset is meant to last.
    if (plan.IsPassing()) Connect(key, target);
}

void MotionList::Repeat(uint32_t key, Micros start) {
    const Link& link = links_[key];
    (link.isAbsolute ? absolutes_[link.place].start : relatives_[link.place].start) = start;
}

// --- Several motions on one target

void MotionList::Silence(Handled& target, const MotionPlan& plan) {
    for (uint32_t key = target.motions_; key != 0; key = links_[key].next) {
        if (!links_[key].isAbsolute) continue;
        Absolute& older = absolutes_[links_[key].place];
        // One left without axes writes nothing more, but stays until its own end is due.
        if (older.property == plan.property) older.axes &= static_cast<uint8_t>(~plan.axes);
    }
}

void MotionList::Connect(uint32_t key, Handled& target) {
    links_[key].next = target.motions_;
    target.motions_ = key;
    if (links_[key].next == 0) return;
    // The flag spares Write the walk along the chain. It stays set after the passing motion has
    // gone, when the sum is just zero.
    bool somePass = false;
    for (uint32_t at = key; at != 0; at = links_[at].next) somePass |= !links_[at].isAbsolute;
    for (uint32_t at = key; at != 0; at = links_[at].next)
        if (links_[at].isAbsolute) absolutes_[links_[at].place].sharesTarget = somePass;
}

Vec2 MotionList::PassingOffset(const Handled& target, const TweenProperty* property) const {
    Vec2 offset;
    for (uint32_t key = target.motions_; key != 0; key = links_[key].next) {
        if (links_[key].isAbsolute) continue;
        const Relative& motion = relatives_[links_[key].place];
        if (motion.property == property) offset += motion.last - motion.origin;
    }
    return offset;
}

// --- Ending

void MotionList::Finish(uint32_t key, const MotionPlan& plan) {
    const Link& link = links_[key];
    if (link.isAbsolute) {
        // The very goal, whatever the way there added up to.
        Absolute& motion = absolutes_[link.place];
        motion.from = plan.goal;
        motion.change = {};
        Write(motion, 1);
    } else {
        Move(relatives_[link.place], 1);
    }
    Remove(key, plan);
}

void MotionList::Leave(uint32_t key, const MotionPlan& plan) {
    const bool takesBack = plan.way == MotionPlan::Way::Shake || plan.way == MotionPlan::Way::Punch;
    if (takesBack && plan.target.Get() != nullptr) Move(relatives_[links_[key].place], 1);
    Remove(key, plan);
}

void MotionList::Remove(uint32_t key, const MotionPlan& plan) {
    // The chain begins in the target, so once that is gone there is nothing to unlink.
    if (Handled* target = plan.target.Get(); target != nullptr && (plan.IsAbsolute() || plan.IsPassing())) {
        uint32_t* at = &target->motions_;
        while (*at != key) at = &links_[*at].next;
        *at = links_[key].next;
    }
    const uint32_t place = links_[key].place;
    const auto takeOut = [&](auto& motions) {
        // The last motion fills the gap and its link follows; the last itself is simply popped.
        if (place + 1 < motions.size()) {
            motions[place] = std::move(motions.back());
            links_[motions[place].key].place = place;
        }
        motions.pop_back();
    };
    if (links_[key].isAbsolute)
        takeOut(absolutes_);
    else
        takeOut(relatives_);
}

// --- Every frame

void MotionList::Step(Micros now) {
    // Absolute ones first: they overwrite the value, and the relative ones then take the
    // difference into their origin.
    for (const Absolute& motion : absolutes_)
        Write(motion, Eased(motion.ease, PartAt(now, motion.start, motion.perMicrosecond)));
    for (Relative& motion : relatives_)
        Move(motion, Eased(motion.ease, PartAt(now, motion.start, motion.perMicrosecond)));
}

void MotionList::Write(const Absolute& motion, float part) {
    const int size = motion.property->size;
    const int all = (1 << size) - 1;
    if (motion.axes == 0) return;
    float values[4];
    for (int i = 0; i < 4; i++) {
        const float change = motion.change[i] * part;
        values[i] = motion.from[i] + (motion.snaps ? std::round(change) : change);
    }
    // Without this, Move would take the missing offset for a push from outside and shift its
    // origin, cancelling the shake.
    if (motion.sharesTarget) {
        const Vec2 passing = PassingOffset(*motion.target, motion.property);
        values[0] += passing.x;
        values[1] += passing.y;
    }
    // The property's write sets all its numbers at once, so those not owned by this motion are
    // read and written back.
    if (motion.axes != all) {
        float now[4];
        motion.property->read(*motion.target, now);
        for (int i = 0; i < size; i++)
            if ((motion.axes >> i & 1) == 0) values[i] = now[i];
    }
    motion.property->write(*motion.target, values);
}

void MotionList::Move(Relative& motion, float part) {
    Vec2 offset = motion.hops != nullptr ? motion.hops->OffsetAt(part) : motion.amount * part;
    if (motion.snaps) offset = {std::round(offset.x), std::round(offset.y)};

    float values[4]{};
    motion.property->read(*motion.target, values);
    const Vec2 now{values[0], values[1]};
    // With origin 99 and last 102, a value of 103 makes the origin 100; the new offset then counts
    // from there.
    if (now != motion.last) motion.origin += now - motion.last;  // somebody else moved it
    motion.last = motion.origin + offset;
    values[0] = motion.last.x;
    values[1] = motion.last.y;
    motion.property->write(*motion.target, values);
}
