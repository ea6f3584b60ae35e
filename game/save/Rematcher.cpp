/*
 * Keeps for beaten tamers the second of playtime from which they can come back, and carries that
 * table through the binary and JSON forms of a game. A new entry is the present playtime plus a
 * random wait. UpdateReloads later compares the entries with the present playtime, has the game's
 * beaten tamers reload those that are due and drops their entries. Playtime and badge come from
 * the game this part belongs to; without one the clock stands at 0.
 */
#include "game/save/Rematcher.h"

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "game/core/BinaryReader.h"
#include "game/core/BinaryWriter.h"
#include "game/core/Configuration.h"
#include "game/save/Amounts.h"
#include "game/save/SaveData.h"

namespace {

// For whoever looks into rematches.
template <class... Arguments>
void Explain(fmt::format_string<Arguments...> text, Arguments&&... arguments) {
    if (Configuration::DEBUG_REMATCHER) Log::Info("{}", fmt::format(text, std::forward<Arguments>(arguments)...));
}

}  // namespace

Rematcher::Rematcher(BinaryReader& reader) {
    const int32_t count = reader.Count();
    for (int32_t i = 0; i < count; ++i) {
        // Both fields are read before the ID is looked up, so an unknown tamer can be skipped and
        // the next record still starts at the right byte.
        const std::string id = reader.Text();
        const int32_t timestamp = reader.Int();
        const DatabaseTamers::Entry* tamer = DatabaseTamers::GetEntry(id);
        // An entry that exists is left alone by emplace, so of two records for one tamer the first
        // one counts.
        if (tamer == nullptr) {
            Log::Warning("Rematcher: unknown tamer ID upon deserialization: {}", id);
        } else if (!timestamps.emplace(tamer, timestamp).second) {
            Log::Warning("Rematcher: duplicate tamer ID upon deserialization: {}", id);
        }
    }
}

void Rematcher::ToBinary(BinaryWriter& writer) const {
    writer.Count(timestamps.size());
    for (const auto& [tamer, timestamp] : timestamps) {
        writer.Text(tamer->id);
        writer.Int(timestamp);
    }
}

Rematcher::Rematcher(const Json& json) {
    for (const auto& [id, timestamp] : json.Members()) {
        if (const DatabaseTamers::Entry* tamer = DatabaseTamers::GetEntry(id)) {
            timestamps.emplace(tamer, timestamp.Int());
            Explain("Recovered {} for {}", id, timestamp.Int());
        } else {
            Explain("Unknown tamer {}", id);
        }
    }
}

void Rematcher::ToJSON(JsonWriter& json) const {
    json.BeginObject();
    for (const auto& [tamer, timestamp] : timestamps) json.Key(tamer->id).Value(std::to_string(timestamp));
    json.EndObject();
}

int32_t Rematcher::Now() const {
    return game_ ? game_->playtimeSeconds : 0;
}

int32_t Rematcher::AddReloadTimestamp(const DatabaseTamers::Entry& tamer) {
    const int32_t timestamp = GetRandomRespawnTimestamp();
    Explain("Added {} for {} right now is {}", tamer.id, timestamp, Now());
    return timestamps[&tamer] = timestamp;
}

int32_t Rematcher::GetReloadTimestamp(const DatabaseTamers::Entry& tamer) const {
    const auto found = timestamps.find(&tamer);
    // A stored 0 would look the same as no entry; HasReloadTimestamp tells them apart.
    return found == timestamps.end() ? 0 : found->second;
}

void Rematcher::UpdateReloads() {
    const int32_t now = Now();
    // Due tamers are gathered first, because erasing an entry while the loop stands on it would
    // break the walk over the map.
    std::vector<const DatabaseTamers::Entry*> due;
    for (const auto& [tamer, timestamp] : timestamps) {
        Explain("{} --> {}", tamer->id, timestamp);
        // The exact second counts as due: an entry of 500 is taken once playtime reaches 500.
        if (now >= timestamp) due.push_back(tamer);
    }
    for (const DatabaseTamers::Entry* tamer : due) {
        if (game_) game_->beatenTamers.ReloadTamer(*tamer);
        timestamps.erase(tamer);
    }
}

int32_t Rematcher::GetRandomRespawnTimestamp() const {
    const bool isQuick = game_ && game_->IsUsingChallengerBadge();
    const int32_t seconds =
        isQuick ? Random::Rules().Int(Configuration::REMATCH_MINIMUM_SECONDS_CHALLENGER_BADGE,
                                      Configuration::REMATCH_MAXIMUM_SECONDS_CHALLENGER_BADGE)
                : Random::Rules().Int(Configuration::REMATCH_MINIMUM_SECONDS, Configuration::REMATCH_MAXIMUM_SECONDS);
    // The wait is added to the present playtime: 1000 seconds played and a draw of 300 give 1300.
    return Amounts::Add(Now(), seconds);
}

bool Rematcher::HasReloadTimestamp(const DatabaseTamers::Entry& tamer) const {
    return timestamps.contains(&tamer);
}
