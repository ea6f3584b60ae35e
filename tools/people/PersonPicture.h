#pragma once

#include <string_view>

#include "tools/art/Recipe.h"
#include "tools/people/PersonPose.h"
#include "tools/people/StandingFrame.h"

// Takes a person's picture for the map, from one of its four sides.
namespace PersonPicture {

// All pictures of people have the same frame, so that nothing jumps.
StandingFrame Take(const Recipe& recipe, PersonPose pose, std::string_view direction, float density);

}  // namespace PersonPicture
