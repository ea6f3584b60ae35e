#pragma once

#include "game/ui/OverlayButton.h"

// The back button of phones. It lies above every screen, and whichever screen takes the player's input shows and hides
// it. On other editions there is none: then nothing happens here, and it was never pressed.
class UICancellationOverlayMobile : public Registered<UICancellationOverlayMobile, OverlayButton> {
  public:
    enum class ButtonPlacement { TOP_LEFT, TOP_RIGHT, BOTTOM_LEFT, BOTTOM_RIGHT, TOP_RIGHT_BATTLE_SKILL };
    enum class ButtonStyle { REGULAR, SMALL };
    enum class ButtonSkin { REGULAR, SHOP };

    static Ref<UICancellationOverlayMobile> instance;
    // Makes it once. It outlives its scene.
    static void Initialize();

    // All screens have it small, plain and at the top right, whatever they ask for; only over the list of skills in a
    // battle it hangs lower.
    static void Show(ButtonPlacement placement, float seconds, Callback shown = nullptr,
                     ButtonStyle style = ButtonStyle::REGULAR, ButtonSkin skin = ButtonSkin::REGULAR);
    static void Hide(float seconds, Callback hidden = nullptr);
    // While a dialog lies above the screen that it belongs to.
    static void FadeIn();
    static void FadeOut();
    // Tapped in this frame, or the device's own back key went down. Not while it comes or goes.
    static bool CheckForTrigger();
};
