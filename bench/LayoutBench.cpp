/*
 * Times how long a menu screen takes to come into being, once built from its layout and once
 * cloned from a finished one. Both benchmarks first call ProvideTheme, which registers the
 * engine's classes and hands over the theme whose colours, sizes, styles and button part the
 * screen refers to by name. The layouts are parsed before the loops, so parsing isn't timed. Each
 * round's objects are removed with the clock paused.
 */
#include <benchmark/benchmark.h>

#include "engine/interface/EngineClasses.h"
#include "engine/interface/LayoutFile.h"
#include "engine/scene/World.h"

namespace {

// The names here are what ScreenLayout relies on: renaming \"card\", \"dim\" or \"title\" means
// changing it there too. Styles build on one another, as card does on panel. The screen gives its
// buttons a label but no size, which leaves them the part's own 300 by 90.
constexpr const char* ThemeLayout = R"({
    "colors": { "ink": "#29304D", "dim": "#000000A0" },
    "textSizes": { "small": 28, "body": 36, "title": 56 },
    "styles": {
        "text": { "fontSize": "body", "color": "ink" },
        "panel": { "image": { "color": "dim" } },
        "card": { "style": "panel", "size": [420, 180] }
    },
    "parts": {
        "button": {
            "parameters": { "label": "", "size": [300, 90] },
            "style": "panel", "size": "{size}", "tap": true,
            "children": [ { "name": "label", "anchor": "fill", "inset": 10, "text": "{label}", "align": "center" } ]
        }
    }
})";

// A screen of 150 nodes, as large as those of the menus get.
constexpr const char* ScreenLayout = R"({
    "anchor": "fill", "canvas": 3, "group": 1,
    "children": [
        { "name": "background", "anchor": "fill", "image": { "color": "dim", "hit": true } },
        { "name": "title", "anchor": "top", "size": [900, 90], "pos": [0, -20], "text": "TEAM", "fontSize": "title" },
        { "name": "slot{i}", "repeat": { "count": 6, "perLine": 2, "step": [440, -200] }, "style": "card",
          "pos": [-600, 250], "poses": { "hidden": { "pos": [-2000, 0] } }, "children": [
            { "name": "preview", "anchor": "left", "size": 140, "pos": [10, 0], "image": {} },
            { "name": "nickname", "anchor": "top-left", "size": [240, 50], "pos": [160, -10], "text": "MELLUNE", "align": "left" },
            { "name": "level", "anchor": "top-right", "size": [90, 50], "pos": [-10, -10], "text": "Lv 14", "fontSize": "small" },
            { "name": "{it}", "repeat": { "over": ["hp", "sta", "exp"], "step": [0, -36] }, "pos": [60, 0], "size": [240, 24],
              "style": "panel", "children": [
                { "name": "bar", "anchor": "fill-y-left", "size": [120, 0], "inset": 2, "image": { "color": "#4EC46E" } },
                { "name": "value", "anchor": "fill", "text": "120", "fontSize": "small" } ] },
            { "name": "element", "anchor": "bottom-right", "size": 48, "image": {} } ] },
        { "part": "button", "repeat": { "over": ["Info", "Skills", "Cores", "Items", "Swap", "Release", "Back"],
          "step": [0, -110] }, "name": "button-{it}", "with": { "label": "{it}" }, "pos": [700, 330] },
        { "name": "skill{i}", "repeat": { "count": 4, "step": [0, -130] }, "style": "card", "pos": [350, 200], "children": [
            { "name": "name", "anchor": "top-left", "size": [300, 60], "text": "Leaf Dance", "align": "left" },
            { "name": "power", "anchor": "top-right", "size": [90, 60], "text": "45" },
            { "name": "icon", "anchor": "bottom-left", "size": 64, "image": {} } ] },
        { "name": "cursor", "size": 64, "image": {} },
        { "name": "star{i}", "repeat": { "count": 32, "perLine": 8, "step": [20, 20] }, "size": 16, "image": {} }
    ]
})";

void ProvideTheme() {
    RegisterEngineClasses();
    LayoutAssets assets;
    // The function owns the parsed theme, so it is still there when a layout is built after this
    // method has returned. Any other name gets an empty Json.
    assets.layout = [layout = Json::Parse(ThemeLayout, "theme")](std::string_view name) {
        return name == "theme" ? layout : Json();
    };
    LayoutFile::SetAssets(std::move(assets));
}

// Counts the object itself and everything below it. The screen's layout comes to 150: the root,
// background, title and cursor, 6 slots of 14, 7 buttons of 2, 4 skills of 4, and 32 stars.
int CountObjects(const Object& object) {
    int count = 1;
    for (const Object* child : object.Children()) count += CountObjects(*child);
    return count;
}

void OpenAScreen(benchmark::State& state) {
    ProvideTheme();
    const Json layout = Json::Parse(ScreenLayout, "screen");
    int count = 0;
    for (auto _ : state) {
        count = CountObjects(*LayoutFile::Build(layout, "screen", nullptr));
        state.PauseTiming();
        // Otherwise each round would leave another screen in the world.
        World::Clear();
        state.ResumeTiming();
    }
    state.counters["nodes"] = count;
}
BENCHMARK(OpenAScreen)->Unit(benchmark::kMicrosecond);

void CloneAScreen(benchmark::State& state) {
    ProvideTheme();
    // Built once and kept through all rounds, so that each of them copies the same tree.
    const Ref<Object> original = LayoutFile::Build(Json::Parse(ScreenLayout, "screen"), "screen", nullptr);
    for (auto _ : state) {
        Object& copy = original->Clone(nullptr);
        state.PauseTiming();
        copy.Destroy();
        // Carries out the removal before the clock runs again, so the next clone isn't charged for
        // it.
        World::RemoveDestroyed();
        state.ResumeTiming();
    }
    World::Clear();
}
BENCHMARK(CloneAScreen)->Unit(benchmark::kMicrosecond);

}  // namespace
