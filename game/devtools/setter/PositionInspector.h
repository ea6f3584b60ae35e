#pragma once

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"

// Keeps where its object is in the world, for whoever looks at it in a debugger.
class PositionInspector : public Registered<PositionInspector> {
  public:
    Vec2 globalPosition, globalTop;

    void Update() override {
        globalPosition = Rect().WorldPosition();
        globalTop = globalPosition + Vec2{0, Rect().SizeOffset().y / 2};
    }
};
