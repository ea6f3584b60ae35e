/*
 * Computes the offset of a motion that returns to its start. Arcs follow a formula of the time
 * alone. Shakes and punches glide between turning points, which TurnTo makes strictly in order,
 * since each builds on the one before.
 */
#include "engine/tween/Hops.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/core/Random.h"

namespace {

constexpr float Degree = std::numbers::pi_v<float> / 180;

}  // namespace

Hops::Hops(const MotionPlan& plan)
    : way_(plan.way),
      fadesOut_(plan.fadesOut),
      count_(std::max(1, plan.hops)),
      randomness_(plan.randomness),
      elasticity_(plan.elasticity),
      amount_{plan.goal[0], plan.goal[1]} {}

Vec2 Hops::OffsetAt(float part) {
    if (part >= 1) return {};
    const float hops = part * static_cast<float>(count_);
    const float inHop = hops - std::floor(hops);
    // A parabola: 0 at both ends of a hop, the full amount at its middle.
    if (way_ == MotionPlan::Way::Arcs) return amount_ * (4 * inHop * (1 - inHop));

    const int hop = static_cast<int>(hops);
    if (hop < hop_) hop_ = -1;
    while (hop_ < hop) TurnTo(hop_ + 1);
    return Lerp(from_, to_, Eased(Ease::Standard, inHop));
}

void Hops::TurnTo(int hop) {
    from_ = hop == 0 ? Vec2{} : to_;
    hop_ = hop;
    const float strength = fadesOut_ ? 1 - static_cast<float>(hop) / static_cast<float>(count_) : 1;
    if (hop == count_ - 1) {
        to_ = {};  // the last one leads home
    } else if (way_ == MotionPlan::Way::Punch) {
        // With a goal of 10, four fading hops and elasticity 1 this gives 10, -7.5 and 5, and then
        // home.
        to_ = amount_ * (hop % 2 == 0 ? strength : -strength * elasticity_);
    } else {
        // Always to the other side, more or less.
        Random& random = Random::Presentation();
        angle_ = hop == 0 ? random.Float(0, 360) : angle_ + 180 + random.Float(-randomness_, randomness_);
        to_ = Vec2{std::cos(angle_ * Degree), std::sin(angle_ * Degree)} * (amount_.x * strength);
    }
}
