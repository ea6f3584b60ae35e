/*
 * Turns the public calls into plans and settings for the tween service, which does the actual
 * running. A motion is described by a property, a way, a mask of axes and a goal; Make allocates a
 * node and attaches the plan to it. A Tween holds just a handle, which the service looks up again
 * on each use, so a call on an ended tween finds nothing to change. Jumps are composed of two
 * motions in a sequence of their own.
 */
#include "engine/tween/Tween.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/Object.h"
#include "engine/tween/TweenService.h"

namespace {

// Unchecked: the properties below are only for targets that were passed in as Object&.
const Object& ObjectOf(const Handled& target) {
    return static_cast<const Object&>(target);
}

// MotionList tells properties apart by their address, so each must exist once and outlast its
// motions.
constexpr TweenProperty Position{2,
                                 [](const Handled& target, float* values) {
                                     const Vec2 position = ObjectOf(target).Rect().Position();
                                     values[0] = position.x;
                                     values[1] = position.y;
                                 },
                                 [](Handled& target, const float* values) {
                                     static_cast<Object&>(target).Rect().SetPosition({values[0], values[1]});
                                 }};

constexpr TweenProperty LocalScale{2,
                                   [](const Handled& target, float* values) {
                                       const Vec2 scale = ObjectOf(target).Rect().Scale();
                                       values[0] = scale.x;
                                       values[1] = scale.y;
                                   },
                                   [](Handled& target, const float* values) {
                                       static_cast<Object&>(target).Rect().SetScale(Vec2{values[0], values[1]});
                                   }};

constexpr TweenProperty Rotation{
    1, [](const Handled& target, float* values) { values[0] = ObjectOf(target).Rect().Rotation(); },
    [](Handled& target, const float* values) { static_cast<Object&>(target).Rect().SetRotation(values[0]); }};

// Bit i stands for goal[i]; rotation uses the first bit for its single number.
constexpr uint8_t X = 1;
constexpr uint8_t Y = 2;

TweenService& Service() {
    return TweenService::Get();
}

MotionPlan Plan(const TweenProperty& property, MotionPlan::Way way, uint8_t axes, std::array<float, 4> goal) {
    MotionPlan plan;
    plan.property = &property;
    plan.way = way;
    plan.axes = axes;
    plan.goal = goal;
    return plan;
}

// At least two hops, since the last one leads home and a single one would not move at all. Vibrato
// 10 over 0.5 s gives 5. The upper limit keeps the number within int.
int HopCount(float vibrato, double seconds) {
    return std::max(2, static_cast<int>(std::lround(std::min(vibrato * seconds, 1e6))));
}

using Way = MotionPlan::Way;

}  // namespace

// --- What groups tweens

TweenId::TweenId(std::string_view text) {
    // FNV-1a; the highest bit keeps texts apart from targets.
    uint64_t hash = 0xcbf29ce484222325;
    for (const char letter : text) hash = (hash ^ static_cast<uint8_t>(letter)) * 0x100000001b3;
    // An empty text gives 0, which counts as no id and matches nothing.
    key_ = text.empty() ? 0 : hash | 1ull << 63;
}

// The same key that SetMotion stores for a moved target, so its tweens are found without SetId.
TweenId::TweenId(const Handled& target) : key_(Ref<const Handled>(&target).Key()) {}

// --- Motions

Tween Tween::Move(Object& target, Vec2 to, double seconds) {
    return Make(target, Plan(Position, Way::To, X | Y, {to.x, to.y}), seconds);
}

Tween Tween::MoveX(Object& target, float to, double seconds) {
    return Make(target, Plan(Position, Way::To, X, {to}), seconds);
}

Tween Tween::MoveY(Object& target, float to, double seconds) {
    // The 0 belongs to an axis that is not in the mask, so it never reaches the target.
    return Make(target, Plan(Position, Way::To, Y, {0, to}), seconds);
}

Tween Tween::MoveBy(Object& target, Vec2 by, double seconds) {
    return Make(target, Plan(Position, Way::By, X | Y, {by.x, by.y}), seconds);
}

Tween Tween::Jump(Object& target, Vec2 to, float height, int hops, double seconds) {
    return WithArcs(Move(target, to, seconds), target, height, hops, seconds);
}

Tween Tween::JumpBy(Object& target, Vec2 by, float height, int hops, double seconds) {
    return WithArcs(MoveBy(target, by, seconds), target, height, hops, seconds);
}

// The line and the arcs share one sequence and start together. Neither has an ease of its own, so
// the sequence's ease holds for both, also when the caller sets another one before it begins.
Tween Tween::WithArcs(Tween line, Object& target, float height, int hops, double seconds) {
    MotionPlan arcs = Plan(Position, Way::Arcs, X | Y, {0, height});
    arcs.hops = hops;
    return Sequence(target).Append(line).Join(Make(target, arcs, seconds)).SetEase(Ease::Linear);
}

Tween Tween::Shake(Object& target, double seconds, const ShakeOptions& options) {
    // Hops takes the first number as the radius, so the strength goes there alone.
    MotionPlan plan = Plan(Position, Way::Shake, X | Y, {options.strength});
    plan.hops = HopCount(options.vibrato, seconds);
    plan.randomness = options.randomness;
    plan.fadesOut = options.fadesOut;
    // Each hop is eased in itself; a curve over the whole would also bunch the hops in time.
    return Make(target, plan, seconds).SetEase(Ease::Linear);
}

Tween Tween::Punch(Object& target, Vec2 by, double seconds, float vibrato, float elasticity) {
    MotionPlan plan = Plan(Position, Way::Punch, X | Y, {by.x, by.y});
    plan.hops = HopCount(vibrato, seconds);
    plan.elasticity = elasticity;
    return Make(target, plan, seconds).SetEase(Ease::Linear);
}

Tween Tween::Scale(Object& target, float to, double seconds) {
    return Scale(target, Vec2{to, to}, seconds);
}

Tween Tween::Scale(Object& target, Vec2 to, double seconds) {
    return Make(target, Plan(LocalScale, Way::To, X | Y, {to.x, to.y}), seconds);
}

Tween Tween::ScaleX(Object& target, float to, double seconds) {
    return Make(target, Plan(LocalScale, Way::To, X, {to}), seconds);
}

Tween Tween::ScaleY(Object& target, float to, double seconds) {
    return Make(target, Plan(LocalScale, Way::To, Y, {0, to}), seconds);
}

Tween Tween::Rotate(Object& target, float to, double seconds) {
    // From 350 to 10 this turns by 20 degrees, where RotateFully would turn back by 340.
    return Make(target, Plan(Rotation, Way::ToNearest, X, {to}), seconds);
}

Tween Tween::RotateFully(Object& target, float to, double seconds) {
    return Make(target, Plan(Rotation, Way::To, X, {to}), seconds);
}

Tween Tween::RotateBy(Object& target, float by, double seconds) {
    return Make(target, Plan(Rotation, Way::By, X, {by}), seconds);
}

Tween Tween::Make(Handled& target, const MotionPlan& plan, double seconds) {
    const uint64_t handle = Service().Make(TweenService::Kind::Motion, seconds, nullptr);
    Service().SetMotion(handle, target, plan);
    return Tween(handle);
}

Tween Tween::Value(Handled& owner, std::function<float()> get, std::function<void(float)> set, float to,
                   double seconds) {
    const uint64_t handle = Service().Make(TweenService::Kind::Value, seconds, &owner);
    // The 0 is replaced by the getter's answer when the tween begins, after any delay.
    Service().Find(handle)->value =
        std::make_unique<TweenService::Value>(TweenService::Value{std::move(get), std::move(set), 0, to});
    return Tween(handle);
}

Tween Tween::After(Handled& owner, double seconds, std::function<void()> call) {
    const Tween timer = After(seconds, std::move(call));
    // Once the owner is gone the timer is dropped uncalled, so the call may refer to the owner.
    return Tween(timer).SetOwner(owner);
}

Tween Tween::After(double seconds, std::function<void()> call) {
    const uint64_t handle = Service().Make(TweenService::Kind::Timer, seconds, nullptr);
    Service().Find(handle)->call = std::move(call);
    return Tween(handle);
}

// --- Options. Those of a tween that is gone change nothing.

Tween& Tween::SetEase(Ease ease) {
    // The flag stops the search for an ease in the sequences around it. A motion takes its ease
    // when it begins; a value asks anew every frame.
    if (auto* node = Service().Find(handle_)) {
        node->hasEase = true;
        node->ease = ease;
    }
    return *this;
}

Tween& Tween::SetId(TweenId id) {
    Service().SetId(handle_, id);
    return *this;
}

Tween& Tween::SetDelay(double seconds) {
    // A sequence measures a part when it is inserted, so delay and loops have to be set before
    // that.
    if (auto* node = Service().Find(handle_)) node->delay = TweenService::ToMicros(seconds);
    return *this;
}

Tween& Tween::SetLoops(int count) {
    // 0 and 1 both run it once.
    if (auto* node = Service().Find(handle_)) node->loops = count;
    return *this;
}

Tween& Tween::SetSnapping(bool snapping) {
    if (auto* node = Service().Find(handle_)) node->snaps = snapping;
    return *this;
}

Tween& Tween::SetOwner(Handled& owner) {
    if (auto* node = Service().Find(handle_)) {
        node->hasOwner = true;
        node->owner = &owner;
    }
    return *this;
}

Tween& Tween::OnEnd(std::function<void()> call) {
    if (auto* node = Service().Find(handle_)) node->onEnd = std::move(call);
    return *this;
}

Tween& Tween::OnStep(std::function<void()> call) {
    // Goes through the service, since a tween already running must be put on the list of those
    // called every frame.
    Service().SetOnStep(handle_, std::move(call));
    return *this;
}

Tween& Tween::Begin() {
    return BeginAt(0);
}

Tween& Tween::BeginAt(double seconds) {
    // Seconds into the past: at 5 s, BeginAt(0.2) starts at 4.8. Passing on Overshoot keeps a
    // chain of motions free of frame gaps.
    Service().Begin(handle_, TweenService::ToMicros(seconds));
    return *this;
}

// --- What becomes of them

void Tween::Kill(TweenEnd end) const {
    Service().Kill(handle_, end);
}
bool Tween::IsRunning() const {
    // Also true for one that is made but has not begun.
    return Service().IsRunning(handle_);
}
double Tween::Elapsed() const {
    return Service().Elapsed(handle_);
}
double Tween::Duration() const {
    return Service().Duration(handle_);
}
void Tween::Kill(TweenId id, TweenEnd end) {
    Service().Kill(id, end);
}
bool Tween::IsRunning(TweenId id) {
    return Service().IsRunning(id);
}
double Tween::TimeLeft(TweenId id) {
    return Service().TimeLeft(id);
}
int Tween::Count() {
    return Service().Count();
}
double Tween::Overshoot() {
    return Service().Overshoot();
}
void Tween::Step(double seconds) {
    Service().Step(seconds);
}
bool Tween::AnyFinite() {
    return Service().AnyFinite();
}
void Tween::Reset() {
    Service().Reset();
}
