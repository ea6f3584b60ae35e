/*
 * Times what visual effects cost: starting the largest one, and running frames while ten of them
 * play. Both benchmarks need the packs and skip with an error without them. They play effects on
 * one layer object and empty it between rounds while the clock is paused, so what is left of a
 * round doesn't add to the next.
 */
#include <benchmark/benchmark.h>

#include "bench/PackedContent.h"
#include "engine/app/FrameLoop.h"
#include "engine/scene/Object.h"
#include "engine/scene/World.h"
#include "game/data/EffectScripts.h"
#include "game/effects/EffectRegistry.h"
#include "game/foundation/assets/Cache.h"

namespace {

constexpr double Frame = 1 / 40.0;
constexpr const char* Largest = "fx_kinetic_sponge";
constexpr const char* Ten[] = {"fx_bite",         "fx_kinetic_sponge", "fx_thunder", "fx_tornado", "fx_poison_sting",
                               "fx_status_sleep", "fx_granite",        "fx_blaze",   "fx_tsunami", "fx_new_fire_3"};

Object& MakeLayer() {
    EffectScripts::Initialize();
    return Object::Create("layer");
}

// From the call until everything of it is scheduled.
void StartLargestEffect(benchmark::State& state) {
    if (!PackedContent::Mount()) return state.SkipWithError("there are no packs");
    Object& layer = MakeLayer();
    for (auto _ : state) {
        QuickFX::Play(Largest, layer, 0, 0);
        World::StartNew();
        state.PauseTiming();
        // Without this the layer would gather the children of each round, and later rounds would
        // measure a fuller world.
        layer.DestroyChildren();
        QuickFX::ClearAllTrackedInstances();
        FrameLoop::RunFrame(Frame);
        state.ResumeTiming();
    }
    World::Clear();
}
BENCHMARK(StartLargestEffect)->Unit(benchmark::kMicrosecond);

// All frames of the two seconds in which ten effects play; their pictures are loaded before.
void FrameWithTenEffects(benchmark::State& state) {
    if (!PackedContent::Mount()) return state.SkipWithError("there are no packs");
    Object& layer = MakeLayer();
    // Two seconds at 40 frames each.
    constexpr int FramesOfRound = 80;
    const auto start = [&layer] {
        layer.DestroyChildren();
        QuickFX::ClearAllTrackedInstances();
        for (const char* effect : Ten) QuickFX::Play(effect, layer, 0, 0);
        FrameLoop::RunFrame(Frame);
    };
    // One whole round ahead of the timing, so that the timed ones don't pay for first use.
    start();
    for (int i = 0; i < FramesOfRound; i++) FrameLoop::RunFrame(Frame);
    int frame = 0;
    for (auto _ : state) {
        // Restarts the ten at frames 0, 80, 160 and so on. The frame that start() runs itself
        // isn't timed.
        if (frame++ % FramesOfRound == 0) {
            state.PauseTiming();
            start();
            state.ResumeTiming();
        }
        FrameLoop::RunFrame(Frame);
    }
    World::Clear();
    Cache::ClearGFX(true);
}
BENCHMARK(FrameWithTenEffects)->Unit(benchmark::kMicrosecond);

}  // namespace
