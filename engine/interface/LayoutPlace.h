#pragma once

#include "engine/interface/LayoutNode.h"
#include "engine/scene/Object.h"

class LayoutReader;

// Where a node of a layout stands, how large it is, and how it is turned.
class LayoutPlace {
  public:
    // `shift` is added to the position.
    static void Apply(LayoutReader& reader, Object& object, const LayoutNode& node, Vec2 shift);
};
