/*
 * Scales the window with one tween at a time; the target is noted at once, so repeated requests
 * leave a running tween alone.
 */
#include "game/overworld/scenes/UIDarkness.h"

void UIDarkness::Declare(Fields<UIDarkness>& fields) {
    fields("visionRT", &UIDarkness::visionRT);
}

void UIDarkness::ChangeZoom(float zoom, float duration) {
    if (zoom == std::exchange(targetZoom_, zoom)) return;
    dt_sequence_zoom_.Kill();
    dt_sequence_zoom_ = Tween::Scale(*visionRT, zoom, duration);
}
