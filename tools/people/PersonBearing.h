#pragma once

#include <string_view>

#include "tools/art/Recipe.h"
#include "tools/people/PersonPose.h"

// How somebody holds himself beside his words: what his kind of face says about his build, and what a mood does to his
// shoulders, his head and his hands. The trait "when-happy:wave" gives him a gesture of his own.
namespace PersonBearing {

struct Stature {
    std::string_view face;
    float shoulders = 1;  // how broad
    float neck = 1.5f;    // how much of it is seen
    float stoop = 0;      // degrees
};
const Stature& StatureOf(const Recipe& recipe);

PersonPose PoseFor(const Recipe& recipe, std::string_view mood);

}  // namespace PersonBearing
