#pragma once

// What all pictures on maps have in common.
namespace MapScale {

constexpr int Tile = 64;         // a side, in units of the map
constexpr float Density = 1.5f;  // pixels to a unit; on a usual screen the map is shown half as large again

}  // namespace MapScale
