#pragma once

#include "engine/scene/Fields.h"

// Gives the picture of its object drifting clouds or fading edges, and removes itself. A picture wears one look: where
// both are asked for, the edges win.
class AutoShaderComponentSetup : public Registered<AutoShaderComponentSetup> {
  public:
    static void Declare(Fields<AutoShaderComponentSetup>& fields);
    void Created() override;

    bool setupSkyCloud = false;
    float skyCloud_OffsetX = 0, skyCloud_OffsetY = 0, skyCloud_Zoom = 1, skyCloud_Intensity = 0.8f;
    bool skyCloud_AutoScrollX = false, skyCloud_AutoScrollY = false;
    float skyCloud_AutoScrollSpeedX = 0, skyCloud_AutoScrollSpeedY = 0;
    float skyCloud_Fading = 0;

    bool setupGhost = false;
    float ghostSmoothness = 0.3f, ghostFading = 0;
    float ghostClipLeft = 0, ghostClipRight = 0, ghostClipUp = 0, ghostClipDown = 0;
};
