/*
 * Keeps one back button in a static reference and passes calls on to it. Without an instance,
 * showing, hiding and fading do nothing, and CheckForTrigger reports false.
 */
#include "game/ui/UICancellationOverlayMobile.h"

#include "engine/input/Input.h"
#include "game/ui/MobileButtonController.h"
#include "game/ui/screen/ServiceMobile.h"
#include "game/ui/UIPrefabLoader.h"

namespace {

constexpr float Scale = 0.75f;

}  // namespace

Ref<UICancellationOverlayMobile> UICancellationOverlayMobile::instance;

void UICancellationOverlayMobile::Initialize() {
    if (!instance) instance = UIPrefabLoader::Spawn<UICancellationOverlayMobile>("ui-cancellation-overlay-mobile");
}

void UICancellationOverlayMobile::Show(ButtonPlacement placement, float seconds, Callback shown, ButtonStyle,
                                       ButtonSkin) {
    if (!instance) return;
    const ServiceMobile::ResolutionProfile* profile = ServiceMobile::ComputeCurrentResolutionProfile();
    const bool hangsLower = placement == ButtonPlacement::TOP_RIGHT_BATTLE_SKILL && profile != nullptr;
    // Added to the -35 of the top corner, so a padding of -40 would put the button at -75. Without
    // a profile it stays in the usual place.
    const int shift = hangsLower ? profile->battleSkillsBackButtonVerticalPadding : 0;
    instance->PlaceInCorner({1, 1}, {0, static_cast<float>(shift)});
    instance->GrowTo(Scale, seconds, std::move(shown));
}

void UICancellationOverlayMobile::Hide(float seconds, Callback hidden) {
    if (instance) instance->Shrink(seconds, std::move(hidden));
}

void UICancellationOverlayMobile::FadeIn() {
    if (instance) instance->SetOpacity(1);
}

// Leaves scale and active state alone, so FadeIn brings the button back as it was.
void UICancellationOverlayMobile::FadeOut() {
    if (instance) instance->SetOpacity(0);
}

bool UICancellationOverlayMobile::CheckForTrigger() {
    // During an animation the Escape key is ignored along with taps.
    if (!instance || instance->IsAnimating()) return false;
    return MobileButtonController::WasTapped(instance->button) || Input::KeyPressed("Escape");
}
