#pragma once

#include <algorithm>
#include <vector>

#include "engine/input/Input.h"
#include "game/core/Configuration.h"
#include "game/foundation/input/HeldDirection.h"
#include "game/foundation/input/ManagerInput.h"
#include "game/ui/MobileButtonController.h"
#include "game/ui/UICancellationOverlayMobile.h"

// What the player asks of a screen in this frame, by button or by finger. Taps come on phones only.
namespace ScreenInput {

inline bool Confirm() {
    return ManagerInput::ACTION_JUST_PRESSED();
}
inline bool Back() {
    return ManagerInput::BACK_JUST_PRESSED() || UICancellationOverlayMobile::CheckForTrigger();
}

// For what only waits to have been read: confirm, back, or a finger that comes down or is lifted anywhere.
enum class Finger { Down, Up };
inline bool GoesOn(Finger moment) {
    if (Confirm() || ManagerInput::BACK_JUST_PRESSED()) return true;
    return Configuration::IsGameplayPlatformMobile() &&
           std::ranges::any_of(Input::Touches(), moment == Finger::Down ? &Touch::began : &Touch::ended);
}

// One press each, for questions and for what lies side by side. A direction that was reported is gone: ask once a
// frame.
inline bool Up() {
    return ManagerInput::DPAD_JUST_PRESSED(ManagerInput::Direction::Up);
}
inline bool Down() {
    return ManagerInput::DPAD_JUST_PRESSED(ManagerInput::Direction::Down);
}
inline bool Left() {
    return ManagerInput::DPAD_JUST_PRESSED(ManagerInput::Direction::Left);
}
inline bool Right() {
    return ManagerInput::DPAD_JUST_PRESSED(ManagerInput::Direction::Right);
}
// By how many entries the cursor of a list, a row, or a grid with that many columns is to move; 0 for not at all. It
// goes on while the direction is held.
inline int ListStep() {
    using enum ManagerInput::Direction;
    return HeldDirection::Counts(Down) ? 1 : HeldDirection::Counts(Up) ? -1 : 0;
}
inline int RowStep() {
    using enum ManagerInput::Direction;
    return HeldDirection::Counts(Right) ? 1 : HeldDirection::Counts(Left) ? -1 : 0;
}
inline int GridStep(int columns) {
    const int aside = RowStep();
    return aside != 0 ? aside : ListStep() * columns;
}

template <class T>
bool Tapped(const Ref<T>& button) {
    return MobileButtonController::WasTapped(button);
}

// The index of the tapped one; -1 for none.
template <class T>
int TappedOf(const std::vector<Ref<T>>& buttons) {
    for (size_t i = 0; i < buttons.size(); ++i) {
        if (Tapped(buttons[i])) return static_cast<int>(i);
    }
    return -1;
}
// The item of a recycling list whose row was tapped; -1 for none. `button` is the member of its views that takes taps.
template <class List, class Member>
int TappedRow(const List& list, Member button) {
    for (int i = 0; i < list.VisibleCount(); ++i) {
        const auto* views = list.VisibleViews(i);
        if (views != nullptr && Tapped(views->*button)) return views->ItemIndex;
    }
    return -1;
}

// The back button of phones.
inline void ShowBackButton(float seconds) {
    UICancellationOverlayMobile::Show(UICancellationOverlayMobile::ButtonPlacement::TOP_RIGHT, seconds);
}
inline void HideBackButton(float seconds = 0) {
    UICancellationOverlayMobile::Hide(seconds);
}

}  // namespace ScreenInput
