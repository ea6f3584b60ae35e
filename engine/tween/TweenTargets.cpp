/*
 * Makes the tweens that move a colour, a group's alpha or a sound's volume. Each one pairs its
 * target with a plan of property, axes and goal, and hands both to Make. A property holds a count
 * and two functions that read and write the target as plain floats.
 */
#include "engine/audio/AudioSource.h"
#include "engine/scene/Canvas.h"
#include "engine/scene/Graphic.h"
#include "engine/tween/Motion.h"
#include "engine/tween/Tween.h"

namespace {

// One bit for each value, the lowest for values[0]: alpha is values[3], so 1 << 3 = 8, and all
// four give 15.
constexpr uint8_t Alpha = 8;
constexpr uint8_t AllOfAColor = 15;

// The casts are unchecked, so this goes only with a Graphic; the parameter types of the functions
// below see to that.
constexpr TweenProperty ColorOfGraphic{
    4,
    [](const Handled& target, float* values) {
        const Color& color = static_cast<const Graphic&>(target).GetColor();
        values[0] = color.r;
        values[1] = color.g;
        values[2] = color.b;
        values[3] = color.a;
    },
    [](Handled& target, const float* values) {
        static_cast<Graphic&>(target).SetColor({values[0], values[1], values[2], values[3]});
    }};

constexpr TweenProperty AlphaOfGroup{
    1, [](const Handled& target, float* values) { values[0] = static_cast<const Group&>(target).GetAlpha(); },
    [](Handled& target, const float* values) { static_cast<Group&>(target).SetAlpha(values[0]); }};

constexpr TweenProperty Volume{
    1, [](const Handled& target, float* values) { values[0] = static_cast<const AudioSource&>(target).GetVolume(); },
    [](Handled& target, const float* values) { static_cast<AudioSource&>(target).SetVolume(values[0]); }};

// The plan keeps only the property's address, so never pass a temporary; the constants above live
// as long as the program.
MotionPlan Plan(const TweenProperty& property, uint8_t axes, std::array<float, 4> goal) {
    MotionPlan plan;
    plan.property = &property;
    plan.axes = axes;
    plan.goal = goal;
    return plan;
}

}  // namespace

Tween Tween::Tint(Graphic& target, const Color& to, double seconds) {
    return Make(target, Plan(ColorOfGraphic, AllOfAColor, {to.r, to.g, to.b, to.a}), seconds);
}

Tween Tween::TintOnly(Graphic& target, const Color& to, double seconds) {
    // 15 & ~8 = 7 leaves alpha out, so the 0 is no goal.
    return Make(target, Plan(ColorOfGraphic, AllOfAColor & ~Alpha, {to.r, to.g, to.b, 0}), seconds);
}

Tween Tween::Fade(Graphic& target, float to, double seconds) {
    return Make(target, Plan(ColorOfGraphic, Alpha, {0, 0, 0, to}), seconds);
}

Tween Tween::Fade(Group& target, float to, double seconds) {
    return Make(target, Plan(AlphaOfGroup, 1, {to}), seconds);
}

Tween Tween::Fade(AudioSource& target, float to, double seconds) {
    return Make(target, Plan(Volume, 1, {to}), seconds);
}
