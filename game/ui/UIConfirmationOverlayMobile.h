#pragma once

#include "game/ui/OverlayButton.h"

// The confirm button of phones, for screens without buttons of their own. Like the back button it lies above all
// screens and exists on phones alone.
class UIConfirmationOverlayMobile : public Registered<UIConfirmationOverlayMobile, OverlayButton> {
  public:
    enum class ButtonPlacement { TOP_LEFT, TOP_RIGHT, BOTTOM_LEFT, BOTTOM_RIGHT };
    enum class ButtonStyle { REGULAR, SMALL };

    static Ref<UIConfirmationOverlayMobile> instance;
    static void Initialize();

    static void Show(ButtonPlacement placement, float seconds, Callback shown = nullptr,
                     ButtonStyle style = ButtonStyle::REGULAR);
    static void Hide(float seconds, Callback hidden = nullptr);
    static void FadeIn();
    static void FadeOut();
    static bool CheckForTrigger();  // tapped in this frame
};
