/*
 * Runs the two steps of changing a core: the chosen creature's slots, and over them the list of
 * cores in the bag. ViewChangeShowCores leads to the slots, UpdateCores opens the list, and
 * ReplaceCore makes the change and falls back to the slots through CloseCoreList. CURRENT_MODE is
 * TRANSITIONING while things slide, and the last call of each sequence sets the mode that takes
 * input again or returns to the panel. The card is shared by both steps, so each change of step
 * has to say whose core it shows.
 */
#include "engine/core/Text.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/foundation/audio/SFX.h"
#include "game/menus/team/PartyCare.h"
#include "game/menus/team/UIMenuTeam.h"
#include "game/save/SaveData.h"
#include "game/ui/parts/PoseChange.h"
#include "game/ui/parts/ScreenInput.h"

namespace {

// Both are lines of "ui/team". The second one holds the placeholder "[core]", which
// RefreshCoreInfoWindow fills with a name.
constexpr int NoCoreLine = 17, TakesOffLine = 19;

}  // namespace

void UIMenuTeam::HookCores() {
    ui_cores->action_cursorMoved = [this] { RefreshCoreInfoWindow(false); };
    ui_info->action_on_core_slot_changed = [this](bool byTap) {
        // The panel may report a slot while the screen is still moving or shows something else.
        // The card must not change then, nor a tap open the list.
        if (CURRENT_MODE != Mode::SHOWING_CORES) return;
        RefreshCoreInfoWindow(true);
        // UpdateCores takes any count above zero as a confirmation, so a tap both chooses the slot
        // and opens the list.
        if (byTap) mobileTriggerCoreViewActionFrames_ = 2;
    };
}

void UIMenuTeam::RefreshCoreInfoWindow(bool usingEquippedCores) {
    const UnitPtr unit = SelectedUnit();
    // The worn core is looked up even for the list, since the words depend on it. With a core in
    // the slot and the cursor on the empty cell, core is null and worn is not, so the line about
    // taking off appears. An empty slot gives the other line in either case.
    const DatabaseItems::Entry* worn = unit ? unit->GetCore(ui_info->GetCursorIndex()) : nullptr;
    const DatabaseItems::Entry* core = usingEquippedCores ? worn : ui_cores->GetCurrentItem();
    if (core == nullptr) {
        // The empty cell of the list takes off what is worn.
        const std::string words = GameStrings::Get("ui/team", worn ? TakesOffLine : NoCoreLine);
        ui_core_words->SetText(worn ? Text::Replace(words, "[core]", worn->GetLocalizedName()) : words);
        return ui_core_info->Clear();
    }
    ui_core_info->Refresh(SaveData::current->inventory, *core, !usingEquippedCores);
}

// --- The four slots

void UIMenuTeam::ViewChangeShowCores() {
    const UnitPtr unit = SelectedUnit();
    if (unit == nullptr) return;
    CURRENT_MODE = Mode::TRANSITIONING;
    PoseChange::Put(*state_visible, {ui_team, ui_title_team, ui_title_info});
    PoseChange::Put(*state_invisible, {ui_cores}, PoseChange::Activation::Deactivate);
    PoseChange::Put(*state_invisible, {ui_core_window, ui_title_cores});
    ui_info->ActivateControl(WidgetInfoUnit::View::Cores, unit, 0);
    // Called directly, because the slot callback does nothing before the mode is SHOWING_CORES.
    RefreshCoreInfoWindow(true);
    PoseChange(*this)
        .SlideAway({0, 1}, {ui_team, ui_title_team}, 0.5)
        .StateMove(*state_visible, {ui_title_cores, ui_core_window}, 0.5)
        .StateMove(*state_invisible, {ui_title_info}, 0.5)
        .DeactivateAt(0.5, {ui_team, ui_title_team, ui_title_info})
        .CallAt(0.75, [this] { CURRENT_MODE = Mode::SHOWING_CORES; });
    SFX::PlayGenericSelect();
    ShowViewHints();
}

void UIMenuTeam::UpdateCores() {
    // Back wins over a confirmation in the same frame, and the slot cursor moves only when there
    // is neither.
    if (ScreenInput::Back()) return CloseCores();
    if (ScreenInput::Confirm() || mobileTriggerCoreViewActionFrames_ > 0) return OpenCoreList();
    ui_info->UpdateControl();
}

void UIMenuTeam::CloseCores() {
    CURRENT_MODE = Mode::TRANSITIONING;
    if (Configuration::IsGameplayPlatformMobile()) {
        ui_info->DeactivateControl();
    } else {
        ui_info->ActivateControl(WidgetInfoUnit::View::Home, SelectedUnit(), WidgetInfoUnit::Cores);
    }
    // ViewChangeShowCores switched these off once they were out of sight, so they must be active
    // before they can slide back.
    PoseChange::Activate({ui_team, ui_title_team, ui_title_info});
    PoseChange(*this)
        .StateMove(*state_invisible, {ui_core_window}, 0.5, 0.07)
        .StateMove(*state_invisible, {ui_title_cores}, 0.5, 0.14)
        .StateMove(*state_visible, {ui_team}, 0.5, 0.2)
        .StateMove(*state_visible, {ui_title_team, ui_title_info}, 0.5, 0.27)
        .DeactivateAt(0.5, {ui_title_cores, ui_core_window})
        .CallAt(0.9, [this] { ReturnToPanel(WidgetInfoUnit::Cores); });
    SFX::PlayGenericBack();
}

// --- The cores in the bag

void UIMenuTeam::FillCoreList(WidgetContainerItemsOSA::Options options) {
    // Set here so that no caller can forget it: without the empty cell the player could not choose
    // to wear nothing.
    options.showEmptyFirst = true;
    ui_cores->Refresh(SaveData::current->inventory, "core", options);
}

void UIMenuTeam::OpenCoreList() {
    CURRENT_MODE = Mode::TRANSITIONING;
    PoseChange::Put(*state_invisible, {ui_cores});
    // Filled before the slide begins, so that the list comes in with its rows.
    FillCoreList({});
    PoseChange(*this)
        .StateMove(*state_core_list, {ui_title_cores, ui_core_window}, 0.5)
        .StateMove(*state_visible, {ui_cores}, 0.5)
        .CallAt(0.6, [this] { CURRENT_MODE = Mode::REPLACING_CORE; });
    SFX::PlayGenericSelect();
}

void UIMenuTeam::UpdateCoreList() {
    if (ScreenInput::Back()) {
        SFX::PlayGenericBack();
        return CloseCoreList();
    }
    if (ScreenInput::Confirm() || ui_cores->ConsumeMobileTriggerAction()) return ReplaceCore();
    ui_cores->UpdateControl();
}

void UIMenuTeam::CloseCoreList() {
    CURRENT_MODE = Mode::TRANSITIONING;
    // The card has followed the list's cursor until now, and goes back to what the slot really
    // holds.
    RefreshCoreInfoWindow(true);
    PoseChange(*this)
        .StateMove(*state_invisible, {ui_cores}, 0.5)
        .StateMove(*state_visible, {ui_title_cores, ui_core_window}, 0.5)
        .DeactivateAt(0.5, {ui_cores})
        .CallAt(0.6, [this] { CURRENT_MODE = Mode::SHOWING_CORES; });
}

void UIMenuTeam::ReplaceCore() {
    SFX::PlayGenericSelect();
    const UnitPtr unit = SelectedUnit();
    // A refused change leaves the list open and the mode as it was, so the player can choose
    // again.
    if (!unit || !PartyCare::ReplaceCore(*unit, ui_info->GetCursorIndex(), ui_cores->GetCurrentItem())) return;
    // The bag has changed, and the list stays in view for another half second while it slides out.
    // Its cursor keeps its place meanwhile.
    FillCoreList({.retainIndex = true});
    ui_info->RefreshCores(*unit);
    ui_info->RefreshStats(*unit);
    ui_team->Refresh(SaveData::current->party);
    CloseCoreList();
}

void UIMenuTeam::PromptCoreUnequip() {
    const UnitPtr unit = SelectedUnit();
    // With nothing to take off there is no question, and the mode stays untouched.
    if (unit == nullptr || unit->cores.empty()) return;
    CURRENT_MODE = Mode::CONFIRMING_UNEQUIP_ALL_CORES;
    // Both answers end here, so that a refusal leaves the confirming mode too.
    const auto goOn = [this] {
        RefreshParty(ui_team->GetCursorIndex());
        GoHome();
    };
    const auto takeOff = [unit, goOn] {
        unit->RemoveAllCores(&SaveData::current->inventory);
        goOn();
    };
    dialogs_.Ask(GameStrings::Get("ui-patch-4/team", 8), {.then = takeOff}, {.then = goOn});
    SFX::PlayGenericSelect();
}
