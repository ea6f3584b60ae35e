/*
 * Registers dialogs, menus, overlays and indicators, filled with the game's own strings. Where
 * there is something to answer, the callback closes the dialog first and then writes the outcome
 * on the stage with Report. What needs its owner to drive it leaves a closure with SetControl,
 * which Showcase::Update calls each frame. The mobile overlays, the loading indicator and the user
 * indicator are reached through static functions instead and are not given the stage.
 */
#include "game/core/GameStrings.h"
#include "game/foundation/input/ManagerInput.h"
#include "game/showcase/samples/Samples.h"
#include "game/showcase/Showcase.h"
#include "game/ui/GenericConfirmation.h"
#include "game/ui/parts/UIIndicatorLoading.h"
#include "game/ui/parts/UIIndicatorXboxOneUser.h"
#include "game/ui/UICancellationOverlayMobile.h"
#include "game/ui/UIConfirmation.h"
#include "game/ui/UIConfirmationOverlayMobile.h"
#include "game/ui/UIContextMenuMobile.h"
#include "game/ui/UIMenu.h"
#include "game/ui/UIPrefabLoader.h"
#include "game/ui/UITextInput.h"
#include "game/ui/UIVisor.h"

namespace {

// Spawns a dialog and keeps it driven. The prefab has to exist and carry a UIConfirmation, as the
// result is dereferenced.
UIConfirmation& SpawnDialog(Showcase& stage, std::string_view prefab) {
    const Ref<UIConfirmation> dialog = UIPrefabLoader::Spawn<UIConfirmation>(prefab, &stage.Stage());
    stage.SetControl([dialog] {
        // The control stays set after the dialog has been closed, hence the check on each call.
        if (dialog) dialog->UpdateControl();
    });
    return *dialog;
}

// Ends the dialog and tells what was chosen.
std::function<void()> Answer(Showcase& stage, UIConfirmation& dialog, const char* answer) {
    // Holds the dialog by reference, so it may be called only while the dialog lives. The answer
    // is kept as a bare pointer, which suits string literals. Report waits until Close calls back.
    return [&stage, &dialog, answer] { dialog.Close([&stage, answer] { stage.Report(answer); }); };
}

void Ask(Showcase& stage, std::string_view prefab) {
    UIConfirmation& dialog = SpawnDialog(stage, prefab);
    dialog.ShowChoices(GameStrings::Get("ui/data", 15),
                       {GameStrings::Get("ui/data", 16), Answer(stage, dialog, "answered yes")},
                       {GameStrings::Get("ui/data", 17), Answer(stage, dialog, "answered no")});
}

void Tell(Showcase& stage) {
    UIConfirmation& dialog = SpawnDialog(stage, "ui-confirmation");
    dialog.ShowOK(GameStrings::Get("ui-patch-1/data", 4), GameStrings::GenericOK(), Answer(stage, dialog, "read"));
}

void AskTheOldWay(Showcase& stage) {
    GenericConfirmation* dialog = GenericConfirmation::CreateYesNo(
        GameStrings::Get("ui/data", 10), GameStrings::GenericYES(), GameStrings::GenericNO(),
        [&stage] { stage.Report("answered yes"); }, [&stage] { stage.Report("answered no"); });
    // CreateYesNo is given no parent. Moving the dialog under the stage lets Showcase::Clear
    // destroy it with the rest.
    if (dialog != nullptr) dialog->Owner().SetParent(&stage.Stage());
}

void AskForName(Showcase& stage) {
    const Ref<UITextInput> input = UIPrefabLoader::Spawn<UITextInput>("ui-text-input", &stage.Stage());
    // Reports only when the hiding is over. A successful answer with the text "Ada" becomes "typed
    // Ada".
    const auto answered = [&stage, input](bool successful, const std::string& text) {
        input->Hide(0.3f, [&stage, successful, text] { stage.Report((successful ? "typed " : "gave up ") + text); });
    };
    input->Show({GameStrings::Get("ui/profile", 21), "Ada", 14}, answered, 0.3f);
}

void OpenContextMenu(Showcase& stage) {
    const Ref<UIContextMenuMobile> menu =
        UIPrefabLoader::Spawn<UIContextMenuMobile>("ui-context-menu-mobile", &stage.Stage());
    std::vector<UIContextMenuMobile::Option> options;
    for (const int line : {5, 7, 8, 9, 10, 11, 12}) {
        const std::string text = GameStrings::Get("ui-patch-114/context-menu", line);
        // Each option carries its own copy of the text, because the local string ends with the
        // loop's round. The inner closure copies it once more, so the report doesn't depend on an
        // option of a menu that is being destroyed.
        options.push_back({text, "", [&stage, menu, text] {
                               menu->Close(UIContextMenuMobile::AfterClose::Destroy,
                                           [&stage, text] { stage.Report(text); });
                           }});
    }
    menu->Show(std::move(options), nullptr, UIContextMenuMobile::Placement::Left,
               UIContextMenuMobile::BackButton::Fades);
}

void ShowVisor(Showcase& stage) {
    UIVisor* visor = UIPrefabLoader::Spawn<UIVisor>("ui-visor", &stage.Stage());
    visor->Show();
    visor->SetHeader("inventory", "ui/inventory", 1);
    // Each block pairs a button with a text's source and line; B takes its text from "ui/menu",
    // the others from "ui/inventory".
    visor->SetBottomBlocks(
        {{"A", {"ui/inventory", 4}}, {"X", {"ui/inventory", 5}}, {"Y", {"ui/inventory", 6}}, {"B", {"ui/menu", 3}}});
}

// When it is closed, the menu's button brings it back, as on the map.
void OpenMenu(Showcase& stage) {
    const Ref<UIMenu> menu = UIPrefabLoader::Spawn<UIMenu>("ui-menu", &stage.Stage());
    // Done once, before the first Show; the control below only shows the menu again.
    menu->Initialize();
    menu->Show();
    stage.SetControl([menu] {
        // Asks first whether the menu is open, so that a press while it is open doesn't show it
        // anew.
        if (!menu->IsOpen() && ManagerInput::MENU_JUST_PRESSED()) menu->Show();
    });
}

// Needs nothing of the stage. It is Showcase::Clear that takes the button away again, with
// Hide(0).
void ShowBackButton(Showcase&) {
    using Back = UICancellationOverlayMobile;
    Back::Initialize();
    Back::Show(Back::ButtonPlacement::TOP_RIGHT, 0.3f);
}

// Put up and taken away like the back button, by static calls.
void ShowConfirmButton(Showcase&) {
    using Confirm = UIConfirmationOverlayMobile;
    Confirm::Initialize();
    Confirm::Show(Confirm::ButtonPlacement::BOTTOM_RIGHT, 0.3f);
}

void ShowUser(Showcase&) {
    UIIndicatorXboxOneUser::SetVisible(true);
    // The label is reached through the static instance, which must be there once SetVisible has
    // returned.
    UIIndicatorXboxOneUser::instance->label->SetText("Ada of Wickmoor");
}

}  // namespace

void Samples::AddDialogs() {
    Showcase::Add("ui-confirmation", [](Showcase& stage) { Ask(stage, "ui-confirmation"); });
    Showcase::Add("ui-confirmation-battle", [](Showcase& stage) { Ask(stage, "ui-confirmation-battle"); });
    // A name of the showcase's own: Tell spawns "ui-confirmation", with a single button instead of
    // two.
    Showcase::Add("ui-confirmation-ok", Tell);
    Showcase::Add("GenericConfirmation", AskTheOldWay);
    Showcase::Add("ui-text-input", AskForName);
    Showcase::Add("ui-context-menu-mobile", OpenContextMenu);
    Showcase::Add("ui-visor", ShowVisor);
    Showcase::Add("ui-menu", OpenMenu);
    Showcase::Add("ui-cancellation-overlay-mobile", ShowBackButton);
    Showcase::Add("ui-confirmation-overlay-mobile", ShowConfirmButton);
    Showcase::Add("ui-indicator-loading", [](Showcase&) { UIIndicatorLoading::Show(); });
    Showcase::Add("ui-indicator-xbox-one-user", ShowUser);
}
