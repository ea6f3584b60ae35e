#pragma once

#include "tools/art/Figure.h"
#include "tools/art/Modelling.h"
#include "tools/art/Poses.h"

// The parts that several body plans share.
namespace BodyParts {

// Grown creatures have longer legs and smaller heads than their young.
float HeadSize(const Recipe& recipe, float size);
float LegLength(const Recipe& recipe, float length);

// A head with its face, and the places on it. `body` is the clay it grows out of.
void AddHead(Figure& figure, Vec3 center, float radius, int joint, int body);

struct Leg {
    Vec3 hip;
    float thick;
    float side;
    float phase;
    Poses::Step step;
    float thigh;   // as a share of `thick`
    float length;  // when it stands straight
};

// A leg with a paw, hoof, stump or flipper, as the trait "foot:hoof" says.
void AddLeg(Figure& figure, const Leg& plan, int body);

// Body, belly, back and wings of a trunk; `frame` lies in its middle and is scaled by its radius.
void FastenTrunk(Figure& figure, const Frame& frame, int joint, int clay);

}  // namespace BodyParts
