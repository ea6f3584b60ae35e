#pragma once

#include <vector>

#include "tools/sound/SoundRecipe.h"

// Plays the recipe of a sound. The same recipe and seed always give the same samples.
namespace Synthesizer {

// One channel, as loud as it happens to be, with its echoes.
std::vector<float> Play(const SoundRecipe& sound, int rate, int seed);

}  // namespace Synthesizer
