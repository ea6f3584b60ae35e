#pragma once

#include <cstdint>

// Chance that always falls the same way: numbers for places, and soft hills and valleys between them.
namespace Noise {

uint32_t Hash(int x, int y, int seed);
float At(int x, int y, int seed);        // 0..1, each place its own
float Soft(float x, float y, int seed);  // 0..1, runs smoothly from place to place
float Wide(float x, float y, int seed);  // the same with finer hills on the wide ones

}  // namespace Noise
