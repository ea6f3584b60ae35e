#include "UITextInputStandalone.h"

#include <utility>

#include "Configuration.h"
#include "Input.h"
#include "Markup.h"

void UITextInputStandalone::Declare(Fields<UITextInputStandalone>& fields) {
    fields("promptLabel", &UITextInputStandalone::promptLabel);
    fields("inputField", &UITextInputStandalone::inputField);
    fields.Action("Submit", &UITextInputStandalone::Submit);
    fields.Action("Cancel", &UITextInputStandalone::Cancel);
}

void UITextInputStandalone::Execute(std::string_view title, std::string_view defaultText, int32_t maximumLength,
                                    StandaloneCompletionCallback answered) {
    promptLabel->SetText(title);
    inputField->maxLength = maximumLength;
    inputField->SetText(Markup::Unescape(defaultText));
    lastCallback_ = std::move(answered);
    inputField->Focus();
}

void UITextInputStandalone::Update() {
    if (Input::KeyPressed("Return")) return Finish(true);
    if (Input::KeyPressed("Escape")) return Finish(false);
    // On phones the field may rest, for instance while the keyboard is folded away.
    if (!Configuration::IsGameplayPlatformMobile() && !inputField->HasFocus()) inputField->FocusWithoutSelecting();
}

void UITextInputStandalone::Finish(bool submit) {
    inputField->Release();
    Owner().Destroy();
    if (const auto answer = std::exchange(lastCallback_, nullptr)) answer(submit, inputField->Text());
}
