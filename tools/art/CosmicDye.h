#pragma once

#include "tools/art/Studio.h"

// The coat of a cosmic creature: its own lights and darks, in the colours of a night sky, with stars. Each species has
// one of several skies.
Studio::Dye CosmicDye(int seed);
