#pragma once

#include "engine/scene/Object.h"

// The way out of sight and back, for windows of any shape.
namespace ScreenEdge {

// Where a panel has to stand so that all of it lies just beyond an edge: {-1, 0} is the left one, {0, 1} the upper one.
// Its parent is taken as it stands now.
Vec2 Beyond(const Object& panel, Vec2 edge);

// The nearest place where all of it can be seen, with no notch over it.
Vec2 Within(const Object& panel);

}  // namespace ScreenEdge
