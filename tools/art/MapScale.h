#pragma once

// What all pictures on maps have in common.
namespace MapScale {

constexpr float Tile = 64;
constexpr float Density = 1.5f;  // on a usual screen the map is shown half as large again

}  // namespace MapScale
