#pragma once

#include <cstdint>
#include <functional>
#include <span>
#include <vector>

#include "engine/core/Random.h"
#include "game/overworld/Grass.h"

// Seats one wild creature in each block of a map's tall grass, and lets them all move on every few seconds.
class DistributionMachine {
  public:
    // For the grass of a new map, in which nobody sits yet. None settles where somebody stands.
    using Standing = std::function<bool(int32_t x, int32_t y)>;
    void Reset(std::span<const Ref<Grass>> grasses, Standing isSomebodyAt);
    void Update();
    void AssignEncountersRandomly();

  private:
    void ResetTimer();
    void ClearAllEncounters();

    std::vector<std::vector<Ref<Grass>>> blocks_;  // in the order in which they were first met
    // Of its own: however long the hero looks around, the rules roll the same.
    Random dice_ = Random::Fresh();
    Standing isSomebodyAt_;
    float timer_ = 0;
};
