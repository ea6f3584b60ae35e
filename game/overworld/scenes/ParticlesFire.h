/*
 * Holds the numbers and the sprite that describe a source of sparks, and declares them as fields
 * so that a layout can set them.
 */
#pragma once

#include "engine/scene/Fields.h"
#include "engine/scene/Image.h"

// The settings of a source of sparks, for layouts to carry. It does nothing by itself.
class ParticlesFire : public Registered<ParticlesFire> {
  public:
    static void Declare(Fields<ParticlesFire>& fields) {
        // The sprite is the one field marked as optional.
        fields("fireSprite", &ParticlesFire::fireSprite).Optional();
        fields("maxCount", &ParticlesFire::maxCount);
        fields("spawnMin", &ParticlesFire::spawnMin);
        fields("spawnMax", &ParticlesFire::spawnMax);
        fields("spawnRate", &ParticlesFire::spawnRate);
        fields("particleLifeMin", &ParticlesFire::particleLifeMin);
        fields("particleLifeMax", &ParticlesFire::particleLifeMax);
        fields("minDisplacement", &ParticlesFire::minDisplacement);
        fields("maxDisplacement", &ParticlesFire::maxDisplacement);
        fields("minX", &ParticlesFire::minX);
        fields("maxX", &ParticlesFire::maxX);
        fields("minY", &ParticlesFire::minY);
        fields("maxY", &ParticlesFire::maxY);
    }

    SpritePtr fireSprite;
    // Limits come in pairs, here from 1 to 3 for a spawn. Nothing in this class compares them, so
    // a layout has to keep the lower one below the upper.
    int32_t maxCount = 100, spawnMin = 1, spawnMax = 3;
    float spawnRate = 0.3f, particleLifeMin = 0.5f, particleLifeMax = 1;
    Vec2 minDisplacement{15, 15}, maxDisplacement{50, 50};
    float minX = -50, maxX = 50, minY = -50, maxY = 50;
    // Not among the declared fields, so a layout can't set it.
    float timer = 0;
};
