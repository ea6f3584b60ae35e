/*
 * Lets an automatic player fight whole battles between random parties, and reports battles and
 * turns a second. The 200 parties are made before the timing, after the random numbers are seeded.
 * Each round gives copies of two neighbours from the list to a new battle and continues it until
 * it has an end.
 */
#include <benchmark/benchmark.h>

#include "bench/PackedContent.h"
#include "engine/core/Random.h"
#include "game/save/SaveData.h"
#include "tools/battle/AutoPlayer.h"
#include "tools/battle/PartyText.h"

namespace {

constexpr int32_t Level = 50;
constexpr int32_t PastTheFirstHours = 40;  // a switch

// Whole battles between parties of six, with everything that the screen would be told.
void FightBattles(benchmark::State& state) {
    if (!PackedContent::Load()) return state.SkipWithError("there are no packs");
    Random::SeedAll(1);
    SaveData::current = std::make_shared<SaveData>(1);
    SaveData::current->SetSwitch(PastTheFirstHours, true);
    std::vector<std::shared_ptr<Party>> parties;
    for (int i = 0; i < 200; ++i) parties.push_back(PartyText::MakeRandom(Party::MostUnits, Level));

    int64_t turns = 0;
    size_t place = 0;
    for (auto _ : state) {
        // Goes 2, 4 and so on to 198, then back to 0. The list's size is even, so place + 1 stays
        // inside it.
        place = (place + 2) % parties.size();
        Battle battle(SaveData::current, {.playerParty = std::make_shared<Party>(*parties[place]),
                                          .enemyParty = std::make_shared<Party>(*parties[place + 1])});
        AutoPlayer player(battle);
        battle.Begin();
        for (; !battle.GetEnd(); ++turns) benchmark::DoNotOptimize(player.Continue());
    }
    state.counters["battles"] = benchmark::Counter(double(state.iterations()), benchmark::Counter::kIsRate);
    state.counters["turns"] = benchmark::Counter(double(turns), benchmark::Counter::kIsRate);
    SaveData::current = nullptr;
}
BENCHMARK(FightBattles)->Unit(benchmark::kMicrosecond);

}  // namespace
