/*
 * Times how long interface templates, the starter selection, a scrolling list and whole sample
 * screens take to appear or move. MakeStage gives each benchmark a canvas to build on, after the
 * packs and layouts are there. The opening benchmarks time a spawn with its first frame, then
 * pause the clock, take everything down and run one more frame, so that each iteration starts from
 * an empty stage.
 */
#include <benchmark/benchmark.h>

#include <chrono>

#include "bench/PackedContent.h"
#include "engine/app/FrameLoop.h"
#include "engine/scene/Canvas.h"
#include "engine/scene/World.h"
#include "game/foundation/assets/GameLayouts.h"
#include "game/frontend/starter/UIStarterSelection.h"
#include "game/showcase/SampleGame.h"
#include "game/showcase/Showcase.h"
#include "game/ui/lists/OSAUIDebugger.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

constexpr double FrameSeconds = 1.0 / 40;

// None without packs.
Object* MakeStage(benchmark::State& state) {
    // The benchmark is marked as skipped before null is returned, so callers just leave. The stage
    // belongs to the world and goes with World::Clear.
    if (!PackedContent::Load()) {
        state.SkipWithError("there are no packs");
        return nullptr;
    }
    GameLayouts::Provide();
    Object& stage = Object::Create("stage");
    stage.Add<Canvas>();
    return &stage;
}

// A template from its file to the end of its first frame.
void OpenTemplate(benchmark::State& state, const char* prefab) {
    Object* made = MakeStage(state);
    if (made == nullptr) return;
    Object& stage = *made;
    // Gives the templates a running game to show; a stage alone has no save data.
    SampleGame::Begin();
    for (auto _ : state) {
        benchmark::DoNotOptimize(UIPrefabLoader::SpawnObject(prefab, &stage));
        FrameLoop::RunFrame(FrameSeconds);
        state.PauseTiming();
        stage.DestroyChildren();
        // An untimed frame after the children are destroyed, so that what is left of their removal
        // doesn't fall into the next measured frame.
        FrameLoop::RunFrame(FrameSeconds);
        state.ResumeTiming();
    }
    World::Clear();
}
BENCHMARK_CAPTURE(OpenTemplate, confirmation, "ui-confirmation")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenTemplate, header, "ui-visor")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenTemplate, menu, "ui-menu")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenTemplate, starters, "ui-starter")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenTemplate, rules, "ui-custom-configuration")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenTemplate, party, "widgets/team")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenTemplate, creature, "widgets/unit-info")->Unit(benchmark::kMillisecond);

// The nine starters with their bodies, up to the frame in which they are complete.
void OfferStarters(benchmark::State& state) {
    Object* made = MakeStage(state);
    if (made == nullptr) return;
    Object& stage = *made;
    SampleGame::Begin();
    for (auto _ : state) {
        // Unlike OpenTemplate this also calls Begin, so the time includes the offering of the
        // starters and not just the empty screen.
        UIPrefabLoader::Spawn<UIStarterSelection>("ui-starter", &stage)->Begin();
        FrameLoop::RunFrame(FrameSeconds);
        state.PauseTiming();
        stage.DestroyChildren();
        FrameLoop::RunFrame(FrameSeconds);
        state.ResumeTiming();
    }
    World::Clear();
}
BENCHMARK(OfferStarters)->Unit(benchmark::kMillisecond);

// One frame of a list on its way through all its entries.
void ScrollList(benchmark::State& state) {
    Object* made = MakeStage(state);
    if (made == nullptr) return;
    Object& stage = *made;
    OSAUIDebugger& list = *UIPrefabLoader::Spawn<OSAUIDebugger>("lists/debugger", &stage);
    list.Rect().SetSize({600, 900});
    const auto count = static_cast<int>(state.range(0));
    // Entries go straight into the data, which the list does not learn of until NotifyChanged
    // below.
    for (int i = 0; i < count; ++i) list.Data.push_back({"Entry " + std::to_string(i), nullptr, false});
    list.NotifyChanged();
    // The first rows are made in this frame, ahead of the loop, which is to time scrolling alone.
    FrameLoop::RunFrame(FrameSeconds);
    bool isAtEnd = false;
    for (auto _ : state) {
        // Turns round whenever a scroll has ended: first to the last entry, then to entry 0, and
        // so on, so the list keeps moving however many iterations run. A way takes one second, or
        // 40 frames, so 10,000 entries pass at about 250 a frame on average, but 10 entries at one
        // in four frames.
        if (!list.List().IsScrolling()) {
            isAtEnd = !isAtEnd;
            list.ScrollTo(isAtEnd ? count - 1 : 0, {.seconds = 1});
        }
        FrameLoop::RunFrame(FrameSeconds);
    }
    state.counters["visible"] = list.VisibleCount();
    // -1 stands for a list without visible rows, whose first view must not be asked for.
    state.counters["at"] = list.VisibleCount() > 0 ? list.VisibleViews(0)->ItemIndex : -1;
    World::Clear();
}
BENCHMARK(ScrollList)->Arg(10)->Arg(100)->Arg(10'000)->Unit(benchmark::kMicrosecond);

// A whole screen with sample data, as its owner opens it. "first" tells how long the very first opening took. They
// come last, since sounds take some time of every frame once one has been played.
void OpenScreen(benchmark::State& state, const char* name) {
    Object* made = MakeStage(state);
    if (made == nullptr) return;
    Object& stage = *made;
    SampleGame::Begin();
    Showcase& showcase = stage.Add<Showcase>();
    const Showcase::Opener& open = Showcase::All().at(name);
    // Taken before the loop and not set again, so it is the start of the first opening alone.
    const auto start = std::chrono::steady_clock::now();
    double first = 0;
    for (auto _ : state) {
        open(showcase);
        FrameLoop::RunFrame(FrameSeconds);
        state.PauseTiming();
        const std::chrono::duration<double, std::milli> passed = std::chrono::steady_clock::now() - start;
        // Kept from the first pass only, when `first` is still 0. Later values would count all
        // earlier openings and the untimed clearing as well.
        if (first == 0) first = passed.count();
        // Takes down what the opener has made, while the showcase itself stays on the stage for
        // the next pass.
        showcase.Clear();
        FrameLoop::RunFrame(FrameSeconds);
        state.ResumeTiming();
    }
    state.counters["first"] = first;
    World::Clear();
}
BENCHMARK_CAPTURE(OpenScreen, menu, "ui-menu")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenScreen, dialog, "ui-confirmation")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenScreen, items, "widgets/items")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenScreen, party, "widgets/team")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenScreen, creature, "widgets/unit-info")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenScreen, encyclopedia, "lists/database")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenScreen, shop, "lists/shop")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenScreen, storage, "lists/storage")->Unit(benchmark::kMillisecond);

}  // namespace
