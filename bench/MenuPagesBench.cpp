/*
 * Finds the slowest frame while menu pages, the storage and other screens open over a loaded map,
 * and times the sorting of full boxes. The opening benchmarks enter the village first, hand the
 * opening to the first measured frame as its action, run on for a second or more and then leave
 * the village. Their results are the counters, since the benchmark's own time spans whole runs of
 * frames. The current save, the world and the scripted input are shared by the whole process, so a
 * benchmark has to give back what it has changed.
 */
#include <benchmark/benchmark.h>

#include <algorithm>

#include "bench/FrameMeter.h"
#include "bench/PackedContent.h"
#include "engine/core/Background.h"
#include "engine/input/Input.h"
#include "engine/scene/World.h"
#include "game/foundation/assets/GameLayouts.h"
#include "game/foundation/audio/SFX.h"
#include "game/menus/database/UIMenuDatabase.h"
#include "game/menus/storage/StorageSorter.h"
#include "game/menus/storage/UIStorage.h"
#include "game/overworld/ManagerMap.h"
#include "game/save/SaveData.h"
#include "game/showcase/SampleGame.h"
#include "game/ui/UIMenu.h"

// All of them over the village, with 900 stored creatures, every species seen and every item owned. Counters are
// milliseconds of the main thread's own time in the slowest frame, the map's share included. Each is a first opening
// only when it runs alone in its process.
namespace {

constexpr double PageFrameSeconds = 1.0 / 40;
constexpr int FramesOfASecond = 40;
constexpr int FullStorage = 900;

// On false the benchmark is already marked as skipped, so a caller has nothing to do but return.
// The packs are loaded before the sample game begins and its storage is filled.
bool BeginFullGame(benchmark::State& state) {
    if (!PackedContent::Load()) {
        state.SkipWithError("there are no packs");
        return false;
    }
    GameLayouts::Provide();
    SampleGame::Begin();
    SampleGame::FillStorage(FullStorage);
    return true;
}

// The slowest of some frames, the first of which begins with `action`.
double SlowestFrame(int frames, const std::function<void()>& action = nullptr) {
    // Measured outside the loop so that the action runs once, in the first frame. One frame
    // therefore runs even if `frames` is 0.
    double slowest = FrameMeter::Run(PageFrameSeconds, action);
    for (int i = 1; i < frames; ++i) slowest = std::max(slowest, FrameMeter::Run(PageFrameSeconds));
    return slowest;
}

// Frames follow each other without a pause here, so each waits for what earlier ones have asked of the workers.
bool EnterVillage(benchmark::State& state) {
    if (!BeginFullGame(state)) return false;
    Background::SetScripted(true);
    // Set before the load below, which gives the scene by name and leaves the building to this
    // function.
    World::SetSceneBuilder(GameLayouts::BuildScene);
    SaveData::current->autoSaveEnabled = false;
    SaveData::current->SetSwitches(true, 1, 6);
    World::Load("SceneMap");
    SFX::PlayGenericSelect();  // opens the audio device, as the title does
    // 4 * 40 = 160 frames, four seconds of game time, in which the map has to finish loading.
    // Their times are dropped, so the cost of entering is in no counter.
    SlowestFrame(4 * FramesOfASecond);
    const bool hasEntered = ManagerMap::instance && !ManagerMap::IsBusyLoadingMap;
    if (!hasEntered) state.SkipWithError("the village can't be entered");
    return hasEntered;
}

// The counterpart of EnterVillage: the scripted mode is process-wide and would otherwise reach
// into the next benchmark.
void LeaveVillage() {
    World::Clear();
    Background::SetScripted(false);
}

// Needs an entered village. The request is made in the first frame and a second of frames follows
// before the instance is dereferenced, so the menu has that long to appear. Its cost gets a
// counter of its own and stays out of the page's.
UIMenu& OpenPauseMenu(benchmark::State& state) {
    state.counters["menu"] = SlowestFrame(FramesOfASecond, [] { ManagerMap::instance->screens.RequestMenuOpen(); });
    return *UIMenu::instance;
}

// The slowest frame of a page's first opening.
void OpenMenuPage(benchmark::State& state, UIMenu::HomeButton page) {
    if (!EnterVillage(state)) return;
    UIMenu& menu = OpenPauseMenu(state);
    // Runs once, as registered below: a second pass would ask for a page that is already open and
    // overwrite the counter with a cheaper frame.
    for (auto _ : state) state.counters["slowest"] = SlowestFrame(FramesOfASecond, [&] { menu.Open(page); });
    if (menu.CURRENT_MODE != UIMenu::InTab) state.SkipWithError("the page has not opened");
    LeaveVillage();
}
BENCHMARK_CAPTURE(OpenMenuPage, team, UIMenu::Team)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenMenuPage, inventory, UIMenu::Inventory)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenMenuPage, database, UIMenu::Database)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenMenuPage, profile, UIMenu::Profile)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenMenuPage, journal, UIMenu::Journal)->Iterations(1)->Unit(benchmark::kMillisecond);

// Two openings in a row, each with its own counter: the storage screen first, then a box within
// it. The second works on the screen that the first has found.
void OpenStorageAndBox(benchmark::State& state) {
    if (!EnterVillage(state)) return;
    // Declared outside the loop because the second action and the final check need it after the
    // first action has set it.
    Ref<UIStorage> storage;
    for (auto _ : state) {
        state.counters["shelf"] = SlowestFrame(FramesOfASecond, [&storage] {
            ManagerMap::instance->screens.Open(MapScreens::Storage);
            storage = dynamic_cast<UIStorage*>(ManagerMap::instance->screens.Find(MapScreens::Storage));
        });
        state.counters["box"] = SlowestFrame(FramesOfASecond, [&storage] { storage->HomeEnterBox(); });
    }
    // Entering the box has to end in this mode; otherwise the "box" counter would tell of frames
    // in which little happened.
    if (storage->CURRENT_MODE != UIStorage::Mode::BROWSING_TEAM) state.SkipWithError("the box has not opened");
    LeaveVillage();
}
BENCHMARK(OpenStorageAndBox)->Iterations(1)->Unit(benchmark::kMillisecond);

// Measures a screen's first opening, then the map without it, then a second opening. The gap
// between "slowest" and "again" shows what a first opening costs beyond a repeated one, and "map
// alone" is the share that both contain.
void OpenOverMap(benchmark::State& state, const char* screen, const char* subject) {
    if (!EnterVillage(state)) return;
    MapScreens& screens = ManagerMap::instance->screens;
    // 40 * 3 / 2 = 60 frames, one and a half seconds. Both openings go through this, so their
    // counters are comparable.
    const auto open = [&] { return SlowestFrame(FramesOfASecond * 3 / 2, [&] { screens.Open(screen, subject); }); };
    for (auto _ : state) state.counters["slowest"] = open();
    if (screens.Find(screen) == nullptr) state.SkipWithError("the screen has not opened");
    // Comes after the check, which looks for the open screen, and before the map is measured
    // alone. The second opening also has to start without the screen.
    screens.CloseForMapLoad();
    state.counters["map alone"] = SlowestFrame(FramesOfASecond);
    state.counters["again"] = open();
    LeaveVillage();
}
BENCHMARK_CAPTURE(OpenOverMap, shop, MapScreens::Shop, "wickmoor")->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenOverMap, crafting, MapScreens::Crafting, "wickmoor")
    ->Iterations(1)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenOverMap, relearning, MapScreens::Learning, "")->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenOverMap, trade, MapScreens::Trade, "trader-1801")->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenOverMap, warpstones, MapScreens::Warpstones, "")->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenOverMap, quest, MapScreens::QuestPopup, "2")->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenOverMap, numberLock, MapScreens::NumberGuessing, "")
    ->Iterations(1)
    ->Unit(benchmark::kMillisecond);

// Needs the save but no map, so the village is not entered. The benchmark's own time is the result
// here, not a counter.
void SortAllBoxes(benchmark::State& state) {
    if (!BeginFullGame(state)) return;
    // Taken once for all iterations, so refilling has to keep this save in place and not put
    // another one there.
    StorageSystem& storage = SaveData::current->storage;
    for (auto _ : state) {
        state.PauseTiming();
        // Sorting changes the boxes themselves. Without a refill the second iteration would sort
        // what is sorted already; the pause keeps the refill out of the time.
        SampleGame::FillStorage(FullStorage);
        state.ResumeTiming();
        StorageSorter::Sort(storage.boxes, static_cast<StorageSorter::Criterion>(state.range(0)),
                            StorageSorter::Descending);
    }
    if (storage.CountUnits() != FullStorage) state.SkipWithError("creatures were lost");
}
// DenseRange includes both ends, hence the - 1: one benchmark for each criterion from 0 up.
BENCHMARK(SortAllBoxes)->DenseRange(0, StorageSorter::Criteria - 1)->Iterations(20)->Unit(benchmark::kMillisecond);

void HoldDownInEncyclopedia(benchmark::State& state) {
    if (!EnterVillage(state)) return;
    UIMenu& menu = OpenPauseMenu(state);
    // The result is dropped on purpose: the page's opening would otherwise hide the slowest frame
    // of the scrolling.
    SlowestFrame(FramesOfASecond, [&menu] { menu.Open(UIMenu::Database); });
    const OSAUIMenuDatabase& list = *menu.Owner().Collect<UIMenuDatabase>().front()->ui_osa_monsters;
    // The last entry has a view once the list has come far enough to show it, so this tells the
    // end without asking for the cursor.
    const auto isAtEnd = [&list] { return list.ViewsOf(static_cast<int>(list.Data.size()) - 1) != nullptr; };
    double slowest = 0;
    Input::ScriptButton("DPAD-DOWN", true);
    for (auto _ : state) {
        // Ends at the last entry or after 60 * 40 = 2400 frames, a minute of game time, so a
        // cursor that gets stuck can't hang the run.
        for (int frame = 0; frame < 60 * FramesOfASecond && !isAtEnd(); ++frame)
            slowest = std::max(slowest, SlowestFrame(1));
    }
    // Scripted input outlives this function, so the button has to be released before anything else
    // runs.
    Input::ScriptButton("DPAD-DOWN", false);
    state.counters["slowest"] = slowest;
    if (!isAtEnd()) state.SkipWithError("the cursor has not come through");
    LeaveVillage();
}
BENCHMARK(HoldDownInEncyclopedia)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
