#pragma once

#include "engine/scene/Canvas.h"

// Knows how much of the screen's edges a console's television may hide, and can show it to developers. There is one for
// the whole run; without it nothing is hidden.
class ManagerScreenArea : public Registered<ManagerScreenArea> {
  public:
    static void Declare(Fields<ManagerScreenArea>& fields);
    static Ref<ManagerScreenArea> instance;

    struct SafeAreaDetails {
        float ps4_safeAreaRatio = 1;
        int32_t topPadding = 0, bottomPadding = 0, leftPadding = 0, rightPadding = 0;
    };
    static SafeAreaDetails GetSafeAreaDetails();
    // Another number after every change of the screen's size; 0 before the first.
    static int32_t GetSafeAreaUpdateCode();
    static float GetPS4SafeAreaRatio() { return 1; }  // televisions have learned to show all

    bool DidSafeAreaChange() const;
    void ComputeSafeArea();
    void RefreshSafeAreaDebugger();

    Ref<Canvas> canvas;  // of the bars that show what may be hidden
    Ref<Object> leftRT, rightRT, bottomRT, topRT;

    void Created() override;
    void Update() override;

  private:
    SafeAreaDetails currentSafeAreaDetails_;
    int32_t safeAreaUpdateCode_ = 0;
    Vec2 lastKnownScreen_;
    float checkTimer_ = 0;
};
