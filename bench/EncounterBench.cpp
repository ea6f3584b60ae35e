#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <thread>

#include "bench/FrameMeter.h"
#include "bench/PackedContent.h"
#include "engine/app/FrameLoop.h"
#include "engine/core/Background.h"
#include "engine/scene/World.h"
#include "game/foundation/assets/GameLayouts.h"
#include "game/foundation/audio/SFX.h"
#include "game/overworld/ManagerMap.h"
#include "game/save/SaveData.h"
#include "game/showcase/steps/BattlePilot.h"

namespace {

constexpr double EncounterFrame = 1.0 / 60;
constexpr int LongestEncounter = 60 * 300;  // frames
constexpr int TransitionFrames = 60;

// A companion that is one battle short of a new skill and an evolution.
ManagerMap* EnterLane() {
    World::SetSceneBuilder(GameLayouts::BuildScene);
    SaveData& save = *(SaveData::current = std::make_shared<SaveData>(0));
    save.autoSaveEnabled = false;
    for (int32_t id = 1; id <= 13; ++id) save.SetSwitch(id, true);
    save.mapID = 5;
    save.playerX = 1;
    save.playerY = 8;
    save.inventory.AddItem("lumotrap-golden", 20);
    save.party.units.push_back(Unit::Create("capling", 19, false));
    save.party.units[0]->exp = save.party.units[0]->nextEXP - 1;
    SFX::PlayGenericSelect();  // the sound device is open long before the first battle
    World::Load("SceneMap");
    do FrameLoop::RunFrame(EncounterFrame);
    while (ManagerMap::IsBusyLoadingMap || !Background::IsIdle());
    return ManagerMap::instance.Get();
}

Routine PlayToTheEnd(BattlePilot::Aim aim) {
    while (BattlePilot::IsNeeded()) {
        Routine move = BattlePilot::Move(aim);
        co_await move;
    }
}

// From the step into the grass until the map is back, with cold caches: the main thread's processor time a frame. The
// pauses between frames give the workers their time: the real ones during the transition, then a quarter of them.
void Encounter(benchmark::State& state, BattlePilot::Aim aim) {
    ManagerMap* map = PackedContent::Load() ? EnterLane() : nullptr;
    if (map == nullptr) return state.SkipWithError("there are no packs");
    std::vector<double> frames;
    for (auto _ : state) {
        frames.push_back(FrameMeter::Run(EncounterFrame, [&] {
            map->encounters.ExecuteGrassEncounter({DatabaseMonsters::GetEntry("pippo")});
            map->Start(PlayToTheEnd(aim));
        }));
        while (BattlePilot::IsNeeded() && std::ssize(frames) < LongestEncounter) {
            const double pause = std::ssize(frames) < TransitionFrames ? EncounterFrame : EncounterFrame / 4;
            std::this_thread::sleep_for(std::chrono::duration<double>(pause));
            frames.push_back(FrameMeter::Run(EncounterFrame));
        }
    }
    if (frames.empty() || BattlePilot::IsNeeded()) return state.SkipWithError("the battle was not played to its end");
    state.counters["longest_frame"] = static_cast<double>(std::ranges::max_element(frames) - frames.begin());
    std::ranges::sort(frames);
    state.counters["longest_ms"] = frames.back();
    state.counters["over_12_ms"] = static_cast<double>(frames.end() - std::ranges::upper_bound(frames, 12.0));
    state.counters["median_ms"] = frames[frames.size() / 2];
    state.counters["frames"] = static_cast<double>(frames.size());
    World::Clear();
}
BENCHMARK_CAPTURE(Encounter, VictoryAndEvolution, BattlePilot::Aim::Win)->Unit(benchmark::kMillisecond)->Iterations(1);
BENCHMARK_CAPTURE(Encounter, Capture, BattlePilot::Aim::Catch)->Unit(benchmark::kMillisecond)->Iterations(1);

}  // namespace
