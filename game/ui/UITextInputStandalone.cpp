#include "game/ui/UITextInputStandalone.h"

#include <utility>

#include "engine/input/Input.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/core/Markup.h"
#include "game/foundation/input/ManagerInput.h"
#include "game/ui/parts/Panel.h"

void UITextInputStandalone::Declare(Fields<UITextInputStandalone>& fields) {
    fields("promptLabel", &UITextInputStandalone::promptLabel);
    fields("cancelLabel", &UITextInputStandalone::cancelLabel);
    fields("inputField", &UITextInputStandalone::inputField);
    fields.Action("Submit", &UITextInputStandalone::Submit);
    fields.Action("Cancel", &UITextInputStandalone::Cancel);
}

void UITextInputStandalone::Execute(std::string_view title, std::string_view defaultText, int32_t maximumLength,
                                    StandaloneCompletionCallback answered) {
    promptLabel->SetText(title);
    inputField->maxLength = maximumLength;
    inputField->SetText(Markup::Unescape(GameStrings::WithoutDebugColor(defaultText)));
    lastCallback_ = std::move(answered);
    inputField->Focus();
}

void UITextInputStandalone::Update() {
    if (!lastCallback_) return;  // answered
    // While the field has the focus no key feeds a button, so these are a controller's. The press that ends the box is
    // nobody else's.
    const bool hasKeys = Input::IsTyping();
    const bool submits = Input::KeyPressed("Return") || (hasKeys && ManagerInput::ACTION_JUST_PRESSED());
    if (submits || Input::KeyPressed("Escape") || (hasKeys && ManagerInput::BACK_JUST_PRESSED())) {
        for (const char* key : {"Return", "Escape"}) Input::ConsumeKey(key);
        for (const char* button : {"ACTION", "BACK", "RPAD-A", "RPAD-B"}) Input::Consume(button);
        return Finish(submits);
    }
    // On phones the field may rest, for instance while the keyboard is folded away.
    if (!Configuration::IsGameplayPlatformMobile() && !inputField->HasFocus()) inputField->FocusWithoutSelecting();
}

void UITextInputStandalone::Finish(bool submit) {
    inputField->Release();
    Panel::Discard(Owner());
    if (const auto answer = std::exchange(lastCallback_, nullptr)) answer(submit, inputField->Text());
}
