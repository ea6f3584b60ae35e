#pragma once

#include "engine/scene/Canvas.h"

// Keeps what lies in its object away from notches and rounded corners: on phones the object ends where the safe part of
// the screen does, at the edges that were chosen. Layouts write it as "safeArea": ["left", "right"].
//
// Once it is created the object is called "container-safe-area".
class ScreenSafeAreaContainer : public Registered<ScreenSafeAreaContainer> {
  public:
    static void Declare(Fields<ScreenSafeAreaContainer>& fields);
    // The edges of a layout: a list of their names, or true for all.
    static void Add(Object& object, const Json& edges);

    bool autoSetupTransformOnStartup = true;
    bool useMask = false;
    bool adaptToMobileSafeArea = false;
    bool readjustOnMobileResolutionChange = false;
    bool adaptLeftMobileSafeArea = false;
    bool adaptRightMobileSafeArea = false;
    bool adaptTopMobileSafeArea = false;
    bool adaptBottomMobileSafeArea = false;

    void SetupRectTransform();
    void SetupAnchors() { Rect().SetAnchors({0, 0}, {1, 1}); }
    void RefreshSafeAreaScaling();
    static void ReportScreenSize();

    void Created() override;
    void Update() override;

  private:
    static Vec2 ComputeGameViewportSize();
    Bounds ComputeMargins() const;

    int32_t lastKnownSafeAreaUpdateCode_ = 0;
    int32_t mobileUpdateCode_ = -1;
    float checkTimer_ = 0;
};
