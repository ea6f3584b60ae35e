/*
 * Turns what a pilot wants from a menu into a single press, tap or short wait, chosen by whether
 * the platform is played by touch. The functions build on each other: picking from a grid or
 * answering a dialog comes down to moving the cursor by one place or using a button. Reaching a
 * target can therefore take several calls, each with the cursor's new place.
 */
#include "game/showcase/steps/PilotHands.h"

#include "engine/app/Gestures.h"
#include "engine/app/ScreenReader.h"
#include "engine/input/Input.h"
#include "game/core/Configuration.h"
#include "game/ui/UIConfirmation.h"
#include "game/ui/widgets/WidgetContainerTeam.h"

bool PilotHands::IsByTouch() {
    return Configuration::IsGameplayPlatformMobile();
}

bool PilotHands::ConfirmsFromBelow() {
    const std::string& platform = Configuration::PLATFORM;
    return Configuration::IsGameplayPlatformStandalone() || platform == "console-ps4" || platform == "console-xbox-one";
}

const char* PilotHands::ConfirmButton() {
    return ConfirmsFromBelow() ? "RPAD-B" : "RPAD-A";
}

const char* PilotHands::BackButton() {
    return ConfirmsFromBelow() ? "RPAD-A" : "RPAD-B";
}

Routine PilotHands::Pass() {
    co_await Seconds(0.1);
}

Routine PilotHands::Press(std::string button) {
    return Gestures::Press(Input::ScriptButton, std::move(button));
}

// With buttons the object is ignored and just the key is pressed, so the cursor must already stand
// on it. By touch, a button that is not active is waited for.
Routine PilotHands::Use(const Object& button, const char* key) {
    if (!IsByTouch()) return Press(key);
    return button.IsActiveInTree() ? Gestures::Tap(ScreenReader::MiddleOf(button)) : Pass();
}

Routine PilotHands::GoBack() {
    const Object* button = IsByTouch() ? ScreenReader::FindShown("button-back") : nullptr;
    return button != nullptr ? Use(*button) : Press(BackButton());
}

// Rows come before columns: with 3 columns, going from 1 to 5 gives DPAD-DOWN, since 1 / 3 is 0
// and 5 / 3 is 1, and from 4 to 5 then DPAD-RIGHT. Equal places would give DPAD-LEFT, so callers
// compare them first.
Routine PilotHands::MoveCursor(int32_t from, int32_t to, int32_t columns) {
    if (from / columns != to / columns) return Press(from < to ? "DPAD-DOWN" : "DPAD-UP");
    return Press(from < to ? "DPAD-RIGHT" : "DPAD-LEFT");
}

Routine PilotHands::Pick(const Object& button, int32_t cursor, int32_t index, int32_t columns) {
    return IsByTouch() || cursor == index ? Use(button) : MoveCursor(cursor, index, columns);
}

Routine PilotHands::PickPartner(const WidgetContainerTeam& team, int32_t index) {
    constexpr int32_t Columns = 2;
    if (index < 0) return Pass();
    return Pick(team.slots[static_cast<size_t>(index)]->Owner(), team.GetCursorIndex(), index, Columns);
}

Routine PilotHands::Agree(const UIConfirmation& dialog) {
    if (dialog.CURRENT_MODE == UIConfirmation::Message) return Use(*dialog.okRT);
    if (dialog.CURRENT_MODE != UIConfirmation::Choosing) return Pass();
    // The cursor's place is told by its position alone. Anywhere but on yes counts as place 0 of a
    // row of two, which makes Pick press DPAD-RIGHT.
    const bool isOnYes =
        dialog.cursor->Rect().Position() == dialog.positiveRT->Rect().Position() + dialog.cursorDisplacement;
    return Pick(*dialog.positiveRT, isOnYes ? 1 : 0, 1, 2);
}
