#pragma once

#include "PersonPose.h"
#include "Recipe.h"
#include "Sculpture.h"

// Models a person as a recipe describes him, in a pose: a large head on a small body. What he wears are parts of
// content/people/parts.json. The page content/people/README.md explains both.
namespace PersonBody {

// On the map people are small, so their lines are drawn firmly.
Sculpture Model(const Recipe& recipe, const PersonPose& pose, float lineWidth = 1.35f);

}  // namespace PersonBody
