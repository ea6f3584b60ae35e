#include <benchmark/benchmark.h>

#include <algorithm>
#include <ctime>

#include "Background.h"
#include "Cache.h"
#include "FrameLoop.h"
#include "GameLayouts.h"
#include "Input.h"
#include "PackedContent.h"
#include "SampleGame.h"
#include "SaveData.h"
#include "StorageSorter.h"
#include "UIMenu.h"
#include "UIMenuDatabase.h"
#include "UIPrefabLoader.h"
#include "UIStorage.h"
#include "World.h"

// All of them with 900 stored creatures, every species seen and every item owned. Counters are milliseconds of the main
// thread's own time.
namespace {

constexpr double PageFrameSeconds = 1.0 / 40;
constexpr int FramesOfASecond = 40;
constexpr int FullStorage = 900;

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

double ThreadMilliseconds() {
    timespec now{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return static_cast<double>(now.tv_sec) * 1e3 + static_cast<double>(now.tv_nsec) / 1e6;
}

// The slowest of some frames, the first of which begins with `action`.
double SlowestFrame(
    int frames, const std::function<void()>& action = [] {}) {
    double slowest = 0;
    for (int i = 0; i < frames; ++i) {
        const double start = ThreadMilliseconds();
        if (i == 0) action();
        FrameLoop::RunFrame(PageFrameSeconds);
        slowest = std::max(slowest, ThreadMilliseconds() - start);
    }
    return slowest;
}

UIMenu& OpenPauseMenu() {
    UIMenu& menu = *UIPrefabLoader::Spawn<UIMenu>("ui-menu");
    menu.Initialize();
    menu.Show();
    SlowestFrame(FramesOfASecond);
    return menu;
}

// The slowest frame of a page's first opening.
void OpenMenuPage(benchmark::State& state, UIMenu::HomeButton page) {
    if (!BeginFullGame(state)) return;
    Cache::ClearPreviews();
    UIMenu& menu = OpenPauseMenu();
    for (auto _ : state) state.counters["slowest"] = SlowestFrame(FramesOfASecond, [&] { menu.Open(page); });
    if (menu.CURRENT_MODE != UIMenu::InTab) state.SkipWithError("the page has not opened");
    World::Clear();
}
BENCHMARK_CAPTURE(OpenMenuPage, team, UIMenu::Team)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenMenuPage, inventory, UIMenu::Inventory)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenMenuPage, database, UIMenu::Database)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenMenuPage, profile, UIMenu::Profile)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenMenuPage, journal, UIMenu::Journal)->Iterations(1)->Unit(benchmark::kMillisecond);

void OpenStorageAndBox(benchmark::State& state) {
    if (!BeginFullGame(state)) return;
    Cache::ClearPreviews();
    Ref<UIStorage> storage;
    for (auto _ : state) {
        state.counters["shelf"] = SlowestFrame(FramesOfASecond, [&storage] {
            storage = UIPrefabLoader::Spawn<UIStorage>("ui-storage");
            storage->Show(nullptr);
        });
        state.counters["box"] = SlowestFrame(FramesOfASecond, [&storage] { storage->HomeEnterBox(); });
    }
    if (storage->CURRENT_MODE != UIStorage::Mode::BROWSING_TEAM) state.SkipWithError("the box has not opened");
    World::Clear();
}
BENCHMARK(OpenStorageAndBox)->Iterations(1)->Unit(benchmark::kMillisecond);

void SortAllBoxes(benchmark::State& state) {
    if (!BeginFullGame(state)) return;
    StorageSystem& storage = SaveData::current->storage;
    for (auto _ : state) {
        state.PauseTiming();
        SampleGame::FillStorage(FullStorage);
        state.ResumeTiming();
        StorageSorter::Sort(storage.boxes, static_cast<StorageSorter::Criterion>(state.range(0)),
                            StorageSorter::Descending);
    }
    if (storage.CountUnits() != FullStorage) state.SkipWithError("creatures were lost");
}
BENCHMARK(SortAllBoxes)->DenseRange(0, StorageSorter::Criteria - 1)->Iterations(20)->Unit(benchmark::kMillisecond);

void HoldDownInEncyclopedia(benchmark::State& state) {
    if (!BeginFullGame(state)) return;
    Cache::ClearPreviews();
    UIMenu& menu = OpenPauseMenu();
    SlowestFrame(FramesOfASecond, [&menu] { menu.Open(UIMenu::Database); });
    const OSAUIMenuDatabase& list = *menu.Owner().Collect<UIMenuDatabase>().front()->ui_osa_monsters;
    const auto isAtEnd = [&list] { return list.ViewsOf(static_cast<int>(list.Data.size()) - 1) != nullptr; };
    double slowest = 0;
    Input::ScriptButton("DPAD-DOWN", true);
    for (auto _ : state) {
        for (int frame = 0; frame < 60 * FramesOfASecond && !isAtEnd(); ++frame)
            slowest = std::max(slowest, SlowestFrame(1));
    }
    Input::ScriptButton("DPAD-DOWN", false);
    state.counters["slowest"] = slowest;
    if (!isAtEnd()) state.SkipWithError("the cursor has not come through");
    World::Clear();
}
BENCHMARK(HoldDownInEncyclopedia)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
