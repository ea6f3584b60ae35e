/*
 * Shows one message in the system's language, then calls the other window and quits, on a button
 * or when the time is up.
 */
#include "game/frontend/UIOpenAlready.h"

#include "engine/core/Time.h"
#include "engine/graphics/Screen.h"
#include "game/core/GameStrings.h"
#include "game/foundation/input/ManagerInput.h"
#include "game/save/format/EditionSettings.h"

namespace {

constexpr int IsOpenAlready = 43;
constexpr float SecondsUntilHeard = 1;  // the key that has started the game may still be down
constexpr float SecondsUntilClosed = 20;

}  // namespace

void UIOpenAlready::Declare(Fields<UIOpenAlready>& fields) {
    fields("message", &UIOpenAlready::message);
}

void UIOpenAlready::Created() {
    // The order matters: the guess comes after the system language and the language list are set,
    // and the message is read after the guessed language is loaded.
    GameStrings::systemLanguage = Screen::SystemLanguage();
    DatabaseLanguages::Initialize();
    if (const auto* language = GameStrings::GuessSystemLanguage()) GameStrings::LoadNow(language->id);
    message->SetText(GameStrings::Get("ui-patch-1/data", IsOpenAlready));
}

void UIOpenAlready::Update() {
    seconds_ += Time::Delta();
    // A button pressed during the first second is ignored, not remembered.
    const bool isPutAway = seconds_ > SecondsUntilHeard && ManagerInput::ANY_BUTTON_JUST_PRESSED();
    if (!isPutAway && seconds_ < SecondsUntilClosed) return;
    EditionSettings::CallOtherWindow();
    Screen::Quit();
}
