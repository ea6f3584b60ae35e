/*
 * Sets up a tappable button on mobile and answers polls about it. Elsewhere Created leaves
 * buttonComponent unset, so the polls report false.
 */
#include "game/ui/MobileButtonController.h"

#include "game/core/Configuration.h"

namespace {

constexpr Color Pressed{1, 1, 1, 0.35f};
constexpr Color SwitchedOff{1, 1, 1, 0.4f};

}  // namespace

void MobileButtonController::Created() {
    if (!Configuration::IsGameplayPlatformMobile()) {
        SetEnabled(false);
        if (Button* button = Owner().Get<Button>()) button->SetEnabled(false);
        return;
    }
    // A button that the object already has is reused, but loses its colours and click handlers
    // here.
    Button& button = Owner().GetOrAdd<Button>();
    buttonComponent = &button;
    button.normalColor = Color{};
    button.pressedColor = Pressed;
    button.disabledColor = SwitchedOff;
    button.ClearClicks();
    button.SetInteractable(true);
}

MobileButtonController* MobileButtonController::Get(const Object* object) {
    return object != nullptr ? object->Get<MobileButtonController>() : nullptr;
}

bool MobileButtonController::WasTapped(const Object* object) {
    const MobileButtonController* controller = Get(object);
    // The order of the tests matters: there may be no controller, and a controller may have no
    // button.
    return controller != nullptr && controller->buttonComponent && controller->buttonComponent->WasTapped();
}

bool MobileButtonController::IsBeingHeld(const Object* object) {
    const MobileButtonController* controller = Get(object);
    return controller != nullptr && controller->buttonComponent && controller->buttonComponent->IsHeld();
}
