/*
 * Keeps one floating confirm button and passes the static calls on to it. Initialize spawns it;
 * while there is none, Show, Hide and the fades do nothing and drop their callbacks, and
 * CheckForTrigger answers false.
 */
#include "game/ui/UIConfirmationOverlayMobile.h"

#include "game/ui/MobileButtonController.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

using Placement = UIConfirmationOverlayMobile::ButtonPlacement;

// The corner as a pair of 0 and 1, with 1 for right and top: BOTTOM_RIGHT gives {1, 0}.
Vec2 CornerOf(Placement placement) {
    const bool isRight = placement == Placement::TOP_RIGHT || placement == Placement::BOTTOM_RIGHT;
    const bool isTop = placement == Placement::TOP_LEFT || placement == Placement::TOP_RIGHT;
    return {isRight ? 1.0f : 0.0f, isTop ? 1.0f : 0.0f};
}

}  // namespace

Ref<UIConfirmationOverlayMobile> UIConfirmationOverlayMobile::instance;

void UIConfirmationOverlayMobile::Initialize() {
    if (!instance) instance = UIPrefabLoader::Spawn<UIConfirmationOverlayMobile>("ui-confirmation-overlay-mobile");
}

void UIConfirmationOverlayMobile::Show(ButtonPlacement placement, float seconds, Callback shown, ButtonStyle style) {
    if (!instance) return;
    instance->PlaceInCorner(CornerOf(placement));
    instance->GrowTo(style == ButtonStyle::SMALL ? 0.5f : 0.7f, seconds, std::move(shown));
}

void UIConfirmationOverlayMobile::Hide(float seconds, Callback hidden) {
    if (instance) instance->Shrink(seconds, std::move(hidden));
}

void UIConfirmationOverlayMobile::FadeIn() {
    if (instance) instance->SetOpacity(1);
}

void UIConfirmationOverlayMobile::FadeOut() {
    if (instance) instance->SetOpacity(0);
}

bool UIConfirmationOverlayMobile::CheckForTrigger() {
    // Taps don't count while the button is still animating.
    return instance && !instance->IsAnimating() && MobileButtonController::WasTapped(instance->button);
}
