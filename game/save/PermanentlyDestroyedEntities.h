#pragma once

#include <cstdint>
#include <map>
#include <vector>

class BinaryReader;
class BinaryWriter;
class Json;
class JsonWriter;

// What is gone from a map for good: broken rocks, things that were picked up.
class PermanentlyDestroyedEntities {
  public:
    PermanentlyDestroyedEntities() = default;
    explicit PermanentlyDestroyedEntities(BinaryReader& reader);
    void ToBinary(BinaryWriter& writer) const;
    explicit PermanentlyDestroyedEntities(const Json& json);
    void ToJSON(JsonWriter& json) const;

    std::map<int32_t, std::vector<int32_t>> table;  // entities by map, each once

    void Register(int32_t mapID, int32_t entityID);
    void Unregister(int32_t mapID, int32_t entityID);
    const std::vector<int32_t>& GetDestroyedEntities(int32_t mapID) const;
    bool IsDestroyed(int32_t mapID, int32_t entityID) const;
    void RestoreKilledEntities(int32_t mapID);
    void RestoreAllKilledEntities();
};
