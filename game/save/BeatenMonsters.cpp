/*
 * Counts defeats by species, and saves them as pairs of species id and count. Rows without a
 * defeat are neither loaded nor saved.
 */
#include "game/save/BeatenMonsters.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "game/core/BinaryReader.h"
#include "game/core/BinaryWriter.h"

namespace {

// ReportDefeat stops counting here, so the number can't wrap around to 0. A higher count from a
// save is kept but no longer grows.
constexpr uint16_t MostDefeats = 32767;

}  // namespace

BeatenMonsters::BeatenMonsters(BinaryReader& reader) {
    const int32_t rows = reader.Count();
    for (int32_t i = 0; i < rows; ++i) {
        const int16_t id = reader.Short();
        const uint16_t count = reader.UnsignedShort();
        const DatabaseMonsters::Entry* species = DatabaseMonsters::GetEntry(id);
        // Both numbers are already read at this point, so skipping a bad row leaves the reader at
        // the start of the next one.
        if (species == nullptr || count == 0) {
            Log::Warning("[BEATEN MONSTERS] Could not deserialize monster {} with beat count of {}", id, count);
        } else if (!data.emplace(species, count).second) {
            Log::Warning("[BEATEN MONSTERS] Tried to deserialize duplicate monster ID {}", id);
        }
    }
}

void BeatenMonsters::ToBinary(BinaryWriter& writer) const {
    // Leaves out the same rows as the loop, so that count and content agree.
    writer.Count(std::ranges::count_if(data, [](const auto& row) { return row.second > 0; }));
    for (const auto& [species, count] : data) {
        if (count == 0) continue;
        writer.Short(species->uniqueID);
        writer.UnsignedShort(count);
    }
}

void BeatenMonsters::ReportDefeat(const DatabaseMonsters::Entry* species) {
    if (species == nullptr) return;
    // A species met for the first time gets a row with 0, which then becomes 1.
    uint16_t& count = data[species];
    if (count < MostDefeats) ++count;
}

uint16_t BeatenMonsters::GetCount(const DatabaseMonsters::Entry* species) const {
    const auto found = species ? data.find(species) : data.end();
    return found == data.end() ? 0 : found->second;
}
