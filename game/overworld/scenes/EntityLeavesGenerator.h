#pragma once

#include <vector>

#include "engine/scene/Fields.h"
#include "engine/scene/Image.h"

// Scatters leaves around its own place, a few at a time: they drift, spin and fade.
class EntityLeavesGenerator : public Registered<EntityLeavesGenerator> {
  public:
    static void Declare(Fields<EntityLeavesGenerator>& fields);
    void Update() override;

    std::vector<SpritePtr> frames;  // of several, the last one is never shown
    int32_t radius = 64;
    float spawnIntervalMin = 0.3f, spawnIntervalMax = 0.8f;
    int32_t spawnMin = 1, spawnMax = 3;  // at a time; always fewer than the most
    Vec2 distanceMin{60, -60}, distanceMax{130, -130};
    float lifetimeMin = 3, lifetimeMax = 5;
    float scaleMin = 0.7f, scaleMax = 1.2f;

  private:
    void SpawnLeaf();

    float timer_ = 0;
};
