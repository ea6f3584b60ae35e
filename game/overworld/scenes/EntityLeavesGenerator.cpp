/*
 * Drops small batches of leaves at random intervals. Update counts a timer down and spawns a batch
 * when it runs out; each leaf then lives on its tweens alone and is destroyed by the last of them.
 * The generator keeps no list of its leaves.
 */
#include "game/overworld/scenes/EntityLeavesGenerator.h"

#include <algorithm>

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/scene/Object.h"
#include "engine/tween/Tween.h"

namespace {

using Generator = EntityLeavesGenerator;

constexpr double SecondsUntilGone = 0.5;

float Whole(int32_t reach) {
    return static_cast<float>(Random::Presentation().Int(-reach, reach));
}

float Between(float a, float b) {
    // The bounds may come in either order: the default y distances of -60 and -130 give a value
    // between -130 and -60.
    return Random::Presentation().Float(std::min(a, b), std::max(a, b));
}

}  // namespace

void EntityLeavesGenerator::Declare(Fields<Generator>& fields) {
    fields("frames", &Generator::frames).Count(1, 64);
    fields("radius", &Generator::radius);
    fields("spawnIntervalMin", &Generator::spawnIntervalMin);
    fields("spawnIntervalMax", &Generator::spawnIntervalMax);
    fields("spawnMin", &Generator::spawnMin);
    fields("spawnMax", &Generator::spawnMax);
    fields("distanceMin", &Generator::distanceMin);
    fields("distanceMax", &Generator::distanceMax);
    fields("lifetimeMin", &Generator::lifetimeMin);
    fields("lifetimeMax", &Generator::lifetimeMax);
    fields("scaleMin", &Generator::scaleMin);
    fields("scaleMax", &Generator::scaleMax);
}

void EntityLeavesGenerator::Update() {
    // The timer starts at 0, so the first update already spawns. It is set anew rather than added
    // to, so a long frame brings one batch and not several.
    timer_ -= Time::Delta();
    if (timer_ > 0 || frames.empty()) return;
    timer_ = Between(spawnIntervalMin, spawnIntervalMax);
    for (int32_t left = Random::Presentation().Int(spawnMin, spawnMax); left > 0; --left) SpawnLeaf();
}

void EntityLeavesGenerator::SpawnLeaf() {
    Object& leaf = Object::Create("leaf", &Owner());
    Image& image = leaf.Add<Image>();
    const int32_t kind = Random::Presentation().Int(0, static_cast<int32_t>(frames.size()) - 1);
    image.SetSprite(frames[static_cast<size_t>(kind)]);
    image.UseNativeSize();
    const float seconds = Between(lifetimeMin, lifetimeMax);
    leaf.Rect().SetPosition({Whole(radius), Whole(radius)});
    leaf.Rect().SetScale(Between(scaleMin, scaleMax));
    leaf.Rect().SetRotation(Whole(360));

    // This is a place relative to the generator, not a way to go from where the leaf starts, so
    // all leaves drift towards the same region.
    const Vec2 end{Between(distanceMin.x, distanceMax.x), Between(distanceMin.y, distanceMax.y)};
    Tween::Move(leaf, end, seconds).SetEase(Ease::Linear);
    Tween::Fade(image, 0, seconds);
    Tween::RotateBy(leaf, Whole(360), seconds);
    // The leaf outlasts its fade by half a second, so the tweens above are done before it goes:
    // with 3 seconds of life it is destroyed at 3.5.
    Tween::DestroyAfter(leaf, seconds + SecondsUntilGone);
}
