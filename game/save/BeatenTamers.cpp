/*
 * Keeps a defeat counter and a reload time for each tamer id, and converts them to and from the
 * binary and JSON formats. Adding or clearing defeats ends with a check of the tamer achievements,
 * which queues what is now fulfilled. Reloading a tamer resets its switch in the game but leaves
 * its counter alone. Without a game, the counters still work and the rest is skipped.
 */
#include "game/save/BeatenTamers.h"

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "game/core/BinaryReader.h"
#include "game/core/BinaryWriter.h"
#include "game/core/Configuration.h"
#include "game/save/Amounts.h"
#include "game/save/SaveData.h"

BeatenTamers::Entry::Entry(BinaryReader& reader) {
    beatCounter = reader.Int();
    reloadTimestamp = reader.Int();
}

BeatenTamers::BeatenTamers(BinaryReader& reader) {
    const int32_t count = reader.Count();
    for (int32_t i = 0; i < count; ++i) {
        const std::string id = reader.Text();
        // The entry is read even if the id turns out to be a duplicate, so the reader stays in
        // step; the first entry is kept. The id is read in a statement of its own because the
        // order in which arguments are evaluated isn't fixed.
        if (!table.emplace(id, Entry(reader)).second) {
            Log::Warning("BeatenTamers: duplicate tamer ID upon deserializaton: {}", id);
        }
    }
}

void BeatenTamers::ToBinary(BinaryWriter& writer) const {
    // Rows are collected first because their number has to be written before them. The pointers
    // stay valid as the table doesn't change meanwhile.
    std::vector<const std::pair<const std::string, Entry>*> known;
    for (const auto& row : table) {
        if (DatabaseTamers::GetEntry(row.first)) {
            known.push_back(&row);
        } else {
            Log::Warning("BeatenTamers: unknown tamer ID to serialize: {}", row.first);
        }
    }
    writer.Count(known.size());
    for (const auto* row : known) {
        writer.Text(row->first);
        writer.Int(row->second.beatCounter);
        writer.Int(row->second.reloadTimestamp);
    }
}

BeatenTamers::BeatenTamers(const Json& json) {
    for (const auto& [id, values] : json.Members()) {
        // Rows with fewer than two values are skipped, and a repeated id keeps its first values.
        if (values.Size() < 2 || table.contains(id)) continue;
        Entry& entry = table[std::string(id)];
        entry.beatCounter = values[0].Int();
        entry.reloadTimestamp = values[1].Int();
    }
}

void BeatenTamers::ToJSON(JsonWriter& json) const {
    json.BeginObject();
    for (const auto& [id, entry] : table) {
        json.Key(id).BeginArray();
        json.Value(std::to_string(entry.beatCounter)).Value(std::to_string(entry.reloadTimestamp));
        json.EndArray();
    }
    json.EndObject();
}

int32_t BeatenTamers::CheckDefeats(std::string_view tamer) const {
    const auto found = table.find(tamer);
    return found == table.end() ? 0 : found->second.beatCounter;
}

void BeatenTamers::CheckAchievements() const {
    if (game_) game_->achievements.CheckForAchievementsRelatedToBeatingTeamers();
}

void BeatenTamers::AddDefeat(std::string_view tamer) {
    if (tamer.empty()) return;
    const auto [row, isNew] = table.try_emplace(std::string(tamer));
    // Only the first defeat sets the time; later ones raise the counter alone.
    if (isNew) row->second.reloadTimestamp = GetRandomReloadTimestamp();
    row->second.beatCounter = Amounts::Add(row->second.beatCounter, 1);
    CheckAchievements();
}

void BeatenTamers::ClearDefeats(std::string_view tamer) {
    // The key is turned into a string because std::map::erase takes no string_view before C++23.
    table.erase(std::string(tamer));
    CheckAchievements();
}

void BeatenTamers::ClearAllDefeats() {
    table.clear();
    CheckAchievements();
}

void BeatenTamers::ReloadTamer(const DatabaseTamers::Entry& tamer) {
    // A tamer who was never beaten gets no row here, but its switch is still reset below. A
    // switchID of 0 means that there is none.
    if (const auto found = table.find(tamer.id); found != table.end()) {
        found->second.reloadTimestamp = GetRandomReloadTimestamp();
    }
    if (tamer.switchID != 0 && game_) game_->SetSwitch(tamer.switchID, false);
}

void BeatenTamers::ReloadAllTamers() {
    for (const auto& [id, tamer] : DatabaseTamers::data) ReloadTamer(tamer);
}

int32_t BeatenTamers::GetRandomReloadTimestamp() const {
    const int32_t now = game_ ? game_->playtimeSeconds : 0;
    // With 3600 seconds played and a draw of 600 the result is 4200. It stops at the largest
    // int32_t.
    return Amounts::Add(
        now, Random::Rules().Int(Configuration::REMATCH_MINIMUM_SECONDS, Configuration::REMATCH_MAXIMUM_SECONDS));
}
