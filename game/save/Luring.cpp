/*
 * Keeps a countdown in seconds for each lured species and carries it through the binary save.
 * Loading goes through SetLure, Tick lowers all timers together, and CleanupLures drops those that
 * have run out. Rows at 0 or below may stand in the map until then, which is why saving filters
 * them.
 */
#include "game/save/Luring.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "game/core/BinaryReader.h"
#include "game/core/BinaryWriter.h"
#include "game/save/Amounts.h"

Luring::Luring(BinaryReader& reader) {
    const int32_t count = reader.Count();
    for (int32_t i = 0; i < count; ++i) {
        // Both numbers are read before anything is judged, so a rejected row doesn't shift the
        // ones after it.
        const int32_t id = reader.Int();
        const int32_t seconds = reader.Int();
        const DatabaseMonsters::Entry* species = DatabaseMonsters::GetEntry(id);
        if (species == nullptr) {
            Log::Warning("[Luring] Deserializing invalid ID: {}", id);
        } else if (_lureTimers.contains(species)) {
            Log::Warning("[Luring] Deserializing duplicate monster entry with ID: {}", id);
        } else if (seconds <= 0) {
            Log::Warning("[Luring] Deserializing invalid amount of seconds ({}) for ID: {}", seconds, id);
        } else {
            SetLure(species, seconds);
        }
    }
}

void Luring::ToBinary(BinaryWriter& writer) const {
    // Must use the same condition as the loop below, since the loading constructor reads exactly
    // as many pairs as are counted here.
    writer.Count(std::ranges::count_if(_lureTimers, [](const auto& row) { return row.second.value > 0; }));
    for (const auto& [species, timer] : _lureTimers) {
        if (timer.value <= 0) continue;
        writer.Int(species->uniqueID);
        writer.Int(timer.value);
    }
}

void Luring::SetLure(const DatabaseMonsters::Entry* species, int32_t seconds) {
    if (species == nullptr) {
        Log::Error("[Luring] Null monster entry.");
    } else if (seconds <= 0) {
        ClearLure(species);
    } else {
        _lureTimers[species].value = seconds;
    }
}

void Luring::AddSecondsToLure(const DatabaseMonsters::Entry* species, int32_t seconds) {
    const auto timer = species ? _lureTimers.find(species) : _lureTimers.end();
    // A species without a timer starts with these seconds; null ends up here too and is reported
    // by SetLure. The branch below doesn't erase, whatever the sum is.
    if (timer == _lureTimers.end()) return SetLure(species, seconds);
    timer->second.value = Amounts::Add(timer->second.value, seconds);
}

void Luring::ClearLure(const DatabaseMonsters::Entry* species) {
    if (species) _lureTimers.erase(species);
}

int32_t Luring::GetLureSeconds(const DatabaseMonsters::Entry* species) const {
    const auto timer = species ? _lureTimers.find(species) : _lureTimers.end();
    return timer == _lureTimers.end() ? 0 : timer->second.value;
}

void Luring::Tick(int32_t secondsDelta) {
    // Timers may drop below 0 here: 5 seconds less 8 leaves -3, and the cleanup right after
    // removes the row.
    for (auto& [species, timer] : _lureTimers) timer.value -= secondsDelta;
    CleanupLures();
}

void Luring::CleanupLures() {
    std::erase_if(_lureTimers, [](const auto& row) { return row.second.value <= 0; });
}

void Luring::PrintData() const {
    std::string text;
    for (const auto& [species, timer] : _lureTimers)
        text += fmt::format("{} -> {} seconds\n", species->name, timer.value);
    Log::Info(text);
}

void Luring::ClearAllLures() {
    _lureTimers.clear();
}
