#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "PersonPose.h"
#include "Recipe.h"

// Takes a person's picture for the map, from one of its four sides.
namespace PersonPicture {

// The frame is the same for all pictures of people, so that nothing jumps. Lengths in the map's units.
inline constexpr float Width = 120;
inline constexpr float Height = 152;
inline constexpr float GroundLine = 31;  // above the lower edge

// Pixels multiplied by alpha, rows from top to bottom; `density` pixels a unit.
std::vector<uint32_t> Take(const Recipe& recipe, const PersonPose& pose, std::string_view direction, float density);

}  // namespace PersonPicture
