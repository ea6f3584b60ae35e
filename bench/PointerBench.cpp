/*
 * Times a search for what lies under a point among many objects, and a list that scrolls. Both
 * build their own objects, run one frame before the timed loop so that the first layout is not
 * measured, and clear the world for the next benchmark.
 */
#include <benchmark/benchmark.h>

#include "engine/app/FrameLoop.h"
#include "engine/interface/EngineClasses.h"
#include "engine/interface/ListView.h"
#include "engine/interface/Pointer.h"
#include "engine/scene/Canvas.h"
#include "engine/scene/Image.h"
#include "engine/scene/World.h"

namespace {

Object& AddCanvas() {
    Object& canvas = Object::Create("canvas");
    canvas.Add<Canvas>();
    return canvas;
}

// One look for what lies under a finger.
void FindAmong(benchmark::State& state) {
    Object& canvas = AddCanvas();
    for (int64_t i = 0; i < state.range(0); ++i) {
        Object& object = Object::Create("object", &canvas);
        // A grid of 50 to a row: 2000 objects span -750 to 720 across and -400 to 380 down the
        // other axis.
        object.Rect().SetPosition({static_cast<float>(i % 50) * 30 - 750, static_cast<float>(i / 50) * 20 - 400});
        object.Add<Image>().SetTarget(true);
    }
    FrameLoop::RunFrame(0.02);
    for (auto _ : state) benchmark::DoNotOptimize(Pointer::TopAt({400, 300}));
    World::Clear();
}
BENCHMARK(FindAmong)->Arg(2000)->Unit(benchmark::kMicrosecond);

// One frame of a list that moves by a third of a row, so that rows are placed and filled anew all the time.
void ScrollThrough(benchmark::State& state) {
    RegisterEngineClasses();
    const int items = static_cast<int>(state.range(0));
    Object& view = Object::Create("list", &AddCanvas());
    view.Rect().SetSize({600, 800});
    Object& row = Object::CreateInactive("row", &view);
    for (int i = 0; i < 8; ++i) Object::Create("part", &row).Add<Image>();
    ListView& list = view.Add<ListView>();
    list.rowTemplate = &row;
    // Adding up item numbers gives the fill callback a result, which is used after the loop so
    // that the work can't be dropped.
    int filled = 0;
    list.OnFill([&filled](Object&, int item) { filled += item; });
    FrameLoop::RunFrame(0.02);
    list.SetCount(items);
    float at = 0;
    for (auto _ : state) {
        // Goes 0.33, 0.66 and so on up to 3.3, then back to 0, so the list stays near its middle
        // item however many iterations run.
        at = at < 3 ? at + 0.33f : 0;
        list.JumpTo(items / 2, 0, at);
    }
    state.counters["rows"] = list.VisibleCount();
    benchmark::DoNotOptimize(filled);
    World::Clear();
}
BENCHMARK(ScrollThrough)->Arg(20)->Arg(10000)->Unit(benchmark::kMicrosecond);

}  // namespace
