#pragma once

#include <cstdint>
#include <map>
#include <string_view>
#include <vector>

#include "Grass.h"

class ManagerMap;

// Who is to be met on the present map. In tall grass one can see them: one creature a block sits there, and moves on
// every few seconds. In caves one can't.
class MapEncounters {
  public:
    explicit MapEncounters(ManagerMap& map) : map_(map) {}

    // The grass of a new map.
    void Create(const MapData& data, Object& layer);
    void Clear();
    // Creatures settle down for the first time.
    void Begin();
    void Update();

    void SetLook(const std::shared_ptr<Look>& look);
    Grass* GrassAt(int32_t x, int32_t y) const;
    void SetGrassEncounter(int32_t x, int32_t y, std::string_view species);
    // The hero stands where somebody may sit. True when they meet.
    bool Meet(Grass& grass);
    void RollInCave();
    bool ExecuteGrassEncounter(const Grass::Encounter& encounter);

  private:
    void AssignEncountersRandomly();
    void ClearAllEncounters();
    void ResetTimer();
    bool IsMeetingAllowed() const;
    int32_t ComputeLevel(const DatabaseMonsters::Entry& species) const;

    ManagerMap& map_;
    std::vector<Ref<Grass>> grasses_;
    std::vector<std::vector<Ref<Grass>>> blocks_;  // in the order in which they were first met
    float timer_ = 0;
};
