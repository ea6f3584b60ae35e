/*
 * Times entering maps and walking on a crowded one. Enter mounts the content, makes a new save and
 * loads the map scene, running frames until the map is there. Entrances then follows each further
 * change of map frame by frame, collecting the longest frame, the main thread's total and the
 * number of frames. The benchmarks differ in the maps they pass through: a door and back, a small
 * room to the crowded map, every map in turn, or a walk without leaving.
 */
#include <benchmark/benchmark.h>

#include <chrono>
#include <thread>

#include "bench/CrowdedMap.h"
#include "bench/FrameMeter.h"
#include "bench/PackedContent.h"
#include "engine/app/FrameLoop.h"
#include "engine/input/Input.h"
#include "engine/scene/World.h"
#include "game/foundation/assets/GameLayouts.h"
#include "game/foundation/audio/SFX.h"
#include "game/overworld/ManagerMap.h"
#include "game/overworld/MapLoader.h"
#include "game/save/SaveData.h"
#include "game/showcase/SampleGame.h"

namespace {

constexpr double MapFrameSeconds = 1.0 / 60;

using Clock = std::chrono::steady_clock;
using Milliseconds = std::chrono::duration<double, std::milli>;

// None without packs.
ManagerMap* Enter(benchmark::State& state, int32_t map, int32_t x, int32_t y) {
    // The packs come first; the crowded map is then mounted together with them.
    if (!PackedContent::Load() || !CrowdedMap::Mount()) {
        state.SkipWithError("there are no packs");
        return nullptr;
    }
    World::SetSceneBuilder(GameLayouts::BuildScene);
    // The save says which map and place to begin with, so it is filled in before the scene is
    // loaded.
    SaveData::current = std::make_shared<SaveData>(0);
    SaveData& save = *SaveData::current;
    save.autoSaveEnabled = false;
    save.SetSwitch(1, true);
    save.mapID = map;
    save.playerX = x;
    save.playerY = y;
    World::Load("SceneMap");
    // At least one frame runs before the flag is asked, so that loading can get under way.
    do FrameLoop::RunFrame(MapFrameSeconds);
    while (ManagerMap::IsBusyLoadingMap);
    return ManagerMap::instance.Get();
}

// What entering a map costs: the main thread's time altogether and in the longest frame, and how long a player waits.
struct Entrances {
    double longest = 0;
    double busy = 0;
    int frames = 0;

    // The first frame runs even though nothing is loading yet, because begin is still set. Handing
    // it over empties it, so it is called once and from then on only the loading keeps the loop
    // going.
    void Watch(std::function<void()> begin) {
        while (begin || ManagerMap::IsBusyLoadingMap) {
            const auto begun = Clock::now();
            const double taken = FrameMeter::Run(MapFrameSeconds, std::exchange(begin, nullptr));
            longest = std::max(longest, taken);
            busy += taken;
            ++frames;
            // Waits out the rest of the sixtieth of a second, which gives loading on other threads
            // its real time. After a frame that took longer it doesn't wait.
            std::this_thread::sleep_until(begun + std::chrono::duration<double>(MapFrameSeconds));
        }
    }
    void Tell(benchmark::State& state) const {
        const auto entrances = static_cast<double>(state.iterations());
        // Time and frames are averages for one entrance; the longest frame is that of all
        // entrances together.
        state.counters["busy_ms"] = busy / entrances;
        state.counters["longest_ms"] = longest;
        state.counters["frames"] = frames / entrances;
    }
};

// Through a door and back.
void EnterMaps(benchmark::State& state) {
    ManagerMap* map = Enter(state, 1, 10, 8);
    if (map == nullptr) return;
    Entrances entrances;
    bool isOut = true;
    for (auto _ : state) {
        entrances.Watch([&] { isOut ? map->LoadMap(5, 1, 7, "right") : map->LoadMap(1, 38, 9, "left"); });
        isOut = !isOut;
    }
    entrances.Tell(state);
    World::Clear();
}
BENCHMARK(EnterMaps)->Unit(benchmark::kMillisecond)->UseRealTime();

// From a small room into the largest and busiest of maps.
void EnterCrowdedMap(benchmark::State& state) {
    ManagerMap* map = Enter(state, 2, 3, 2);
    if (map == nullptr) return;
    Entrances entrances;
    for (auto _ : state) {
        entrances.Watch([&] { map->LoadMap(CrowdedMap::ID, 30, 20, "down"); });
        state.PauseTiming();
        // The way back is watched by an object that is thrown away, so it doesn't enter the
        // figures.
        Entrances().Watch([&] { map->LoadMap(2, 3, 2, "down"); });
        state.ResumeTiming();
    }
    entrances.Tell(state);
    World::Clear();
}
BENCHMARK(EnterCrowdedMap)->Unit(benchmark::kMillisecond)->UseRealTime();

// Every map of the story for the first time, with a full storage to be auto-saved, and with the story's switches on up
// to the argument. The label names the maps with the longest frame and the longest wait.
void EnterEveryMap(benchmark::State& state) {
    constexpr int FullStorage = 900;
    ManagerMap* map = Enter(state, 2, 3, 2);
    if (map == nullptr) return;
    SFX::PlayGenericSelect();  // opens the audio device, as the title does
    SampleGame::FillStorage(FullStorage);
    SaveData::current->autoSaveEnabled = true;
    // Switches 1 to 6 in one run and 1 to 300 in the other.
    SaveData::current->SetSwitches(true, 1, static_cast<int32_t>(state.range(0)));
    std::vector<Maps::Place> places;
    for (int32_t id = 1; id <= Maps::Last; ++id) {
        // Maps without a free place are left out, and so is the crowded map, which isn't part of
        // the story.
        const auto place = id != CrowdedMap::ID ? MapLoader::FindFreePlace({id, 8, 8}) : std::nullopt;
        if (place) places.push_back(*place);
    }
    std::pair<double, int32_t> longest, slowest;
    for (auto _ : state) {
        for (const Maps::Place& place : places) {
            Entrances entrance;
            const auto begun = Clock::now();
            entrance.Watch([&] { map->LoadMap(place.map, place.x, place.y, "down"); });
            // A change of map that didn't happen would otherwise pass for a very quick one.
            if (SaveData::current->mapID != place.map) state.SkipWithError("a map was not entered");
            // Pairs compare by time first, so the largest brings its map's number along for the
            // label.
            longest = std::max(longest, {entrance.longest, place.map});
            slowest = std::max(slowest, {Milliseconds(Clock::now() - begun).count(), place.map});
        }
    }
    state.counters["maps"] = static_cast<double>(places.size());
    state.counters["longest_ms"] = longest.first;
    state.counters["wait_ms"] = slowest.first;
    state.SetLabel(fmt::format("maps {} and {}", longest.second, slowest.second));
    World::Clear();
}
// One round only, as a second would no longer enter the maps for the first time.
BENCHMARK(EnterEveryMap)->Arg(6)->Arg(300)->Iterations(1)->Unit(benchmark::kMillisecond);

// The hero walks back and forth among so many people.
void WalkAmongPeople(benchmark::State& state) {
    ManagerMap* entered = Enter(state, CrowdedMap::ID, 30, 20);
    if (entered == nullptr) return;
    ManagerMap& map = *entered;
    std::vector<EventScript> crowd;
    const auto& known = map.stage->data->events;
    // Adds people until there is one entity more than the argument, 501 for 500; if the map
    // already has that many, none is added.
    for (int32_t i = 0; static_cast<int64_t>(map.entities.All().size() + crowd.size()) <= state.range(0); ++i) {
        crowd.push_back(known[static_cast<size_t>(i) % known.size()]);
        // Numbers from 1000 up don't clash with the crowd's own 1 to 60.
        crowd.back().id = 1000 + i;
        crowd.back().y = 20 + i % 9;
    }
    // Created in a loop of their own, since the one above adds both counts and would count each
    // newcomer twice.
    for (const EventScript& script : crowd) map.entities.CreateEvent(script);
    FrameLoop::RunFrame(MapFrameSeconds);
    int frame = 0;
    for (auto _ : state) {
        // Thirty frames left, then thirty right. The frame number goes up in the second call, so
        // both see the same one.
        Input::ScriptButton("DPAD-LEFT", frame % 60 < 30);
        Input::ScriptButton("DPAD-RIGHT", frame++ % 60 >= 30);
        FrameLoop::RunFrame(MapFrameSeconds);
    }
    Input::Reset();
    World::Clear();
}
BENCHMARK(WalkAmongPeople)->Arg(60)->Arg(500)->Unit(benchmark::kMicrosecond);

}  // namespace
