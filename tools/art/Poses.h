#pragma once

#include <string_view>
#include <vector>

#include "tools/art/Recipe.h"
#include "tools/art/Vec3.h"

// How a creature on legs holds itself: the trait "pose:sit". Without one, the young stand and the grown take a wide
// stance. Of each pair, the first is the limb on the side of +x, which the viewer sees best from the front.
namespace Poses {

// Where a foot is, in lengths of its leg: from the ground below its hip or, when lifted, from the hip itself. x leads
// away from the body.
struct Step {
    Vec3 foot;
    float knee = 0;  // how far it bends forward
    bool isLifted = false;
};

// In lengths of the arm from the shoulder; x leads away from the body.
struct Reach {
    Vec3 elbow;
    Vec3 hand;
};

struct OnFour {
    std::string_view name;
    float tilt;    // degrees by which the chest is raised
    float rump;    // its height, 1 on straight legs
    float haunch;  // thickness of the thighs
    Vec3 head;     // away from its usual place, in radii of the head
    Step fore[2];
    Step hind[2];
};

struct OnTwo {
    std::string_view name;
    float rump;
    float lean;  // of the chest, in radii of the trunk
    Step feet[2];
    Reach arms[2];
};

// The names of what a body can do. Those that can do nothing take no notice of poses.
std::vector<std::string_view> NamesOf(std::string_view body);

const OnFour& OfBeast(const Recipe& recipe);
const OnTwo& OfUpright(const Recipe& recipe);

}  // namespace Poses
