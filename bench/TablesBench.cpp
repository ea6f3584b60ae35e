/*
 * Times the loading of the game's tables and texts, and one draw from the loaded monsters. The
 * loading benchmarks only mount the packs beforehand and load inside the loop. The draw loads
 * everything first, so that its loop holds nothing but the draw.
 */
#include <benchmark/benchmark.h>

#include "bench/PackedContent.h"
#include "game/core/AssetDepot.h"
#include "game/core/DatabaseLanguages.h"
#include "game/core/GameStrings.h"
#include "game/core/Startup.h"
#include "game/data/DatabaseMonsters.h"

namespace {

// Every table, with the texts of one language.
void LoadAllTables(benchmark::State& state) {
    if (!PackedContent::Mount()) return state.SkipWithError("there are no packs");
    for (auto _ : state) {
        AssetDepot::Reset();
        // A failed load ends the benchmark with an error, so no time is reported for tables
        // without their texts.
        if (!GameStrings::LoadNow("english")) return state.SkipWithError("the texts were not loaded");
        Startup::RunNow();
    }
}
BENCHMARK(LoadAllTables)->Unit(benchmark::kMillisecond);

void LoadTexts(benchmark::State& state) {
    if (!PackedContent::Mount()) return state.SkipWithError("there are no packs");
    for (auto _ : state) {
        if (!GameStrings::LoadNow("english")) return state.SkipWithError("the texts were not loaded");
    }
}
BENCHMARK(LoadTexts)->Unit(benchmark::kMillisecond);

void DrawSkillsOfANewCreature(benchmark::State& state) {
    if (!PackedContent::Load()) return state.SkipWithError("there are no packs");
    // Looked up once, outside the loop, so the search for the entry is not measured.
    const DatabaseMonsters::Entry* species = DatabaseMonsters::GetEntry("grubbo");
    for (auto _ : state) benchmark::DoNotOptimize(species->GetRandomSkills(50, 4, nullptr));
}
BENCHMARK(DrawSkillsOfANewCreature);

}  // namespace
