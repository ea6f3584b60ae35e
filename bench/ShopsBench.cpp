/*
 * Measures how long the slowest frame takes while a screen opens over the map, first fresh and
 * then a second time. EnterVillage brings the game to a loaded map, and LongestFrameOfOpening
 * steps the frames and reads the thread's clock around each. The result reaches the library
 * through SetIterationTime, so every benchmark here has to be registered with Once.
 */
#include <benchmark/benchmark.h>

#include <ctime>

#include "FrameLoop.h"
#include "GameLayouts.h"
#include "ManagerMap.h"
#include "PackedContent.h"
#include "SampleGame.h"
#include "SaveData.h"
#include "SFX.h"
#include "World.h"

namespace {

constexpr double SecondsAFrame = 1.0 / 40;
constexpr int FramesToEnter = 60;

// Processor time of the calling thread only: waiting, and work done on other threads, does not
// count.
double ThreadSeconds() {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
}

bool EnterVillage() {
    if (!PackedContent::Load()) return false;
    GameLayouts::Provide();
    World::SetSceneBuilder(GameLayouts::BuildScene);
    SampleGame::Begin();
    SaveData::current->autoSaveEnabled = false;
    SaveData::current->SetSwitches(true, 1, 6);
    World::Load("SceneMap");
    SFX::PlayGenericSelect();
    // 60 frames of 1/40 s are 1.5 s of game time, in which the map has to finish loading; the
    // return value tells whether it did.
    for (int frame = 0; frame < FramesToEnter; ++frame) FrameLoop::RunFrame(SecondsAFrame);
    return ManagerMap::instance && !ManagerMap::IsBusyLoadingMap;
}

// Screens fill themselves while they slide in, so it is the longest of those frames that counts, in processor time.
double LongestFrameOfOpening(MapScreens& screens, const char* screen, const char* subject) {
    double longest = 0;
    for (int frame = 0; frame < FramesToEnter; ++frame) {
        const double start = ThreadSeconds();
        // Opened inside the measured span, so the cost of the call itself counts towards the first
        // frame.
        if (frame == 0) screens.Open(screen, subject);
        FrameLoop::RunFrame(SecondsAFrame);
        longest = std::max(longest, ThreadSeconds() - start);
    }
    return longest;
}

// The very first opening over the village. "again" is the next one, in milliseconds.
void OpenOverMap(benchmark::State& state, const char* screen, const char* subject) {
    if (!EnterVillage()) return state.SkipWithError("the village can't be entered");
    MapScreens& screens = ManagerMap::instance->screens;
    for (auto _ : state) state.SetIterationTime(LongestFrameOfOpening(screens, screen, subject));
    // A screen that never opened would otherwise report the time of idle frames as a good result.
    if (screens.Find(screen) == nullptr) state.SkipWithError("the screen did not open");
    screens.CloseForMapLoad();
    // One frame between closing and opening again, so that the end of a frame has removed what was
    // destroyed.
    FrameLoop::RunFrame(SecondsAFrame);
    state.counters["again"] = LongestFrameOfOpening(screens, screen, subject) * 1000;
    World::Clear();
}

// More than one iteration would mix later openings into the figure for the first.
void Once(benchmark::internal::Benchmark* benchmark) {
    benchmark->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);
}
BENCHMARK_CAPTURE(OpenOverMap, shop, "ui-shop", "wickmoor")->Apply(Once);
BENCHMARK_CAPTURE(OpenOverMap, crafting, "ui-crafting", "wickmoor")->Apply(Once);
BENCHMARK_CAPTURE(OpenOverMap, relearning, "ui-learning", "")->Apply(Once);
BENCHMARK_CAPTURE(OpenOverMap, trade, "ui-trade", "trader-1801")->Apply(Once);
BENCHMARK_CAPTURE(OpenOverMap, warpstones, "ui-warpstones", "")->Apply(Once);
BENCHMARK_CAPTURE(OpenOverMap, quest, "ui-quest-popup", "2")->Apply(Once);
BENCHMARK_CAPTURE(OpenOverMap, numberLock, "ui-number-guessing", "")->Apply(Once);

}  // namespace
