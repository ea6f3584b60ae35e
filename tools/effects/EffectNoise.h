#pragma once

// Smooth random values without any repetition to see, except where a period is asked for: flames and clouds are made of
// them.
namespace EffectNoise {

// About 0..1. After `period` units along the third axis it begins anew; 0 for never.
float At(float x, float y, float z, int period = 0, int seed = 0);
// Several finer layers on top of each other.
float Rough(float x, float y, float z, int period = 0, int seed = 0);

}  // namespace EffectNoise
