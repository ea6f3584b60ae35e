/*
 * Times what happens to a very large save: into bytes and back, into the cloud's text and back,
 * into its slot and back, and also the creation and copying of one creature. The large game is
 * built from the loaded databases, so each benchmark loads the packs first and is skipped without
 * them. Building it stays outside the timed loops.
 */
#include <benchmark/benchmark.h>
#include <unistd.h>

#include "bench/PackedContent.h"
#include "engine/core/Files.h"
#include "game/core/BinaryReader.h"
#include "game/core/BinaryWriter.h"
#include "game/core/Configuration.h"
#include "game/online/core/CloudBlob.h"
#include "game/save/SaveData.h"
#include "game/save/tables/DatabaseTamers.h"

namespace {

constexpr int32_t Slot = 1;

// As much as a player can have: all boxes full, everything seen, and a story at its end.
std::shared_ptr<SaveData> MakeLargeGame() {
    auto save = std::make_shared<SaveData>(Slot);
    const auto& species = DatabaseMonsters::data;
    // Goes round the species, so the table must not be empty. The second argument runs from 1 to
    // 99 and starts again: number 98 gives 99, number 99 gives 1.
    const auto create = [&species](size_t number) {
        const UnitPtr unit =
            Unit::Create(species[number % species.size()]->name, static_cast<int32_t>(number % 99) + 1, false);
        // Fills each core slot, so that a creature has as much to write as its cores allow.
        for (int32_t slot = 0; slot < Unit::MostCores; ++slot)
            unit->EquipCore(DatabaseItems::GetEntry("core-vitality-max"), slot);
        // A new effect for each creature, so no two of them share one.
        unit->battleStatus.ApplyEffect(std::make_shared<BattleStatus::Effect>("poison", -1));
        return unit;
    };
    for (int32_t i = 0; i < Party::MostUnits; ++i) save->party.units.push_back(create(i));
    // The number of boxes times the places in one, so Keep is called once for each place there is.
    for (int32_t i = 0; i < Configuration::STORAGE_BOX_LIMIT * Configuration::STORAGE_BOX_CAPACITY; ++i) {
        save->storage.Keep(create(i));
    }
    for (const auto* entry : species) {
        save->ReportCapturedLumoran(entry);
        save->beatenMonsters.data[entry] = 100;
        save->luring.SetLure(entry, 900);
    }
    save->SetSwitches(true, -200, 2000);
    for (const auto& [id, item] : DatabaseItems::data) save->inventory.AddItem(id, 99);
    for (const auto& [id, tamer] : DatabaseTamers::data) save->beatenTamers.table[id].beatCounter = 3;
    // 530 maps with 5 entities give 2650 killed entities and as many mining values, besides 530
    // variables and 530 flags.
    for (int32_t map = 1; map <= 530; ++map) {
        for (int32_t entity = 0; entity < 5; ++entity) {
            save->permanentlyKilledEntities.Register(map, entity);
            save->mining.maps[map][entity].value = 1000;
        }
        save->SetVariable("variable-" + std::to_string(map), map);
        save->AddPermanentlyKilledFlag(map, "flag");
    }
    return save;
}

// Built at the first call and kept for the rest of the process. That call has to come after the
// packs are loaded, since the game is made from the tables as they are then.
const SaveData& LargeGame() {
    static const std::shared_ptr<SaveData> save = MakeLargeGame();
    return *save;
}

std::string BytesOfLargeGame() {
    // A fresh writer for each call, so no iteration profits from an earlier one.
    BinaryWriter writer;
    LargeGame().ToBinary(writer);
    return writer.Take();
}

void WriteLargeGameIntoBytes(benchmark::State& state) {
    if (!PackedContent::Load()) return state.SkipWithError("there are no packs");
    for (auto _ : state) benchmark::DoNotOptimize(BytesOfLargeGame());
    // Written once more outside the loop, just to learn the size.
    state.counters["bytes"] = static_cast<double>(BytesOfLargeGame().size());
}
BENCHMARK(WriteLargeGameIntoBytes)->Unit(benchmark::kMicrosecond);

// As the text that travels.
std::string CloudTextOfFour(const std::shared_ptr<SaveData>& save) {
    // The same save stands in all four places, which gives the blob four full games while one is
    // held in memory.
    return SaveData::GetStringFromBytes(CloudBlob::Write(CloudBlob::Saves{save, save, save, save}));
}

void WriteCloudCopyOfFourLargeGames(benchmark::State& state) {
    if (!PackedContent::Load()) return state.SkipWithError("there are no packs");
    // Makes its own game instead of using LargeGame, which hands out a plain reference where the
    // blob takes shared pointers.
    const std::shared_ptr<SaveData> save = MakeLargeGame();
    for (auto _ : state) benchmark::DoNotOptimize(CloudTextOfFour(save));
    state.counters["bytes"] = static_cast<double>(CloudTextOfFour(save).size());
}
BENCHMARK(WriteCloudCopyOfFourLargeGames)->Unit(benchmark::kMillisecond);

void ReadCloudCopyOfFourLargeGames(benchmark::State& state) {
    if (!PackedContent::Load()) return state.SkipWithError("there are no packs");
    const std::string text = CloudTextOfFour(MakeLargeGame());
    for (auto _ : state) {
        // Tested inside the loop, so that a text that can't be read ends the benchmark instead of
        // passing for a fast one.
        if (CloudBlob::ReadText(text).reports.back() != CloudBlob::Report::SUCCESS)
            return state.SkipWithError("the copy could not be read");
    }
}
BENCHMARK(ReadCloudCopyOfFourLargeGames)->Unit(benchmark::kMillisecond);

void ReadLargeGameFromBytes(benchmark::State& state) {
    if (!PackedContent::Load()) return state.SkipWithError("there are no packs");
    const std::string bytes = BytesOfLargeGame();
    for (auto _ : state) {
        // Each iteration reads into a new save with a new reader that starts at the first byte.
        // Making and freeing the save is part of the time.
        SaveData save(Slot);
        BinaryReader reader(bytes);
        if (SaveData::ExtractDataAsBINARY(Slot, save, reader) != SaveData::BinaryExtractionReport::SUCCESS) {
            return state.SkipWithError("the game can't be read");
        }
    }
}
BENCHMARK(ReadLargeGameFromBytes)->Unit(benchmark::kMicrosecond);

// A folder of its own for slots.
struct SlotFolder {
    // The process id in the name keeps two runs at the same time out of each other's slots.
    SlotFolder() {
        Files::SetPersistentFolder(std::filesystem::temp_directory_path() / ("save-bench-" + std::to_string(getpid())));
    }
    // Removes whatever the persistent folder is at this moment, so nothing may point it elsewhere
    // while this object lives.
    ~SlotFolder() { std::filesystem::remove_all(Files::PersistentFolder()); }
};

// Into its slot, synced and renamed, and back.
void SaveLargeGame(benchmark::State& state) {
    if (!PackedContent::Load()) return state.SkipWithError("there are no packs");
    // Looks unused but has to stand before the first save: it redirects the slots to a temporary
    // folder for as long as it lives, so that slot 1 of a real player is not overwritten.
    const SlotFolder folder;
    const auto save = MakeLargeGame();
    for (auto _ : state) SaveData::PerformSaveData(Slot, *save);
}
BENCHMARK(SaveLargeGame)->Unit(benchmark::kMicrosecond);

void LoadLargeGame(benchmark::State& state) {
    if (!PackedContent::Load()) return state.SkipWithError("there are no packs");
    const SlotFolder folder;
    // Written once before the loop, so that there is a file in the slot to retrieve.
    SaveData::PerformSaveData(Slot, *MakeLargeGame());
    for (auto _ : state) benchmark::DoNotOptimize(SaveData::RetrieveSaveData(Slot));
}
BENCHMARK(LoadLargeGame)->Unit(benchmark::kMicrosecond);

void CreateCreature(benchmark::State& state) {
    if (!PackedContent::Load()) return state.SkipWithError("there are no packs");
    // The creature is dropped at the end of each iteration, so its release is timed together with
    // its creation.
    for (auto _ : state) benchmark::DoNotOptimize(Unit::Create("grubbo", 50, false));
}
BENCHMARK(CreateCreature);

void CopyCreature(benchmark::State& state) {
    if (!PackedContent::Load()) return state.SkipWithError("there are no packs");
    // One original serves all iterations; the copies alone are timed.
    const UnitPtr unit = Unit::Create("grubbo", 50, false);
    for (auto _ : state) benchmark::DoNotOptimize(Unit::Duplicate(*unit, true));
}
BENCHMARK(CopyCreature);

}  // namespace
