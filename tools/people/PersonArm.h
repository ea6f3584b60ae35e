#pragma once

#include "tools/art/Modelling.h"
#include "tools/people/Gesture.h"

// An arm as it is seen from near, with fingers: it reaches from the shoulder to where a gesture puts the hand.
struct PersonArm {
    Vec3 shoulder;
    Frame place;         // in whose terms the gesture is given
    float side = 1;      // -1 for the right one
    float thick = 3.7f;  // of the upper arm
    float length = 1;
    float hand = 1;  // how large the hand is
    Rgb sleeve, skin, glove;
    float sleeves = 1;  // how much of the arm they cover

    struct Clays {
        ClayMaker arm, hand;
        Frame palm;  // y leads along the fingers, z out of the palm
    };
    Clays Reach(const Gesture::Hand& gesture) const;
};
