#pragma once

#include <cstdint>

#include "game/save/format/RecordOrder.h"
#include "game/save/PartOfGame.h"

class BinaryReader;
class BinaryWriter;
class Json;
class JsonWriter;

// When beaten tamers stand on the map again, in seconds of play.
class Rematcher : public PartOfGame {
  public:
    Rematcher() = default;
    explicit Rematcher(BinaryReader& reader);
    void ToBinary(BinaryWriter& writer) const;
    explicit Rematcher(const Json& json);
    void ToJSON(JsonWriter& json) const;

    RecordMap<DatabaseTamers::Entry, int32_t> timestamps;

    // Replaces an earlier one, and returns it.
    int32_t AddReloadTimestamp(const DatabaseTamers::Entry& tamer);
    bool HasReloadTimestamp(const DatabaseTamers::Entry& tamer) const;
    int32_t GetReloadTimestamp(const DatabaseTamers::Entry& tamer) const;  // 0: none
    // Brings back everyone whose time has come.
    void UpdateReloads();
    int32_t GetRandomRespawnTimestamp() const;

    int32_t ComputeChecksum() const;

  private:
    int32_t Now() const;  // in seconds of play
};
