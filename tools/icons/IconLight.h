#pragma once

#include <cstdint>
#include <vector>

// Gives a flat drawing the light that falls on creatures and people: its shapes swell toward the viewer, are in the
// shade below on the right, and shine where they look up to the lamp. Small details such as eyes keep their colours.
namespace IconLight {

// A square as the packs hold it: red lowest, multiplied by alpha.
void Fall(std::vector<uint32_t>& pixels, int side);

}  // namespace IconLight
