/*
 * Times the JSON reader on a large generated table: parsing all of the text, and walking through
 * the parsed records. Both benchmarks share one text, which TableText builds at its first call and
 * keeps. The walk parses it ahead of its loop, so only the lookups are timed.
 */
#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include "engine/core/Json.h"

namespace {

// Ten megabytes of records as the game's tables have them.
const std::string& TableText() {
    static const std::string text = [] {
        std::string records = "{\n";
        // The size is checked between whole records, so the text ends slightly above ten million
        // bytes.
        for (int i = 0; records.size() < 10'000'000; ++i) {
            records += fmt::format(
                "    \"species-{0}\": {{\n        \"id\": {0},\n        \"name\": \"A creature of the marshes\",\n"
                "        \"stats\": [{1}, 45, 12.5, 80, 7],\n        \"cosmic\": false,\n"
                "        \"skills\": {{\"1\": \"bite\", \"12\": \"mud \\\"bath\\\"\", \"30\": \"undertow\"}}\n    "
                "}},\n",
                i, i % 255);
        }
        return records + "}\n";
    }();
    return text;
}

void ParseTenMegabytes(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(Json::Parse(TableText(), "table.json"));
    state.SetBytesProcessed(static_cast<int64_t>(state.iterations() * TableText().size()));
}
BENCHMARK(ParseTenMegabytes)->Unit(benchmark::kMillisecond);

void ReadEveryRecord(benchmark::State& state) {
    const Json root = Json::Parse(TableText(), "table.json");
    for (auto _ : state) {
        // About 43,000 ids add up to some 900 million, which an int still holds.
        int sum = 0;
        for (const auto& [id, record] : root.Members()) sum += record["stats"][1].Int() + record["id"].Int();
        benchmark::DoNotOptimize(sum);
    }
    state.SetItemsProcessed(static_cast<int64_t>(state.iterations() * root.Size()));
}
BENCHMARK(ReadEveryRecord)->Unit(benchmark::kMillisecond);

}  // namespace
