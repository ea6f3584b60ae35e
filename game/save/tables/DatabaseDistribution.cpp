/*
 * Holds the species in the grass of the maps and answers who lives in a block. Initialize empties
 * the tables and fills them again over several frames, and ReadMaps also lists the blocks it meets
 * in allBlocks. GetInhabitants takes the map's own list in an ordinary game, or one drawn from
 * allBlocks when the custom game randomizes.
 */
#include "game/save/tables/DatabaseDistribution.h"

#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "game/core/Maps.h"
#include "game/core/TableFile.h"
#include "game/save/SaveData.h"

namespace {

using Species = SpecialLocations::Species;

constexpr int MostDraws = 10;

Table<int32_t, DatabaseDistribution::Entry> maps;
// These point into the records of maps, so those have to stay where they are while the list is in
// use, and both are emptied together.
std::vector<const Species*> allBlocks;
const Species Nobody;

Species ReadSpecies(const Json& names) {
    Species species;
    for (const Json& name : names) {
        // Names that aren't known are dropped, so a block can end up with an empty list.
        if (const auto* entry = DatabaseMonsters::GetEntry(Text::Trim(name.Text()))) species.push_back(entry);
    }
    return species;
}

void ReadMaps(const Json& json) {
    for (const auto& [key, value] : json.Members()) {
        const auto id = TableFile::NumberOf("distribution", key);
        if (!id) continue;
        const DatabaseDistribution::Entry* map = maps.Add(*id, value);
        if (map == nullptr) continue;
        for (const auto& [block, species] : map->blocks) allBlocks.push_back(&species);
    }
}

}  // namespace

const Table<int32_t, DatabaseDistribution::Entry>& DatabaseDistribution::data = maps;
const std::vector<const Species*>& DatabaseDistribution::CompleteListOfEveryGrassBlock = allBlocks;

Routine DatabaseDistribution::Initialize(std::function<void()> callback) {
    maps = {};
    allBlocks.clear();
    Build();
    co_await NextFrame();
    ReadMaps(TableFile::ReadObject("distribution"));
    IndexByMap();
    co_await NextFrame();
    if (callback) callback();
}

const DatabaseDistribution::Entry& DatabaseDistribution::GetEntry(int32_t mapID) {
    // Makes sure that there is a record to dereference below.
    maps.Add(mapID);
    return *maps.Find(mapID);
}

const Species* DatabaseDistribution::GetInhabitants(int32_t mapID, int32_t block, const SaveData& save) {
    const Entry& map = GetEntry(mapID);
    // A map without grass stays without; on the others even a block that the table lacks gets a
    // draw.
    if (save.custom.ShouldRandomizeMonsterDistributions() && !map.blocks.empty())
        return &GetRandomizedBlock(mapID, block, save.custom.GetSeed());
    return map.GetPossibleEncounters(block, save);
}

const Species& DatabaseDistribution::GetRandomizedBlock(int32_t mapID, int32_t block, int32_t seed) {
    if (allBlocks.empty()) {
        Log::Error("[Custom] [Distribution] Complete list of grassblocks is not valid for randomization!");
        return Nobody;
    }
    // Unsigned, so that a large seed wraps around instead of overflowing. Map 12 with block 3 and
    // map 13 with block 2 have the same sum, and so the same species.
    const uint32_t sum = static_cast<uint32_t>(mapID) + static_cast<uint32_t>(block) + static_cast<uint32_t>(seed);
    Random random(static_cast<int32_t>(sum));
    // Some lists may be empty, hence several draws; the generator starts from the sum, so a
    // repeated call goes through the same ones.
    for (int i = 0; i < MostDraws; ++i) {
        const Species& drawn = *allBlocks[static_cast<size_t>(random.Int(0, static_cast<int32_t>(allBlocks.size())))];
        if (!drawn.empty()) return drawn;
    }
    Log::Error("[Custom] [Distribution] Failed to produce a good random grassblock! Map: {} / Block: {} / Seed: {}",
               mapID, block, seed);
    return Nobody;
}

DatabaseDistribution::Entry::Entry(const Json& json) {
    for (const auto& [key, names] : json.Members()) {
        if (const auto block = TableFile::NumberOf("distribution", key)) blocks.Add(*block, ReadSpecies(names));
    }
}

const Species* DatabaseDistribution::Entry::GetPossibleEncounters(int32_t block, const SaveData& save) const {
    // A block that is in the table is returned even with an empty list; the fallback below is for
    // blocks that are missing.
    if (const Species* species = blocks.Find(block)) return species;
    // Below the ground, grass without species of its own has those of block 0.
    const bool isAbyssal = save.mapID >= Maps::FirstAbyssal && save.mapID <= Maps::LastAbyssal;
    const Species* everywhere = isAbyssal ? blocks.Find(0) : nullptr;
    return everywhere == nullptr || everywhere->empty() ? nullptr : everywhere;
}

void DatabaseDistribution::Entry::PrintBlocks() const {
    std::string text;
    for (const auto& [block, species] : blocks) {
        text += fmt::format("{} -> [", block);
        for (const auto* entry : species) text += entry->name + ",";
        text += "]   ";
    }
    Log::Info(text);
}
