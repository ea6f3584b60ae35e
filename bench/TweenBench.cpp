/*
 * Measures the tween engine without the rest of a frame: many running tweens of one kind, and
 * short ones that start and end. StepTweens holds the shared set-up and loop, and its callers pass
 * only the function that starts one tween on an object. Tweens and objects are global, so each
 * benchmark clears both before the next one.
 */
#include <benchmark/benchmark.h>

#include "engine/scene/Canvas.h"
#include "engine/scene/Image.h"
#include "engine/scene/Object.h"
#include "engine/scene/World.h"
#include "engine/tween/Tween.h"

namespace {

constexpr int TweenCount = 10000;
constexpr double TweenFrameSeconds = 1 / 60.0;

void StepTweens(benchmark::State& state, const std::function<void(Object&)>& start) {
    Object& root = Object::Create("root");
    root.Add<Canvas>();
    for (int i = 0; i < TweenCount; i++) start(Object::Create("part", &root));
    // One step before the timing, so that what a tween does only on its first step is not
    // measured.
    Tween::Step(TweenFrameSeconds);
    for (auto _ : state) {
        Tween::Step(TweenFrameSeconds);
        // As drawing does, or the next step would find them moved already.
        for (const Object* part : root.Children()) benchmark::DoNotOptimize(part->Rect().ToWorld());
    }
    Tween::Reset();
    World::Clear();
}

void StepMoves(benchmark::State& state) {
    // A duration of 1e6 s is 60 million steps of 1/60 s, so no tween ends while it is measured.
    StepTweens(state, [](Object& object) { Tween::Move(object, {1000, 1000}, 1e6); });
}
BENCHMARK(StepMoves)->Unit(benchmark::kMillisecond);

void StepRelativeMoves(benchmark::State& state) {
    StepTweens(state, [](Object& object) { Tween::MoveBy(object, {1000, 1000}, 1e6); });
}
BENCHMARK(StepRelativeMoves)->Unit(benchmark::kMillisecond);

void StepFades(benchmark::State& state) {
    StepTweens(state, [](Object& object) { Tween::Fade(object.Add<Image>(), 0, 1e6); });
}
BENCHMARK(StepFades)->Unit(benchmark::kMillisecond);

void StartAndEndTweens(benchmark::State& state) {
    Object& box = Object::Create("box");
    for (auto _ : state) {
        for (int i = 0; i < 100; i++) Sequence(box).Append(Tween::MoveBy(box, {1, 0}, TweenFrameSeconds)).Call([] {});
        // The move lasts exactly one step; the second step leaves the sequence room to reach its
        // call and end.
        Tween::Step(TweenFrameSeconds);
        Tween::Step(TweenFrameSeconds);
    }
    state.SetItemsProcessed(state.iterations() * 100);
    Tween::Reset();
    World::Clear();
}
BENCHMARK(StartAndEndTweens);

}  // namespace
