/*
 * Plays the rating question in and out as tween sequences and takes a tap only between them. The
 * state passes from Transitioning to WaitingForInput by a timed call; Yes opens the store page and
 * then closes, No just closes. Both sequences share `dt_sequence`, and the closing one ends by
 * destroying the object and running the callback.
 */
#include "game/online/screens/UIRating.h"

#include "game/foundation/audio/SFX.h"
#include "game/overworld/ManagerMap.h"
#include "game/ui/parts/ScreenInput.h"
#include "game/ui/screen/ServiceMobile.h"

namespace {

constexpr double SecondsOfScaling = 0.15;
constexpr double SecondsBetweenPieces = 0.3;
constexpr double SecondsUntilInput = 1.3;
constexpr double SecondsUntilGone = 0.3;
constexpr double SecondsOfDimming = 0.3;

}  // namespace

void UIRating::Declare(Fields<UIRating>& fields) {
    fields("_window", &UIRating::_window);
    fields("_buttonYes", &UIRating::_buttonYes);
    fields("_buttonNo", &UIRating::_buttonNo);
    fields("dim", &UIRating::dim);
}

void UIRating::Show(ManagerMap& map, const std::string&) {
    Show([this, &map] { map.screens.Close(*this); });
}

void UIRating::Show(std::function<void()> onClose) {
    onClose_ = std::move(onClose);
    _currentState = State::Transitioning;
    Sequence opening(*this);
    opening.Insert(0, Tween::Fade(*dim, 1, SecondsOfDimming));
    double at = 0;
    // The pieces start at 0, 0.3 and 0.6 seconds, so the last is full size at 0.75, well before
    // input opens at 1.3.
    for (const Ref<Object>& piece : {_window, _buttonYes, _buttonNo}) {
        piece->Rect().SetScale(0);
        opening.Insert(at, Tween::Scale(*piece, 1, SecondsOfScaling));
        at += SecondsBetweenPieces;
    }
    dt_sequence = opening.CallAt(SecondsUntilInput, [this] { _currentState = State::WaitingForInput; });
    SFX::PlayGenericMenuOpen();
    ScreenInput::HideBackButton();
}

void UIRating::UpdateControl() {
    if (_currentState != State::WaitingForInput) return;
    if (ScreenInput::Tapped(_buttonYes)) {
        _currentState = State::OpeningURL;
        ServiceMobile::OpenRatingURL();
        Close();
    } else if (ScreenInput::Tapped(_buttonNo)) {
        Close();
    }
}

void UIRating::Close() {
    _currentState = State::Exiting;
    // Stops an opening that is still running, whose last call would otherwise set WaitingForInput
    // again during the exit.
    dt_sequence.Kill();
    Sequence closing(*this);
    closing.Insert(0, Tween::Fade(*dim, 0, SecondsOfDimming));
    for (const Ref<Object>& piece : {_window, _buttonYes, _buttonNo}) {
        piece->Rect().SetScale(1);
        closing.Insert(0, Tween::Scale(*piece, 0, SecondsOfScaling));
    }
    dt_sequence = closing.CallAt(SecondsUntilGone, [this] {
        Owner().Destroy();
        if (onClose_) onClose_();
    });
    SFX::PlayGenericMenuClose();
}
