/*
 * Registers four interface samples with the showcase under their template names. The two dialogs
 * are spawned on the stage with sample texts and send their answer to its Report by way of their
 * closing callbacks. The two phone buttons are overlays that are initialized and shown without the
 * stage.
 */
#include "UISamples.h"

#include "GameStrings.h"
#include "Showcase.h"
#include "UICancellationOverlayMobile.h"
#include "UIConfirmation.h"
#include "UIConfirmationOverlayMobile.h"
#include "UIPrefabLoader.h"
#include "UITextInput.h"

namespace {

void CloseAndReport(Showcase& stage, Ref<UIConfirmation> dialog, const std::string& answer) {
    // The answer is copied because the callers pass a temporary string, which is gone by the time
    // a later callback could use it. The stage is held by reference and must outlive the dialog.
    dialog->Close([&stage, answer] { stage.Report(answer); });
}

void ShowConfirmation(Showcase& stage) {
    const Ref<UIConfirmation> dialog = UIPrefabLoader::Spawn<UIConfirmation>("ui-confirmation", &stage.Stage());
    dialog->ShowChoices(GameStrings::Get("ui/data", 15),
                        {GameStrings::Get("ui/data", 16), [&stage, dialog] { CloseAndReport(stage, dialog, "yes"); }},
                        {GameStrings::Get("ui/data", 17), [&stage, dialog] { CloseAndReport(stage, dialog, "no"); }});
    stage.SetControl([dialog] {
        // Nothing here takes the control back when the dialog closes, so the reference is checked
        // first.
        if (dialog) dialog->UpdateControl();
    });
}

void ShowTextInput(Showcase& stage) {
    const Ref<UITextInput> input = UIPrefabLoader::Spawn<UITextInput>("ui-text-input", &stage.Stage());
    const auto answered = [&stage, input](bool successful, const std::string& text) {
        // Accepting the preset name reports "typed: Ada".
        input->Hide(0.3f, [&stage, successful, text] { stage.Report((successful ? "typed: " : "gave up: ") + text); });
    };
    input->Show({GameStrings::Get("ui/profile", 21), "Ada", 14}, answered, 0.3f);
}

void ShowBackButton(Showcase&) {
    using Back = UICancellationOverlayMobile;
    Back::Initialize();
    Back::Show(Back::ButtonPlacement::TOP_RIGHT, 0.3f);
}

void ShowConfirmButton(Showcase&) {
    using Confirm = UIConfirmationOverlayMobile;
    Confirm::Initialize();
    Confirm::Show(Confirm::ButtonPlacement::BOTTOM_RIGHT, 0.3f);
}

}  // namespace

void UISamples::Add() {
    Showcase::Add("ui-confirmation", ShowConfirmation);
    Showcase::Add("ui-text-input", ShowTextInput);
    Showcase::Add("ui-cancellation-overlay-mobile", ShowBackButton);
    Showcase::Add("ui-confirmation-overlay-mobile", ShowConfirmButton);
}
