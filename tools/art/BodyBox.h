#pragma once

#include "tools/art/CreatureArt.h"
#include "tools/art/Studio.h"

// The room that every creature's body has, above the point on which it stands. Battles and menus leave this much free,
// times the largest scale of any species.
namespace BodyBox {

constexpr float Width = 500;
constexpr float Height = 400;
constexpr float Depth = 30;  // the nearer feet are seen below that point

// The view in which a creature fills the box; what hovers counts from the ground. The young fill only a part of it, or
// a round one would look larger than the slender one that it becomes.
Studio::View Fit(const CreatureArt::Creature& creature, const Sculpture& sculpture, Studio::View view);

// Shifts a body whose tail, wing or fin reaches out of the box.
void MoveInside(Studio::Picture& picture);

}  // namespace BodyBox
