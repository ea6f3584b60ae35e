#pragma once

#include "Fields.h"
#include "Object.h"
#include "Tween.h"

// What hides a dark place but for a round window, through which the hero sees.
class UIDarkness : public Registered<UIDarkness> {
  public:
    static void Declare(Fields<UIDarkness>& fields);

    // Where the window is, in the units of the outermost object.
    void LookAt(Vec2 worldPoint) { visionRT->Rect().SetWorldPosition(worldPoint); }
    // 1 is the window's own size. Asked for what it has already, it does nothing.
    void ChangeZoom(float zoom, float duration);

    Ref<Object> visionRT;

  private:
    float targetZoom_ = -1;
    Tween zooming_;
};
