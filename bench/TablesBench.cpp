#include <benchmark/benchmark.h>

#include "bench/PackedContent.h"
#include "game/data/DatabaseLanguages.h"
#include "game/data/DatabaseMonsters.h"
#include "game/foundation/core/AssetDepot.h"
#include "game/foundation/core/GameStrings.h"
#include "game/foundation/core/Startup.h"

namespace {

// Every table, with the texts of one language.
void LoadAllTables(benchmark::State& state) {
    if (!PackedContent::Mount()) return state.SkipWithError("there are no packs");
    for (auto _ : state) {
        AssetDepot::Reset();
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
    const DatabaseMonsters::Entry* species = DatabaseMonsters::GetEntry("grubbo");
    for (auto _ : state) benchmark::DoNotOptimize(species->GetRandomSkills(50, 4, nullptr));
}
BENCHMARK(DrawSkillsOfANewCreature);

}  // namespace
