/*
 * Runs a dialog whose CURRENT_MODE decides what input it takes. The Show methods store texts and
 * actions, and Open plays the entrance in Idle until its last step sets Choosing or Message. In
 * these two modes UpdateControl reads the input, and an answer goes through Give, which runs the
 * stored action and sets Answered. That action is expected to call Close, which forgets the
 * actions, plays the exit and then hides or destroys the object.
 */
#include "game/ui/UIConfirmation.h"

#include <utility>

#include "engine/tween/Tween.h"
#include "game/core/Configuration.h"
#include "game/foundation/audio/SFX.h"
#include "game/foundation/input/ManagerInput.h"
#include "game/ui/MobileButtonController.h"
#include "game/ui/parts/ScreenInput.h"
#include "game/ui/parts/SecondTap.h"
#include "game/ui/UICancellationOverlayMobile.h"
#include "game/ui/UIConfirmationOverlayMobile.h"

namespace {

using Direction = ManagerInput::Direction;

constexpr Color Clear{0, 0, 0, 0};
// Later than the entrance: the second button starts at 0.2 and grows for 0.2, so it is full size
// at 0.4.
constexpr double SecondsUntilInput = 0.5;
constexpr double SecondsBetweenButtons = 0.1;

}  // namespace

void UIConfirmation::Declare(Fields<UIConfirmation>& fields) {
    fields("background", &UIConfirmation::background);
    fields("boxRT", &UIConfirmation::boxRT);
    fields("negativeRT", &UIConfirmation::negativeRT);
    fields("positiveRT", &UIConfirmation::positiveRT);
    fields("okRT", &UIConfirmation::okRT);
    fields("boxLabel", &UIConfirmation::boxLabel);
    fields("negativeLabel", &UIConfirmation::negativeLabel);
    fields("positiveLabel", &UIConfirmation::positiveLabel);
    fields("okLabel", &UIConfirmation::okLabel);
    fields("buttonSprites", &UIConfirmation::buttonSprites).Count(0, 2);
    fields("canvasBackground", &UIConfirmation::canvasBackground);
    fields("canvasContent", &UIConfirmation::canvasContent);
    fields("cursor", &UIConfirmation::cursor);
    fields("cursorDisplacement", &UIConfirmation::cursorDisplacement);
    fields("useButtonSpriteReplacements", &UIConfirmation::useButtonSpriteReplacements);
}

void UIConfirmation::SetSortingOrder(int order) {
    canvasBackground->SetOrder(order);
    canvasContent->SetOrder(order + 1);
}

// --- Opening and closing

void UIConfirmation::ShowChoices(std::string_view message, Answer positive, Answer negative, Choice first,
                                 AfterClose afterClose) {
    cursorOnPositive_ = first == Choice::Yes;
    isWarning_ = false;
    OpenChoices(message, std::move(positive), std::move(negative), afterClose);
}

void UIConfirmation::ShowWarning(std::string_view message, Answer positive, Answer negative, Choice first) {
    cursorOnPositive_ = first == Choice::Yes;
    isWarning_ = true;
    SecondTap::Keeps(*negativeRT, *positiveRT);
    OpenChoices(message, std::move(positive), std::move(negative), AfterClose::Destroy);
}

void UIConfirmation::OpenChoices(std::string_view message, Answer positive, Answer negative, AfterClose afterClose) {
    positiveLabel->SetText(positive.text);
    negativeLabel->SetText(negative.text);
    positiveAction_ = std::move(positive.action);
    negativeAction_ = std::move(negative.action);
    // The same object may have shown an OK message before, whose action must not linger.
    okAction_ = nullptr;
    destroyOnClose_ = afterClose == AfterClose::Destroy;
    // A cursor appears later, and marks its button then.
    SetSprite(*negativeRT, isWarning_ && !ManagerInput::IsCursorWanted());
    SetSprite(*positiveRT, !isWarning_ && !ManagerInput::IsCursorWanted());
    Open(message, {negativeRT.Get(), positiveRT.Get()}, Choosing);
}

void UIConfirmation::ShowOK(std::string_view message, std::string_view buttonText, Action action,
                            AfterClose afterClose) {
    okLabel->SetText(buttonText);
    okAction_ = std::move(action);
    positiveAction_ = nullptr;
    negativeAction_ = nullptr;
    destroyOnClose_ = afterClose == AfterClose::Destroy;
    Open(message, {okRT.Get()}, Message);
}

// The box grows out of nothing, its buttons follow one after the other, and then it listens.
void UIConfirmation::Open(std::string_view message, std::initializer_list<Object*> buttons, Mode mode) {
    // Stops input at once, also when the dialog is opened again while it was listening.
    CURRENT_MODE = Idle;
    UICancellationOverlayMobile::FadeOut();
    UIConfirmationOverlayMobile::FadeOut();
    cursor->SetActive(false);
    boxLabel->SetText(message);
    for (const Ref<Object>& button : {negativeRT, positiveRT, okRT}) button->SetActive(false);
    // The starting shade is used up here. After BeginShaded(0.8) the screen stays as dark as it
    // was, while the next opening starts from clear again.
    background->SetColor(Clear.WithAlpha(std::exchange(firstShade_, 0)));
    boxRT->Rect().SetScale(0);
    Owner().SetActive(true);

    // An exit may still be running on this object. Its last step would switch off or destroy the
    // dialog that is just being opened.
    Tween::Kill(*this);
    Sequence opening(*this);
    opening.SetId(*this).Insert(0, Tween::Fade(*background, ShadeAlpha, 0.3f)).Insert(0, Tween::Scale(*boxRT, 1, 0.2f));
    double at = SecondsBetweenButtons;
    for (Object* button : buttons) {
        button->SetActive(true);
        button->Rect().SetScale(0);
        opening.Insert(at, Tween::Scale(*button, 1, 0.2f));
        at += SecondsBetweenButtons;
    }
    opening.CallAt(SecondsUntilInput, [this, mode] {
        CURRENT_MODE = mode;
        // A cursor that nobody sees waits on the button whose colour says "go on".
        if (!ManagerInput::IsCursorWanted()) cursorOnPositive_ = !isWarning_;
        // Has to follow the change of mode, since RefreshCursor goes to the OK button only in
        // Message.
        RefreshCursor();
    });
    SFX::PlayGenericCursorMove();
}

void UIConfirmation::Close(Action done, float seconds, Shade shade) {
    CURRENT_MODE = Idle;
    if (shade == Shade::Leaves) {
        UICancellationOverlayMobile::FadeIn();
        UIConfirmationOverlayMobile::FadeIn();
    }
    // Dropping the actions here is possible even while one of them runs, because Give calls a
    // copy.
    positiveAction_ = nullptr;
    negativeAction_ = nullptr;
    okAction_ = nullptr;
    cursor->SetActive(false);
    Tween::Kill(*this);
    Sequence closing(*this);
    closing.SetId(*this).Insert(0.1, Tween::Scale(*boxRT, 0, 0.15f));
    // When the shade stays, the background keeps its darkness until the object is switched off,
    // and the next dialog can begin with it.
    if (shade == Shade::Leaves) closing.Insert(0, Tween::Fade(*background, 0, 0.15f));
    for (const Ref<Object>& button : {negativeRT, positiveRT, okRT}) {
        closing.Insert(0, Tween::Scale(*button, 0, 0.15f));
    }
    // The box is gone at 0.25, after a start at 0.1 and 0.15 of shrinking, so the default of 0.3
    // lets it finish. A shorter time cuts the exit off.
    closing.CallAt(seconds, [this, done = std::move(done)] {
        for (const Ref<Object>& button : {negativeRT, positiveRT, okRT}) button->SetActive(false);
        Owner().SetActive(false);
        if (destroyOnClose_) Owner().Destroy();
        // Comes last, so that a dialog opened from here finds this one already switched off.
        if (done) done();
    });
}

// --- The player's input

void UIConfirmation::UpdateControl() {
    // Idle and Answered match neither test, so input during entrance, exit and after an answer is
    // dropped.
    if (CURRENT_MODE == Message) return UpdateMessage();
    if (CURRENT_MODE == Choosing) UpdateChoice();
}

void UIConfirmation::UpdateMessage() {
    // With a single button, going back agrees just as the action key does.
    if (ScreenInput::Tapped(okRT) || ManagerInput::ACTION_JUST_PRESSED() || ManagerInput::BACK_JUST_PRESSED()) {
        Give(okAction_, SFX::PlayGenericCursorMove);
    }
}

void UIConfirmation::UpdateChoice() {
    const bool isYesTapped = ScreenInput::Tapped(positiveRT);
    // If both buttons report a tap in one frame, "yes" wins, as "no" is then not asked.
    const bool isTapped = isYesTapped || ScreenInput::Tapped(negativeRT);
    // Moves the mark first, because the answer below is picked by cursorOnPositive_ and not by the
    // tap itself.
    if (isTapped) Choose(isYesTapped ? Choice::Yes : Choice::No);
    if (ManagerInput::DPAD_JUST_PRESSED(Direction::Left) || ManagerInput::DPAD_JUST_PRESSED(Direction::Right)) {
        // With two buttons, left and right both just switch to the other one. The return keeps an
        // action key pressed in the same frame from answering.
        return Choose(cursorOnPositive_ ? Choice::No : Choice::Yes);
    }
    if (isTapped || ManagerInput::ACTION_JUST_PRESSED()) {
        if (cursorOnPositive_) return Give(positiveAction_, SFX::PlayGenericSelect);
        return Give(negativeAction_, SFX::PlayGenericBack);
    }
    if (ManagerInput::BACK_JUST_PRESSED()) {
        // Going back always means "no", so the mark moves there before the answer, wherever it
        // was.
        cursorOnPositive_ = false;
        RefreshCursor();
        Give(negativeAction_, SFX::PlayGenericBack);
    }
}

void UIConfirmation::Choose(Choice choice) {
    cursorOnPositive_ = choice == Choice::Yes;
    RefreshCursor();
    SFX::PlayGenericCursorMove();
}

// The action as a rule closes the dialog, which forgets all actions.
void UIConfirmation::Give(Action& action, void (*sound)()) {
    sound();
    // Close, called from within the answer, clears the member that `action` refers to. Without the
    // copy the function would be destroyed while it runs.
    if (const Action answer = action) answer();
    // Replaces the Idle that Close has set. Either mode blocks further input until an opening
    // sequence sets a new one.
    CURRENT_MODE = Answered;
}

void UIConfirmation::RefreshCursor() {
    if (CURRENT_MODE == Message) return PlaceCursor(*okRT);
    SetSprite(*negativeRT, !IsPositiveMarked());
    SetSprite(*positiveRT, IsPositiveMarked());
    PlaceCursor(cursorOnPositive_ ? *positiveRT : *negativeRT);
}

// For fingers there is nothing to mark, and the colour tells which button goes on; in a warning, which one a key takes.
bool UIConfirmation::IsPositiveMarked() const {
    // Without a cursor a plain question marks "yes" even if cursorOnPositive_ is false; a warning
    // follows cursorOnPositive_ alone.
    return cursorOnPositive_ || (!isWarning_ && !ManagerInput::IsCursorWanted());
}

void UIConfirmation::PlaceCursor(const Object& button) {
    cursor->SetActive(ManagerInput::IsCursorWanted());
    cursor->Rect().SetPosition(button.Rect().Position() + cursorDisplacement);
}

void UIConfirmation::SetSprite(Object& button, bool isChosen) const {
    // The flag serves as the index below, false for sprite 0 and true for sprite 1, so both must
    // be there or the buttons keep their look.
    if (!useButtonSpriteReplacements || buttonSprites.size() < 2 || !buttonSprites[0] || !buttonSprites[1]) return;
    if (Image* image = button.Get<Image>()) image->SetSprite(buttonSprites[isChosen]);
}
