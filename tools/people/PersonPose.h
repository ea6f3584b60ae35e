#pragma once

#include <algorithm>
#include <string_view>
#include <vector>

// How a person holds head, body and limbs at one moment. Angles are in degrees, lengths in the person's own units (a
// grown-up stands about 90 high).
struct PersonPose {
    struct Limb {
        float swing = 0;   // forwards
        float spread = 0;  // away from the body
        float bend = 0;    // of elbow or knee
        bool operator==(const Limb&) const = default;
    };
    float lift = 0;    // of the whole body above the ground
    float lean = 0;    // forwards
    float sway = 0;    // to the person's left
    float turn = 0;    // of the chest, to the person's left
    float nod = 0;     // of the head, forwards
    float tilt = 0;    // of the head, to the person's left
    float squash = 1;  // how tall the body is
    float shrug = 0;   // how far the shoulders are raised
    Limb armLeft{0, 7, 10}, armRight{0, 7, 10}, legLeft, legRight;
    std::string_view gesture;        // what the hands do instead, seen from near: see Gesture.h
    std::string_view mood = "calm";  // see PersonFace.h
    bool holdsTool = false;
    bool isInAir = false;  // far above any ground: without a shadow
    bool operator==(const PersonPose&) const = default;
};

// One movement of a body, as the game asks for it by name. Most are shown forwards and back again.
struct PersonMotion {
    std::string_view name;
    std::vector<PersonPose> frames;
    std::vector<std::string_view> directions;  // seen from the left, people are mirrored
};

namespace PersonMotions {

// `rest`: how many pictures longer somebody holds his breath than others, so that a crowd doesn't breathe as one.
PersonMotion Idle(int rest = 0);
PersonMotion Walk();
PersonMotion Run();
PersonMotion Victory();
PersonMotion Defeat();
PersonMotion Fall();
PersonMotion Climb();
PersonMotion Frozen();
PersonMotion Battle();
PersonMotion Mine();

const std::vector<PersonMotion>& All();

}  // namespace PersonMotions
