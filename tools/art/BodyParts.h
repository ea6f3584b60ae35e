#pragma once

#include "Figure.h"
#include "Modelling.h"

// The parts that several body plans share.
namespace BodyParts {

// Grown creatures have longer legs and smaller heads than their young.
float HeadSize(const Recipe& recipe, float size);
float LegLength(const Recipe& recipe, float length);

// A head with its face, and the places on it. `body` is the clay it grows out of.
void AddHead(Figure& figure, Vec3 center, float radius, int joint, int body);

// A leg down to the ground, with a paw, hoof, stump or claw ("feet=..." in the recipe's traits as "foot:hoof").
void AddLeg(Figure& figure, Vec3 hip, float thick, int body, float side, float phase);

// Body, belly, back, neck and wings of a trunk of that radius.
void FastenTrunk(Figure& figure, Vec3 center, float radius, int joint, int clay);

}  // namespace BodyParts
