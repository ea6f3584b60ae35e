/*
 * Records which ores are broken and when they return, measured in the play time of the game the
 * record belongs to. MineOre adds a row and draws the reward, and the row alone makes an ore
 * unavailable. CleanupTimers has to run for an ore to come back, since IsOreAvailable doesn't look
 * at the clock. Both save formats keep the first of duplicate entries.
 */
#include "game/save/Mining.h"

#include <algorithm>
#include <array>

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/core/Random.h"
#include "game/core/BinaryReader.h"
#include "game/core/BinaryWriter.h"
#include "game/core/Configuration.h"
#include "game/core/DamagedSave.h"
#include "game/save/Amounts.h"
#include "game/save/creature/ItemKinds.h"
#include "game/save/SaveData.h"

namespace {

constexpr std::array<std::string_view, 8> Shards = {"shard-fire",    "shard-water",    "shard-plant", "shard-wind",
                                                    "shard-mineral", "shard-electric", "shard-ghost", "shard-psychic"};

int32_t ParseId(std::string_view text) {
    const auto id = Numbers::ParseInt(text);
    if (!id) throw DamagedSave("an ore without a number");
    return *id;
}

}  // namespace

Mining::Mining(BinaryReader& reader) {
    const int32_t count = reader.Int();
    // A negative count skips the check and the loop, and so reads as no maps.
    if (count > 0) reader.Checked(count);
    for (int32_t i = 0; i < count; ++i) {
        const int16_t map = reader.Short();
        const int16_t countOfOres = reader.Short();
        Ores ores;
        for (int16_t j = 0; j < countOfOres; ++j) {
            const int16_t ore = reader.Short();
            // The timestamp is read even for a duplicate, because the argument is evaluated before
            // the map refuses it. The stream stays in step.
            if (!ores.emplace(ore, RespawnTimestamp{reader.Int()}).second) {
                Log::Warning("Mining: duplicate ore entity ID upon deserialization: {}", ore);
            }
        }
        if (!maps.emplace(map, std::move(ores)).second) {
            Log::Warning("Mining: duplicate map ID upon deserialization: {}", map);
        }
    }
}

void Mining::ToBinary(BinaryWriter& writer) const {
    // Ids that don't fit a short are left out. Counts and loops use the same test on both levels,
    // or the reader would lose its place.
    const auto isSavable = [](const auto& row) { return BinaryWriter::FitsShort(row.first); };
    writer.Count(std::ranges::count_if(maps, isSavable));
    for (const auto& [map, ores] : maps) {
        if (!BinaryWriter::FitsShort(map)) continue;
        writer.Short(map);
        writer.Short(static_cast<int32_t>(std::ranges::count_if(ores, isSavable)));
        for (const auto& [ore, timestamp] : ores) {
            if (!BinaryWriter::FitsShort(ore)) continue;
            writer.Short(ore);
            writer.Int(timestamp.value);
        }
    }
}

Mining::Mining(const Json& json) {
    for (const auto& [map, ores] : json.Members()) {
        const auto [row, isNew] = maps.try_emplace(ParseId(map));
        // A map listed twice isn't merged: the later list is skipped whole.
        if (!isNew) continue;
        for (const auto& [ore, value] : ores.Members())
            row->second.emplace(ParseId(ore), RespawnTimestamp{value.Int()});
    }
}

void Mining::ToJSON(JsonWriter& json) const {
    json.BeginObject();
    for (const auto& [map, ores] : maps) {
        json.Key(std::to_string(map)).BeginObject();
        for (const auto& [ore, timestamp] : ores) json.Key(std::to_string(ore)).Value(std::to_string(timestamp.value));
        json.EndObject();
    }
    json.EndObject();
}

int32_t Mining::Now() const {
    // Without a game the clock stands at 0, so timestamps are then plain durations.
    return game_ ? game_->playtimeSeconds : 0;
}

// How many times as many shards there are for those who have bought that.
int32_t Mining::Multiplied(int32_t amount) const {
    if (game_ == nullptr || !game_->IsUsingMultiplierShard()) return amount;
    const DatabaseItems::Entry* item = DatabaseItems::GetEntry("special-double-shards");
    // A missing item or effect value gives 0, which leaves the amount as it is. A factor of 2
    // turns 3 shards into 6.
    const int32_t factor = item ? ItemKinds::EffectValue(*item, 0) : 0;
    if (factor <= 0) return amount;
    Log::Info("PREMIUM SHARDS MULTIPLIER BEFORE: {} with effect: {}", amount, factor);
    amount = std::max(1, factor * amount);
    Log::Info("PREMIUM SHARDS MULTIPLIER AFTER: {}", amount);
    return amount;
}

int32_t Mining::DrawAmount() const {
    if (game_ == nullptr || game_->inventory.GetQuantity("special-ultra-pickaxe") <= 0) return 1;
    // One draw in three is lucky. The upper end isn't drawn, so that means 1 to 3 shards,
    // otherwise 1 or 2. Three shards come up in 1 of 9 cases, one and two in 4 of 9 each.
    const bool isLucky = Random::Rules().Int(0, 3) == 0;
    return Random::Rules().Int(1, isLucky ? 4 : 3);
}

std::pair<const DatabaseItems::Entry*, int32_t> Mining::MineOre(int32_t mapID, int32_t oreEntityID, bool isHealing) {
    // An ore that is already broken keeps its first timestamp; breaking it again doesn't put off
    // its return.
    const auto [timer, isNew] = maps[mapID].try_emplace(oreEntityID);
    if (isNew) timer->second.value = GetRandomRespawnTimestamp(isHealing);
    // Counts healing boulders as well, so it stands before the return for them.
    if (game_) game_->achievements.IncrementVariable("total_boulders_broken", 1);
    if (isHealing) return {nullptr, 0};
    const std::string_view shard = Shards[Random::Rules().Int(0, Shards.size())];
    return {DatabaseItems::GetEntry(shard), Multiplied(DrawAmount())};
}

bool Mining::IsOreAvailable(int32_t mapID, int32_t oreEntityID) const {
    const auto found = maps.find(mapID);
    return found == maps.end() || !found->second.contains(oreEntityID);
}

void Mining::CleanupTimers() {
    const int32_t now = Now();
    for (auto& [map, ores] : maps) {
        // An ore returns in the very second of its timestamp. What remains lies in the future, so
        // the distance below is above 0.
        std::erase_if(ores, [now](const auto& row) { return now >= row.second.value; });
        for (auto& [ore, timestamp] : ores) {
            // No ore takes that long: the clock has been turned back.
            const int64_t distance = int64_t{timestamp.value} - now;
            // The distance is taken in 64 bits because a large timestamp less a negative clock
            // could overflow 32. A distance equal to the limit is redrawn too.
            if (distance < Configuration::MINING_RESPAWN_RECALCULATION_SECONDS) continue;
            const int32_t before = timestamp.value;
            // The row doesn't say whether the ore was a healing one, so the new time comes from
            // the spans for ordinary ores.
            timestamp.value = GetRandomRespawnTimestamp(false);
            Log::Info("Fix ore recalculation due to {} > {} difference  - before: {} after {} (right now is {})",
                      distance, Configuration::MINING_RESPAWN_RECALCULATION_SECONDS, before, timestamp.value, now);
        }
    }
}

void Mining::ReduceTimers(int32_t amount) {
    // Either sign shortens the wait: 30 and -30 both take off 30. Negating only amounts from 0 up
    // also avoids overflow at the lowest integer.
    const int32_t less = amount < 0 ? amount : -amount;
    for (auto& [map, ores] : maps) {
        // Rows stay even when their time has passed; the ores are available again after
        // CleanupTimers.
        for (auto& [ore, timestamp] : ores) timestamp.value = Amounts::Add(timestamp.value, less);
    }
}

int32_t Mining::GetRandomRespawnTimestamp(bool isHealing) const {
    using Rules = Configuration;
    int32_t from = Rules::MINING_RESPAWN_MINIMUM_SECONDS;
    int32_t to = Rules::MINING_RESPAWN_MAXIMUM_SECONDS;
    // Healing ores have a span of their own, and goggles make no difference to them.
    if (isHealing) {
        from = Rules::MINING_RESPAWN_MINIMUM_SECONDS_HEALING;
        to = Rules::MINING_RESPAWN_MAXIMUM_SECONDS_HEALING;
    } else if (game_ && game_->HasMiningGoggles()) {
        from = Rules::MINING_RESPAWN_MINIMUM_SECONDS_ULTRA;
        to = Rules::MINING_RESPAWN_MAXIMUM_SECONDS_ULTRA;
    }
    return Amounts::Add(Now(), Random::Rules().Int(from, to));
}

void Mining::RemoveAllTimers() {
    maps.clear();
}
