/*
 * Remembers for each map which entities are gone for good, as a table of id lists that both save
 * formats read and write. Register keeps ids unique within a map, and Unregister drops a map whose
 * list runs empty. Queries go through GetDestroyedEntities, which treats an unknown map as an
 * empty list.
 */
#include "game/save/PermanentlyDestroyedEntities.h"

#include <algorithm>

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "game/core/BinaryReader.h"
#include "game/core/BinaryWriter.h"

namespace {

// Entities of a map are counted by the hundred; anything above can only be a mistake.
std::vector<int32_t> Savable(const std::vector<int32_t>& entities) {
    std::vector<int32_t> savable;
    std::ranges::copy_if(entities, std::back_inserter(savable), BinaryWriter::FitsShort);
    // The number of entities is written as a short, so at most 32767 are kept. Those registered
    // last are cut.
    if (savable.size() > INT16_MAX) savable.resize(INT16_MAX);
    return savable;
}

}  // namespace

PermanentlyDestroyedEntities::PermanentlyDestroyedEntities(BinaryReader& reader) {
    const int32_t maps = reader.Count();
    for (int32_t i = 0; i < maps; ++i) {
        const int32_t map = reader.Int();
        // The count is checked against the two bytes each entity takes before memory is set aside
        // for it.
        std::vector<int32_t> entities(reader.Checked(reader.Short(), sizeof(int16_t)));
        for (int32_t& entity : entities) entity = reader.Short();
        // Skipped only after its entities are read, so the next map starts at the right place. Of
        // two lists for one map the first stays.
        if (entities.empty()) continue;
        if (!table.emplace(map, std::move(entities)).second) {
            Log::Warning("PermaanentyDestroyedEntities: ignoring duplicate map ID upon deserialization: {}", map);
        }
    }
}

void PermanentlyDestroyedEntities::ToBinary(BinaryWriter& writer) const {
    writer.Count(table.size());
    for (const auto& [map, all] : table) {
        // Filtered before the count is written, so that both agree. A map with nothing savable is
        // written with 0 entities and dropped on loading.
        const std::vector<int32_t> entities = Savable(all);
        writer.Int(map);
        writer.Short(static_cast<int32_t>(entities.size()));
        for (const int32_t entity : entities) writer.Short(entity);
    }
}

PermanentlyDestroyedEntities::PermanentlyDestroyedEntities(const Json& json) {
    for (const auto& [key, list] : json.Members()) {
        const auto map = Numbers::ParseInt(key);
        // Keys that aren't numbers are ignored. A repeated map has to be skipped here, or its
        // entities would be appended to the earlier list.
        if (!map || list.Empty() || table.contains(*map)) continue;
        for (const Json& entity : list) table[*map].push_back(entity.Int());
    }
}

void PermanentlyDestroyedEntities::ToJSON(JsonWriter& json) const {
    json.BeginObject();
    for (const auto& [map, entities] : table) {
        if (entities.empty()) continue;
        json.Key(std::to_string(map)).BeginArray();
        for (const int32_t entity : entities) json.Value(std::to_string(entity));
        json.EndArray();
    }
    json.EndObject();
}

void PermanentlyDestroyedEntities::Register(int32_t mapID, int32_t entityID) {
    // Creates the list for a new map; it doesn't stay empty, since the entity is then added.
    std::vector<int32_t>& entities = table[mapID];
    if (std::ranges::find(entities, entityID) == entities.end()) entities.push_back(entityID);
}

void PermanentlyDestroyedEntities::Unregister(int32_t mapID, int32_t entityID) {
    const auto found = table.find(mapID);
    if (found == table.end()) return;
    std::erase(found->second, entityID);
    if (found->second.empty()) table.erase(found);
}

const std::vector<int32_t>& PermanentlyDestroyedEntities::GetDestroyedEntities(int32_t mapID) const {
    // Static because a reference to it is returned and has to outlive the call. A reference to a
    // stored list ends when its map is erased.
    static const std::vector<int32_t> none;
    const auto found = table.find(mapID);
    return found == table.end() ? none : found->second;
}

bool PermanentlyDestroyedEntities::IsDestroyed(int32_t mapID, int32_t entityID) const {
    return std::ranges::count(GetDestroyedEntities(mapID), entityID) > 0;
}

void PermanentlyDestroyedEntities::RestoreKilledEntities(int32_t mapID) {
    // Forgets the whole list, so IsDestroyed is false for each entity of this map from then on.
    table.erase(mapID);
}

void PermanentlyDestroyedEntities::RestoreAllKilledEntities() {
    table.clear();
}
