#pragma once

#include "engine/scene/Fields.h"
#include "engine/scene/Object.h"
#include "engine/tween/Tween.h"

// What hides a dark place but for a round window, through which the hero sees.
class UIDarkness : public Registered<UIDarkness> {
  public:
    static void Declare(Fields<UIDarkness>& fields);

    // Keeps the window over the hero, at an offset in the units of the outermost object.
    void UpdateControl(const Rectangle& player, Vec2 offset) {
        visionRT->Rect().SetWorldPosition(player.WorldPosition() + offset);
    }
    // 1 is the window's own size. Asked for what it has already, it does nothing.
    void ChangeZoom(float zoom, float duration);

    Ref<Object> visionRT;

  private:
    float targetZoom_ = -1;
    Tween dt_sequence_zoom_;
};
