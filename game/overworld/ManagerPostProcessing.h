#pragma once

#include <cstdint>

#include "engine/core/Ref.h"
#include "engine/scene/View.h"

// Corrections of the map's picture as a whole: the colours of each place, the blur behind menus, and what scenes of the
// story ask for. On devices where the player has switched them off nobody sees any of it.
class ManagerPostProcessing {
  public:
    static void Setup(View& view);
    static bool IsSetup();
    // The colours of the present map, to be changed in place; none while it is not set up.
    static Grading* GetColorGrading() { return IsSetup() ? &view_->grading : nullptr; }

    static void ApplyMapPostProcessing(int32_t mapID);
    // `target` is the distance at which the picture is sharp: 3 shows all of the map, 0.5 nothing.
    static void Blur(float duration, float target);
    static void Unblur(float duration);
    static void DisableBlur();
    static void Aberration(float duration, float target);
    static void Unaberration(float duration);
    static void DisableAberration();
    static void Bloom(const ::Bloom& bloom);
    static void Unbloom();
    static void ShowRedSky();

  private:
    static inline Ref<View> view_;
};
