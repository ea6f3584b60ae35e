/*
 * Times a lookup that fails, with six in-memory packs of 3000 files mounted and no folder behind
 * them.
 */
#include <benchmark/benchmark.h>

#include "game/core/Configuration.h"
#include "game/core/MemoryArchive.h"
#include "game/core/ServiceResources.h"

// Packs of a size as the game's, in which something is looked for that isn't there.
static void MissInThePacks(benchmark::State& state) {
    std::vector<std::shared_ptr<const Archive>> packs;
    for (int pack = 0; pack < 6; ++pack) {
        MemoryArchive::FileMap files;
        for (int i = 0; i < 3000; ++i) {
            // File 107 lies under body-7. The lookup asks for 9999 there, beyond the last number
            // 2999, so the folder exists but the file doesn't.
            files["bodies/body-" + std::to_string(i % 100) + "/down/walk/" + std::to_string(i) + ".png"] = "";
        }
        packs.push_back(std::make_shared<const MemoryArchive>(std::move(files)));
    }
    ServiceResources::Mount(nullptr, packs);
    for (auto _ : state) {
        benchmark::DoNotOptimize(ServiceResources::LoadAsset<TextAsset>("migrated/bodies/body-7/down/walk/9999"));
    }
    ServiceResources::Unmount();
}
BENCHMARK(MissInThePacks);
