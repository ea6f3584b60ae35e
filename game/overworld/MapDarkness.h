#pragma once

#include "Component.h"
#include "Vec2.h"

// What hides a dark place but for a window around the hero. The template "ui-darkness" brings its own.
class MapDarkness : public Component {
  public:
    virtual void LookAt(Vec2 worldPoint) = 0;
    // Asked for what it has already, it does nothing.
    virtual void ChangeZoom(float zoomLevel, float duration) = 0;
};
