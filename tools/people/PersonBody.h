#pragma once

#include "tools/art/Recipe.h"
#include "tools/art/Sculpture.h"
#include "tools/people/PersonPose.h"

// Models a person as a recipe describes him, in a pose: a large head on a small body. What he wears are parts of
// content/people/parts.json. The page content/people/README.md explains both.
namespace PersonBody {

struct Build {
    float line = 1.35f;  // on the map people are small, so their lines are drawn firmly
    float head = 1;      // how large the head is
    float neck = 0;      // how much of the neck is seen
    float broad = 1;     // the shoulders
    float faceDown = 0;  // degrees by which the face sits lower, which leaves room for the brows below the hair
};

Sculpture Model(const Recipe& recipe, const PersonPose& pose, const Build& build = {});

}  // namespace PersonBody
