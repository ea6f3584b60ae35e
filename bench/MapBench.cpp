#include <benchmark/benchmark.h>

#include <chrono>

#include "FrameLoop.h"
#include "GameLayouts.h"
#include "Input.h"
#include "ManagerMap.h"
#include "PackedContent.h"
#include "SaveData.h"
#include "World.h"

namespace {

constexpr double Frame = 1.0 / 60;

ManagerMap& Enter(int32_t map, int32_t x, int32_t y) {
    PackedContent::Load();
    World::SetSceneBuilder(GameLayouts::BuildScene);
    SaveData::current = std::make_shared<SaveData>(0);
    SaveData& save = *SaveData::current;
    save.autoSaveEnabled = false;
    save.SetSwitch(1302, true);
    save.mapID = map;
    save.playerX = x;
    save.playerY = y;
    World::Load("SceneMap");
    do FrameLoop::RunFrame(Frame);
    while (ManagerMap::IsBusyLoadingMap);
    return *ManagerMap::instance;
}

// Through a door and back: what it costs the main thread, all together and in the longest frame.
void EnterMaps(benchmark::State& state) {
    ManagerMap& map = Enter(1, 10, 8);
    double longest = 0;
    int frames = 0;
    bool isOut = true;
    for (auto _ : state) {
        isOut ? map.LoadMap(4, 1, 7, "right") : map.LoadMap(1, 38, 9, "left");
        isOut = !isOut;
        while (ManagerMap::IsBusyLoadingMap) {
            const auto begun = std::chrono::steady_clock::now();
            FrameLoop::RunFrame(Frame);
            const std::chrono::duration<double, std::milli> taken = std::chrono::steady_clock::now() - begun;
            longest = std::max(longest, taken.count());
            ++frames;
        }
    }
    state.counters["longest_ms"] = longest;
    state.counters["frames"] = frames / static_cast<double>(state.iterations());
    World::Clear();
}
BENCHMARK(EnterMaps)->Unit(benchmark::kMillisecond);

// The hero walks back and forth among so many people.
void WalkAmongPeople(benchmark::State& state) {
    ManagerMap& map = Enter(1, 10, 8);
    std::vector<EventScript> crowd;
    const auto& known = map.data->events;
    for (int32_t i = 0; static_cast<int64_t>(map.entities.All().size() + crowd.size()) <= state.range(0); ++i) {
        crowd.push_back(known[static_cast<size_t>(i) % known.size()]);
        crowd.back().id = 1000 + i;
        crowd.back().y = 20 + i % 9;
    }
    for (const EventScript& script : crowd) map.entities.CreateEvent(script);
    FrameLoop::RunFrame(Frame);
    int frame = 0;
    for (auto _ : state) {
        Input::ScriptButton("DPAD-LEFT", frame % 60 < 30);
        Input::ScriptButton("DPAD-RIGHT", frame++ % 60 >= 30);
        FrameLoop::RunFrame(Frame);
    }
    Input::Reset();
    World::Clear();
}
BENCHMARK(WalkAmongPeople)->Arg(60)->Arg(500)->Unit(benchmark::kMicrosecond);

}  // namespace
