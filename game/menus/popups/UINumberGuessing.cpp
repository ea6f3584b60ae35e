/*
 * Lets the player set a row of digit dials and stores the result as one number in the save. Open
 * gives the dials random digits and starts the editing step; from then on UpdateControl sends each
 * frame to the dials or to the question, depending on the step. The question leads back to editing
 * or on to TakeNumber, which the continue button reaches directly.
 */
#include "game/menus/popups/UINumberGuessing.h"

#include <algorithm>

#include "engine/core/Random.h"
#include "game/core/Configuration.h"
#include "game/foundation/audio/SFX.h"
#include "game/save/SaveData.h"
#include "game/ui/parts/Panel.h"
#include "game/ui/parts/ScreenInput.h"
#include "game/ui/screen/ServiceMobile.h"
#include "game/ui/UIConfirmationOverlayMobile.h"

namespace {

constexpr int32_t Base = 10;
constexpr int QuestionOrder = 200;

}  // namespace

void UINumberGuessing::Declare(Fields<UINumberGuessing>& fields) {
    fields("cursor", &UINumberGuessing::cursor);
    fields("cursorIndex", &UINumberGuessing::cursorIndex);
    fields("slots", &UINumberGuessing::slots).Count(Digits, Digits);
    fields("labels", &UINumberGuessing::labels).Count(Digits, Digits);
    fields.Action("ContinueButtonPressed", &UINumberGuessing::ContinueButtonPressed);
}

void UINumberGuessing::Open(const std::string&) {
    if (Configuration::IsGameplayPlatformMobile()) SuitPhone();
    confirmation.sortingOrder = QuestionOrder;
    // The layout can set this field, so it is brought into range before it serves as an index: 9
    // would become 6.
    cursorIndex = std::clamp(cursorIndex, 0, Digits - 1);
    for (size_t i = 0; i < numbers.size(); ++i) {
        numbers[i] = Random::Rules().Int(0, Base);
        labels[i]->SetText(std::to_string(numbers[i]));
    }
    step = Step::Editing;
}

void UINumberGuessing::SuitPhone() {
    cursor->SetActive(false);
    UIConfirmationOverlayMobile::Show(UIConfirmationOverlayMobile::ButtonPlacement::BOTTOM_RIGHT, 0.1f);
    const ServiceMobile::ResolutionProfile* profile = ServiceMobile::ComputeCurrentResolutionProfile();
    // Without a profile, or with a scale that isn't positive, the layout stays as it is.
    if (profile == nullptr || profile->numberGuessingSceneScale <= 0) return;
    // Copied before the container exists, so the container isn't moved into itself, and the loop
    // doesn't walk a list that SetParent is changing.
    const std::vector<Object*> children(Owner().Children().begin(), Owner().Children().end());
    _scaleContainer = &Object::Create("scale_container", &Owner());
    _scaleContainer->Rect().Fill();
    for (Object* child : children) child->SetParent(_scaleContainer.Get());
    _scaleContainer->Rect().SetScale(profile->numberGuessingSceneScale);
}

int32_t UINumberGuessing::GetNumber() const {
    int32_t number = 0;
    // The first dial counts most: 0, 0, 4, 2, 0, 0, 7 gives 42007. The largest value, 9999999,
    // fits easily into an int32_t.
    for (const int32_t digit : numbers) number = number * Base + digit;
    return number;
}

void UINumberGuessing::UpdateControl() {
    if (step == Step::Editing) return UpdateEditing();
    if (step == Step::Confirming) confirmation.UpdateControl();
}

void UINumberGuessing::UpdateEditing() {
    cursor->SetActive(ManagerInput::IsCursorWanted());
    const int tapped = ScreenInput::TappedOf(slots);
    if (tapped >= 0) {
        cursorIndex = tapped;
        RefreshCursor();
    }
    // A sideways step wins over a tap in the same frame: the tapped dial becomes the current one,
    // but isn't turned.
    if (const int aside = ScreenInput::RowStep(); aside != 0) return MoveCursor(aside);
    if (tapped >= 0) return Turn(IsLowerHalfTapped(*slots[static_cast<size_t>(tapped)]) ? -1 : 1);
    if (const int down = ScreenInput::ListStep(); down != 0) return Turn(-down);
    if (ScreenInput::Confirm() || UIConfirmationOverlayMobile::CheckForTrigger()) Ask();
}

bool UINumberGuessing::IsLowerHalfTapped(const Object& slot) {
    const Bounds dial = slot.Rect().LocalBounds();
    return std::ranges::any_of(Input::Touches(), [&](const Touch& touch) {
        const Vec2 point = Pointer::ToLocal(slot, touch.position);
        // Only touches that end in this frame count. Local y grows upwards, so a point below the
        // centre lies in the half that turns the dial down.
        return touch.ended && dial.Contains(point) && point.y < dial.Center().y;
    });
}

void UINumberGuessing::RefreshCursor() {
    cursor->Rect().SetPosition(slots[static_cast<size_t>(cursorIndex)]->Rect().Position());
}

void UINumberGuessing::MoveCursor(int32_t by) {
    SFX::PlayGenericCursorMove();
    cursorIndex = std::clamp(cursorIndex + by, 0, Digits - 1);
    RefreshCursor();
}

void UINumberGuessing::Turn(int32_t by) {
    SFX::PlayGenericCursorMove();
    const auto dial = static_cast<size_t>(cursorIndex);
    // Base is added first because % keeps the sign in C++: from 0 one step down gives (0 - 1 + 10)
    // % 10 = 9, and from 9 one step up gives 0.
    numbers[dial] = (numbers[dial] + by + Base) % Base;
    labels[dial]->SetText(std::to_string(numbers[dial]));
}

void UINumberGuessing::Ask() {
    step = Step::Confirming;
    const auto leave = [this] {
        TakeNumber();
        Close();
    };
    confirmation.Ask(std::to_string(GetNumber()) + " ?", {.then = leave}, {.then = [this] { step = Step::Editing; }},
                     ScreenDialogs::Choice::No);
    SFX::PlayGenericSelect();
}

void UINumberGuessing::ContinueButtonPressed() {
    // Keeps the button from taking the number while the question is open or after the number has
    // been taken.
    if (step != Step::Editing) return;
    TakeNumber();
    Panel::Leave(Owner(), 0.5, [this] { Close(); });
}

void UINumberGuessing::TakeNumber() {
    // Set first, so that UpdateControl does nothing more while the panel is still leaving.
    step = Step::Finished;
    UIConfirmationOverlayMobile::Hide(0.2f);
    if (SaveData::current) SaveData::current->SetVariable("guessed_number", GetNumber());
}
