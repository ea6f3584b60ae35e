/*
 * Times two actions of the settings menu by stepping whole game frames by hand. OpenMenu builds a
 * running game with a shown menu and lets it run for a second; each benchmark then makes its press
 * and counts the frames that follow. OpenSettings needs a fresh menu every round, while OpenSlots
 * keeps one menu and repeats the press. The scene is global, so World::Clear has to end what
 * OpenMenu began.
 */
#include <benchmark/benchmark.h>
#include <unistd.h>

#include "bench/PackedContent.h"
#include "engine/app/FrameLoop.h"
#include "engine/core/Files.h"
#include "engine/scene/Canvas.h"
#include "engine/scene/World.h"
#include "game/foundation/assets/GameLayouts.h"
#include "game/frontend/settings/UIMenuSettings.h"
#include "game/save/SaveData.h"
#include "game/showcase/SampleGame.h"
#include "game/ui/UIMenu.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

constexpr double SettingsFrameSeconds = 1.0 / 40;

void Run(double seconds) {
    // A span that is no whole number of frames gets one frame more. Twice SettingsFrameSeconds
    // gives two: passed is 0, then one frame, and at two it stops.
    for (double passed = 0; passed < seconds; passed += SettingsFrameSeconds) FrameLoop::RunFrame(SettingsFrameSeconds);
}

UIMenu& OpenMenu() {
    PackedContent::Load();
    GameLayouts::Provide();
    SampleGame::Begin();
    Object& stage = Object::Create("stage");
    stage.Add<Canvas>();
    UIMenu& menu = *UIPrefabLoader::Spawn<UIMenu>("ui-menu", &stage);
    menu.Initialize();
    menu.Show();
    Run(1);
    return menu;
}

// The frames from the press on: the list is built in them the first time.
void OpenSettings(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        // Made anew in every round and outside the timing, or later rounds would find the list
        // already built.
        UIMenu& menu = OpenMenu();
        state.ResumeTiming();
        menu.Open(UIMenu::Settings);
        Run(2 * SettingsFrameSeconds);
        state.PauseTiming();
        World::Clear();
        state.ResumeTiming();
    }
}
BENCHMARK(OpenSettings)->Unit(benchmark::kMillisecond);

// The frame of the press that shows the four slots, all of them full.
void OpenSlots(benchmark::State& state) {
    const auto folder = std::filesystem::temp_directory_path() / ("settings-bench-" + std::to_string(getpid()));
    // The process number in the name keeps two runs apart. The folder is set before the slots are
    // written, so they do not land among the player's saves.
    Files::SetPersistentFolder(folder);
    UIMenu& menu = OpenMenu();
    for (int32_t slot = 4; slot >= 1; --slot) SaveData::PerformSaveData(slot, *SaveData::current);
    menu.Open(UIMenu::Settings);
    Run(1);
    UIMenuSettings& settings = *menu.Owner().Collect<UIMenuSettings>().front();
    for (auto _ : state) {
        settings.RunEntry("load");
        FrameLoop::RunFrame(SettingsFrameSeconds);
    }
    World::Clear();
    std::filesystem::remove_all(folder);
}
BENCHMARK(OpenSlots)->Unit(benchmark::kMillisecond);

}  // namespace
