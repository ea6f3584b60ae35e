/*
 * Dims the screen, opens the typing box 0.6 seconds later and passes its answer on to whoever
 * asked. Show stores the callback and starts the shade, OpenBox runs from that sequence, and Hide
 * fades the shade to its last value. Show and Hide give their sequences the same id and kill it
 * first, so a Hide within those 0.6 seconds also keeps the box from opening.
 */
#include "game/ui/UITextInput.h"

#include "engine/tween/Tween.h"
#include "game/ui/parts/Panel.h"
#include "game/ui/UICancellationOverlayMobile.h"
#include "game/ui/UIPrefabLoader.h"
#include "game/ui/UITextInputStandalone.h"

namespace {

constexpr const char* TextInputId = "ui-text-input";
constexpr double SecondsUntilBox = 0.6;

}  // namespace

void UITextInput::Declare(Fields<UITextInput>& fields) {
    fields("background", &UITextInput::background);
    fields("mainCanvas", &UITextInput::mainCanvas);
}

void UITextInput::Show(const Question& question, CompletionCallback answered, float seconds, float firstShade) {
    UICancellationOverlayMobile::FadeOut();
    background->SetColor({0, 0, 0, firstShade});
    background->Owner().SetActive(true);
    storedCompletionCallback_ = std::move(answered);
    Tween::Kill(TextInputId);
    Sequence(*this)
        .SetId(TextInputId)
        .Insert(0, Tween::Fade(*background, ShadeAlpha, seconds))
        .CallAt(SecondsUntilBox, [this, question] { OpenBox(question); });
}

// Without a box nobody could answer, so that counts as giving up.
void UITextInput::OpenBox(const Question& question) {
    // Calls a copy, so the asker may call Show from within its answer and replace the stored
    // callback while this one still runs.
    const auto answer = [this](bool successful, const std::string& text) {
        if (const CompletionCallback call = storedCompletionCallback_) call(successful, text);
    };
    handlerStandalone = UIPrefabLoader::Spawn<UITextInputStandalone>("ui-text-input-standalone", &Owner());
    if (!handlerStandalone) return answer(false, question.defaultText);
    Panel::Appear(handlerStandalone->Owner());
    handlerStandalone->inputField->isCode = question.isCode;
    if (!question.refusal.empty()) handlerStandalone->cancelLabel->SetText(question.refusal);
    handlerStandalone->Execute(question.title, question.defaultText, question.maximumLength, answer);
}

void UITextInput::Hide(float seconds, std::function<void()> hidden, float lastShade) {
    if (lastShade == 0) UICancellationOverlayMobile::FadeIn();
    // Starts from the full shade, wherever Show's fade had got to.
    background->SetColor({0, 0, 0, ShadeAlpha});
    background->Owner().SetActive(true);
    Tween::Kill(TextInputId);
    Sequence(*this)
        .SetId(TextInputId)
        .Append(Tween::Fade(*background, lastShade, seconds))
        .Call([this, hidden = std::move(hidden)] {
            // Off before the call, so that whatever hidden turns on again stays on.
            background->Owner().SetActive(false);
            if (hidden) hidden();
        });
}
