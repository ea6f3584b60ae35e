#include "game/frontend/UIOpenAlready.h"

#include "engine/app/Screen.h"
#include "engine/core/Time.h"
#include "game/foundation/core/GameStrings.h"
#include "game/foundation/input/ManagerInput.h"
#include "game/save/format/EditionSettings.h"

namespace {

constexpr int IsOpenAlready = 43;

}  // namespace

void UIOpenAlready::Declare(Fields<UIOpenAlready>& fields) {
    fields("message", &UIOpenAlready::message);
}

void UIOpenAlready::Created() {
    GameStrings::systemLanguage = Screen::SystemLanguage();
    DatabaseLanguages::Initialize();
    if (const auto* language = GameStrings::GuessSystemLanguage()) GameStrings::LoadNow(language->id);
    message->SetText(GameStrings::Get("ui-patch-1/data", IsOpenAlready));
}

void UIOpenAlready::Update() {
    secondsLeft_ -= Time::Delta();
    if (secondsLeft_ > 0 && !ManagerInput::ANY_BUTTON_JUST_PRESSED()) return;
    EditionSettings::CallOtherWindow();
    Screen::Quit();
}
