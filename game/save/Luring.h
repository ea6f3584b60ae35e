#pragma once

#include <cstdint>

#include "game/save/format/RecordOrder.h"

class BinaryReader;
class BinaryWriter;

// Species that the player lures: they are met more often for some seconds of play.
class Luring {
  public:
    struct LuringTimer {
        int32_t value = 0;  // seconds left
    };
    using LureTimers = RecordMap<DatabaseMonsters::Entry, LuringTimer>;

    Luring() = default;
    explicit Luring(BinaryReader& reader);
    void ToBinary(BinaryWriter& writer) const;

    // 0 seconds end a lure.
    void SetLure(const DatabaseMonsters::Entry* species, int32_t seconds);
    void AddSecondsToLure(const DatabaseMonsters::Entry* species, int32_t seconds);
    void ClearLure(const DatabaseMonsters::Entry* species);
    void ClearAllLures();
    LureTimers& GetLureTimers() { return _lureTimers; }
    int32_t GetLureSeconds(const DatabaseMonsters::Entry* species) const;  // 0: not lured

    void Tick(int32_t secondsDelta);
    void CleanupLures();
    void PrintData() const;

  private:
    LureTimers _lureTimers;
};
