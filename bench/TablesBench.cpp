#include <benchmark/benchmark.h>

#include "AssetDepot.h"
#include "DatabaseLanguages.h"
#include "DatabaseMonsters.h"
#include "GameStrings.h"
#include "GameTables.h"
#include "Log.h"
#include "ServiceResources.h"
#include "Startup.h"

namespace {

// Needs the packs that the content builder makes.
bool MountContent() {
    static const bool isMounted = [] {
        Log::SetPrintedLevel(Log::Level::Error);
        GameTables::AddToStartup();
        return ServiceResources::MountFolder();
    }();
    return isMounted;
}

// Every table, with the texts of one language.
void LoadAllTables(benchmark::State& state) {
    if (!MountContent()) return state.SkipWithError("there are no packs");
    for (auto _ : state) {
        AssetDepot::Reset();
        GameStrings::LoadNow("english");
        Startup::RunNow();
    }
}
BENCHMARK(LoadAllTables)->Unit(benchmark::kMillisecond);

void LoadTexts(benchmark::State& state) {
    if (!MountContent()) return state.SkipWithError("there are no packs");
    for (auto _ : state) GameStrings::LoadNow("english");
}
BENCHMARK(LoadTexts)->Unit(benchmark::kMillisecond);

void DrawSkillsOfANewCreature(benchmark::State& state) {
    if (!MountContent()) return state.SkipWithError("there are no packs");
    Startup::RunNow();
    const DatabaseMonsters::Entry* species = DatabaseMonsters::GetEntry("grubbo");
    for (auto _ : state) benchmark::DoNotOptimize(species->GetRandomSkills(50, 4, nullptr));
}
BENCHMARK(DrawSkillsOfANewCreature);

}  // namespace
