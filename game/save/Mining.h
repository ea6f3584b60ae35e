#pragma once

#include <cstdint>
#include <map>
#include <utility>

#include "game/data/DatabaseItems.h"
#include "game/save/PartOfGame.h"

class BinaryReader;
class BinaryWriter;
class Json;
class JsonWriter;

// The ore boulders that are broken just now, and when each has grown back, in seconds of play.
class Mining : public PartOfGame {
  public:
    struct RespawnTimestamp {
        int32_t value = 0;
    };
    using Ores = std::map<int32_t, RespawnTimestamp>;  // by entity

    Mining() = default;
    explicit Mining(BinaryReader& reader);
    void ToBinary(BinaryWriter& writer) const;
    explicit Mining(const Json& json);
    void ToJSON(JsonWriter& json) const;

    std::map<int32_t, Ores> maps;

    // What the boulder held: a kind of shard and how many. No item for one that heals.
    std::pair<const DatabaseItems::Entry*, int32_t> MineOre(int32_t mapID, int32_t oreEntityID, bool isHealing);
    bool IsOreAvailable(int32_t mapID, int32_t oreEntityID) const;
    // Drops what has grown back.
    void CleanupTimers();
    void ReduceTimers(int32_t amount);
    void RemoveAllTimers();
    int32_t GetRandomRespawnTimestamp(bool isHealing) const;

    int32_t ComputeChecksum() const;

  private:
    int32_t Now() const;  // in seconds of play
    int32_t DrawAmount() const;
    int32_t Multiplied(int32_t amount) const;
};
