/*
 * Builds a yes/no or a one-button dialog from a layout and lets it remove itself after the answer.
 * Both public factories take the object and its message from Create, then set texts and actions
 * before Open plays the entrance. A pressed button leads to Answer, which runs the chosen action
 * and calls Close. Entrance and exit share an id, so the entrance is also held in opening_,
 * through which Close can stop it alone.
 */
#include "game/ui/GenericConfirmation.h"

#include "engine/core/Log.h"
#include "engine/tween/Tween.h"
#include "game/core/ServiceResources.h"
#include "game/foundation/assets/AssetKinds.h"
#include "game/foundation/assets/LayoutAsset.h"

namespace {

constexpr const char* Prefab = "prefabs/GenericConfirmation";
constexpr const char* Id = "GenericConfirmation";
// Must outlast the exit in Close: the buttons start to shrink at 0.1 and take 0.15, so they are
// done at 0.25.
constexpr double SecondsUntilGone = 0.4;

}  // namespace

void GenericConfirmation::Declare(Fields<GenericConfirmation>& fields) {
    fields("mainLabel", &GenericConfirmation::mainLabel);
    fields("yesLabel", &GenericConfirmation::yesLabel);
    fields("noLabel", &GenericConfirmation::noLabel);
    fields("okLabel", &GenericConfirmation::okLabel);
    fields("background", &GenericConfirmation::background);
    fields("mainWindow", &GenericConfirmation::mainWindow);
    fields("yesButton", &GenericConfirmation::yesButton);
    fields("noButton", &GenericConfirmation::noButton);
    fields("okButton", &GenericConfirmation::okButton);
    fields.Action("YesButtonPressed", &GenericConfirmation::YesButtonPressed);
    fields.Action("NoButtonPressed", &GenericConfirmation::NoButtonPressed);
    fields.Action("OkButtonPressed", &GenericConfirmation::OkButtonPressed);
}

GenericConfirmation* GenericConfirmation::Create(std::string_view message) {
    const LayoutAsset prefab = ServiceResources::LoadAsset<LayoutAsset>(Prefab);
    const Object* root = prefab ? prefab.Build(nullptr) : nullptr;
    auto* dialog = root != nullptr ? root->Get<GenericConfirmation>() : nullptr;
    // A missing layout and a root without this component end in the same null, which the factories
    // pass on before they touch a label.
    if (dialog == nullptr) {
        Log::Error("[GenericConfirmation] There is no layout {}", Prefab);
        return nullptr;
    }
    dialog->mainLabel->SetText(message);
    return dialog;
}

GenericConfirmation* GenericConfirmation::CreateYesNo(std::string_view message, std::string_view yesText,
                                                      std::string_view noText, GenericConfirmationAction yesAction,
                                                      GenericConfirmationAction noAction) {
    GenericConfirmation* dialog = Create(message);
    if (dialog == nullptr) return nullptr;
    dialog->yesLabel->SetText(yesText);
    dialog->noLabel->SetText(noText);
    dialog->YesAction = std::move(yesAction);
    dialog->NoAction = std::move(noAction);
    // With 0.15 seconds of growth each, "no" is full size at 0.25 and "yes" at 0.3.
    dialog->Open({{dialog->noButton.Get(), 0.1}, {dialog->yesButton.Get(), 0.15}});
    return dialog;
}

GenericConfirmation* GenericConfirmation::CreateOK(std::string_view message, std::string_view okText,
                                                   GenericConfirmationAction okAction) {
    GenericConfirmation* dialog = Create(message);
    if (dialog == nullptr) return nullptr;
    dialog->okLabel->SetText(okText);
    dialog->OkAction = std::move(okAction);
    dialog->Open({{dialog->okButton.Get(), 0.12}});
    return dialog;
}

void GenericConfirmation::Open(std::initializer_list<Entrance> buttons) {
    // All three go off first, and the loop below brings back those in the list, so a yes/no dialog
    // shows no OK button.
    for (const Ref<Object>& button : {yesButton, noButton, okButton}) button->SetActive(false);
    background->SetColor({0, 0, 0, 0});
    mainWindow->SetActive(true);
    mainWindow->Rect().SetScale(0);
    Sequence opening(*this);
    opening_ = opening;
    opening.SetId(Id).Insert(0, Tween::Fade(*background, 0.5f, 0.2f));
    opening.Insert(0.05, Tween::Scale(*mainWindow, 1, 0.15f));
    for (const Entrance& entrance : buttons) {
        entrance.button->SetActive(true);
        entrance.button->Rect().SetScale(0);
        opening.Insert(entrance.at, Tween::Scale(*entrance.button, 1, 0.15f));
    }
}

void GenericConfirmation::Answer(const GenericConfirmationAction& action) {
    // The first press sets the flag and goes on; a later one finds it set and leaves, so no second
    // action runs.
    if (std::exchange(isAnswered_, true)) return;
    // The copy stays alive while it runs, even if the answer replaces the member it came from. An
    // empty action is skipped, and the dialog still closes.
    if (const GenericConfirmationAction answer = action) answer();
    Close();
}

void GenericConfirmation::Close() {
    opening_.Kill();  // its own alone: the answer may have opened the next dialog
    Sequence closing(*this);
    closing.SetId(Id).Insert(0, Tween::Fade(*background, 0, 0.1f)).Insert(0.05, Tween::Scale(*mainWindow, 0, 0.1f));
    for (const Ref<Object>& button : {yesButton, noButton, okButton}) {
        closing.Insert(0.1, Tween::Scale(*button, 0, 0.15f));
    }
    Tween::DestroyAfter(Owner(), SecondsUntilGone);
}
