/*
 * Runs the team page as a set of modes: Update hands the input to the handler of CURRENT_MODE, and
 * the handlers open views, panel or dialogs that set the next mode. While something moves the mode
 * is TRANSITIONING, for which Update has no handler, and the last step of the animation sets the
 * mode that takes input again. The creature in question is looked up through the cursor of the
 * team list, so the list is refreshed before the panel that describes its selection. Initialize
 * must come before Show, which needs the parent menu.
 */
#include "game/menus/team/UIMenuTeam.h"

#include <array>

#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/core/Markup.h"
#include "game/foundation/audio/SFX.h"
#include "game/menus/team/PartyCare.h"
#include "game/save/SaveData.h"
#include "game/ui/parts/PoseChange.h"
#include "game/ui/parts/ScreenInput.h"
#include "game/ui/parts/Upcoming.h"
#include "game/ui/UIMenu.h"

namespace {

// Show and Hide share this id, so that either one stops the other when the page is closed while
// still opening, or the reverse.
constexpr const char* OpenCloseId = "ui_menu_team_open_close";
constexpr const char* TeamTexts = "ui/team";
constexpr int FarewellQuestion = 27, FarewellLine = 28, OnlyOneLine = 29, LastAliveLine = 30;

using TeamOperation = void (UIMenuTeam::*)();

// In the order of the panel's buttons.
constexpr std::array<TeamOperation, WidgetInfoUnit::HomeButtons> PanelOperations{
    &UIMenuTeam::ViewChangeShowSkills, &UIMenuTeam::ViewChangeShowCores, &UIMenuTeam::TriggerSetPrimaryLumoran,
    &UIMenuTeam::TriggerRenameSelectedUnit, &UIMenuTeam::TriggerReleaseSelectedUnit};

// The context menu of phones, by the lines of their texts.
constexpr std::pair<int, TeamOperation> TeamOptions[] = {
    {5, &UIMenuTeam::TriggerSetPrimaryLumoran},
    {7, &UIMenuTeam::TriggerRenameSelectedUnit},
    {8, &UIMenuTeam::ViewChangeShowSkills},
    {9, &UIMenuTeam::ViewChangeShowCores},
    {10, &UIMenuTeam::PromptCoreUnequip},
    {11, &UIMenuTeam::TriggerReleaseSelectedUnit},
    {12, nullptr},
};

}  // namespace

void UIMenuTeam::Declare(Fields<UIMenuTeam>& fields) {
    fields("ui_team", &UIMenuTeam::ui_team);
    fields("ui_info", &UIMenuTeam::ui_info);
    fields("ui_skills", &UIMenuTeam::ui_skills);
    fields("ui_cores", &UIMenuTeam::ui_cores);
    fields("ui_core_info", &UIMenuTeam::ui_core_info);
    fields("ui_core_window", &UIMenuTeam::ui_core_window);
    fields("ui_core_words", &UIMenuTeam::ui_core_words);
    fields("ui_title_team", &UIMenuTeam::ui_title_team);
    fields("ui_title_info", &UIMenuTeam::ui_title_info);
    fields("ui_title_cores", &UIMenuTeam::ui_title_cores);
    fields("state_visible", &UIMenuTeam::state_visible);
    fields("state_invisible", &UIMenuTeam::state_invisible);
    fields("state_core_list", &UIMenuTeam::state_core_list);
}

void UIMenuTeam::Initialize(UIMenu& parentMenu) {
    ui_menu = &parentMenu;
    // Keeps the panel in step with the list's cursor without Update having to compare them.
    ui_team->action_slotChanged = [this] { ShowSelectedUnit(); };
    HookCores();
}

// --- What it shows

UnitPtr UIMenuTeam::SelectedUnit() const {
    return PartyCare::MemberAt(ui_team->GetCursorIndex());
}

void UIMenuTeam::ShowSelectedUnit() {
    // The options for phones are left out in the skills view, where this is also called after two
    // skills have changed places.
    ui_info->Populate(SelectedUnit(), {.mobileOptions = CURRENT_MODE != Mode::SHOWING_SKILLS});
}

void UIMenuTeam::RefreshParty(int32_t cursor) {
    // The list takes the cursor first, because SelectedUnit reads it from there for the panel.
    ui_team->Refresh(SaveData::current->party, cursor);
    ShowSelectedUnit();
}

void UIMenuTeam::ShowStandardHints() {
    ui_menu->SetHints({{"MINUS", {"ui-patch-4/team", 4}}, {"A", {TeamTexts, 3}}, {"B", {TeamTexts, 4}}});
}

void UIMenuTeam::ShowViewHints() {
    ui_menu->SetHints({{"A", {TeamTexts, 3}}, {"B", {TeamTexts, 4}}});
}

void UIMenuTeam::GoHome() {
    CURRENT_MODE = Mode::HOME;
    ui_info->DeactivateControl();
    ui_info->ShowOptionsButton(true);
    ShowStandardHints();
}

// Phones have no cursor on the panel.
void UIMenuTeam::ReturnToPanel(WidgetInfoUnit::HomeButton button) {
    // Phones go straight to the list; elsewhere the cursor returns to the button from which the
    // view was opened.
    if (Configuration::IsGameplayPlatformMobile()) return GoHome();
    CURRENT_MODE = Mode::CONTROLLING_INFO;
    ui_info->ActivateControl(WidgetInfoUnit::View::Home, SelectedUnit(), button);
    ShowStandardHints();
}

// --- Opening and closing

void UIMenuTeam::Prefetch(ReadAhead& into) const {
    Upcoming::PartyCards(into);
    for (const UnitPtr& unit : SaveData::current->party.units) Upcoming::Details(*unit, into);
}

void UIMenuTeam::Show() {
    CURRENT_MODE = Mode::TRANSITIONING;
    const bool hasParty = !SaveData::current->party.units.empty();
    ui_menu->SetHeader("team", TeamTexts, 1);
    // An empty party leaves nothing to choose, so Back is the one hint.
    if (hasParty)
        ShowStandardHints();
    else
        ui_menu->SetHints({{"B", {TeamTexts, 4}}});

    Owner().SetActive(true);
    Tween::Kill(OpenCloseId);
    // Starts from the closed pose with the targets inactive, then wakes what is needed: list and
    // title in any case, the panel only if there is a creature to describe.
    state_invisible->RestoreAllTargets(PoseChange::Activation::Deactivate);
    PoseChange::Activate({ui_team, ui_title_team});
    if (hasParty) PoseChange::Activate({ui_info, ui_title_info});
    RefreshParty(0);
    // The pieces arrive at 0.4 seconds, and GoHome opens the page to input at 0.45.
    PoseChange(*this)
        .StateMove(*state_visible, {ui_team, ui_info, ui_title_team, ui_title_info}, 0.4)
        .CallAt(0.45, [this] { GoHome(); })
        .SetId(OpenCloseId);
    ui_skills->DisallowSwapping();
    ScreenInput::ShowBackButton(0.25f);
}

void UIMenuTeam::Hide() {
    CURRENT_MODE = Mode::TRANSITIONING;
    Tween::Kill(OpenCloseId);
    // Puts the pieces in their open pose first, so that a page closed halfway through its opening
    // still leaves from a known place.
    state_visible->RestoreAllTargets();
    PoseChange(*this)
        .StateMove(*state_invisible, {ui_team, ui_info, ui_title_team, ui_title_info}, 0.4)
        .DeactivateAt(0.45, {Owner()})
        .SetId(OpenCloseId);
    SFX::PlayGenericMenuClose();
    ui_skills->DisallowSwapping();
    ScreenInput::HideBackButton(0.2f);
}

// --- The player's input

void UIMenuTeam::Update() {
    if (ui_menu && ui_menu->IsInputTaken()) return;
    if (dialogs_.UpdateControl()) return;
    // One chain of branches, so a handler that changes the mode doesn't let the next one act on
    // the same press.
    if (CURRENT_MODE == Mode::HOME) {
        UpdateHome();
    } else if (CURRENT_MODE == Mode::CONTROLLING_INFO) {
        UpdatePanel();
    } else if (CURRENT_MODE == Mode::SHOWING_SKILLS) {
        UpdateSkills();
    } else if (CURRENT_MODE == Mode::SHOWING_CORES) {
        UpdateCores();
    } else if (CURRENT_MODE == Mode::REPLACING_CORE) {
        UpdateCoreList();
    }
    // Counts frames that get this far; while another menu or a dialog has the input, it stands
    // still.
    if (mobileTriggerCoreViewActionFrames_ > 0) --mobileTriggerCoreViewActionFrames_;
}

void UIMenuTeam::UpdateHome() {
    // Taps come before the buttons, and a tap that opened a view uses up the frame.
    if (TakeTaps()) return;
    if (ScreenInput::Back()) {
        Hide();
        ui_menu->OnSubmenuTeamClosing();
    } else if (ScreenInput::Confirm()) {
        // An empty place has nothing for the panel to act on.
        if (SelectedUnit() == nullptr) return;
        ReturnToPanel(WidgetInfoUnit::Skills);
        SFX::PlayGenericSelect();
    } else if (ManagerInput::MINUS_JUST_PRESSED()) {
        PromptCoreUnequip();
    } else {
        ui_team->UpdateControl();
    }
}

// True when a tap has opened something.
bool UIMenuTeam::TakeTaps() {
    // A negative slot means that none was tapped. Selecting by tap doesn't end the method, so a
    // tap on one of the panel's buttons in the same frame acts on the newly selected creature.
    if (const int32_t slot = ui_team->CheckMobileTappedSlot(); slot >= 0) {
        ui_team->SetCursorIndex(slot);
        SFX::PlayGenericCursorMove();
        ShowSelectedUnit();
    }
    if (ui_info->MobileTriggeredViewSkills()) {
        ViewChangeShowSkills();
    } else if (ui_info->MobileTriggeredViewCores()) {
        ViewChangeShowCores();
    } else if (ui_info->MobileTriggeredContextMenu()) {
        OpenContextMenu();
    }
    // The mode is the proof that something opened. With an empty place ViewChangeShowSkills
    // returns early, the mode stays HOME, and the page goes on to the buttons.
    return CURRENT_MODE != Mode::HOME;
}

void UIMenuTeam::UpdatePanel() {
    if (ScreenInput::Back()) {
        SFX::PlayGenericBack();
        GoHome();
    } else if (ScreenInput::Confirm()) {
        // A cursor of -1 becomes a huge number in this cast, so the single comparison below turns
        // away both ends.
        const auto button = static_cast<size_t>(ui_info->GetCursorIndex());
        if (button < PanelOperations.size()) (this->*PanelOperations[button])();
    } else if (ManagerInput::MINUS_JUST_PRESSED()) {
        PromptCoreUnequip();
    } else {
        ui_info->UpdateControl();
    }
}

void UIMenuTeam::OpenContextMenu() {
    std::vector<ContextMenuOption> options;
    for (const auto& [line, operation] : TeamOptions) {
        const auto run = [this, operation = operation] {
            // The mode goes back first, since an operation may return without setting one, for
            // example when no creature is selected. Update has no handler for MOBILE_CONTEXT_MENU,
            // and the page would stay deaf. The entry without an operation just closes the menu.
            CURRENT_MODE = Mode::HOME;
            operation != nullptr ? (this->*operation)() : SFX::PlayGenericBack();
        };
        options.push_back({.text = GameStrings::Get("ui-patch-114/context-menu", line), .onTrigger = run});
    }
    dialogs_.OfferOptions(std::move(options), UIContextMenuMobile::Placement::Left);
    // If no menu came up, the page stays in HOME and keeps taking input.
    if (dialogs_.IsOpen()) CURRENT_MODE = Mode::MOBILE_CONTEXT_MENU;
}

// --- Skills

void UIMenuTeam::ViewChangeShowSkills() {
    const UnitPtr unit = SelectedUnit();
    if (unit == nullptr) return;
    // Input stops here and returns at 0.6 seconds, after the list has gone and the cards have
    // arrived at 0.5.
    CURRENT_MODE = Mode::TRANSITIONING;
    // Sets the starting poses, so the animation doesn't depend on where an earlier one left these
    // pieces.
    PoseChange::Put(*state_visible, {ui_team, ui_title_team});
    PoseChange::Put(*state_invisible, {ui_skills});
    ui_skills->Populate(unit);
    ui_info->ShowOptionsButton(false);
    PoseChange(*this)
        .SlideAway({0, 1}, {ui_team, ui_title_team}, 0.5)
        .StateMove(*state_visible, {ui_skills}, 0.5)
        .DeactivateAt(0.5, {ui_team, ui_title_team})
        .CallAt(0.6, [this, unit] {
            // With a single skill there is nothing to swap. The panel is refreshed after a swap
            // because it shows the same creature.
            if (unit->skills.size() > 1) ui_skills->AllowSwapping([this] { ShowSelectedUnit(); });
            CURRENT_MODE = Mode::SHOWING_SKILLS;
        });
    SFX::PlayGenericSelect();
    ShowViewHints();
}

// Back is asked for first: the cards would take the mark off, and the same press would close them as well.
void UIMenuTeam::UpdateSkills() {
    if (!ScreenInput::Back()) return ui_skills->UpdateControl();
    SFX::PlayGenericBack();
    // Back undoes one step at a time: first a swap that has begun, then the view itself.
    ui_skills->IsSwapping() ? ui_skills->CancelSwapping() : CloseSkills();
}

void UIMenuTeam::CloseSkills() {
    CURRENT_MODE = Mode::TRANSITIONING;
    // The list became inactive when the skills opened and has to be active again before it can
    // move in. The cards are put away at 0.5, and the panel takes input again at 0.8.
    PoseChange::Activate({ui_team, ui_title_team});
    PoseChange(*this)
        .StateMove(*state_invisible, {ui_skills}, 0.5)
        .StateMove(*state_visible, {ui_team}, 0.5, 0.07)
        .StateMove(*state_visible, {ui_title_team}, 0.5, 0.14)
        .DeactivateAt(0.5, {ui_skills})
        .CallAt(0.5, [this] { ui_skills->DisallowSwapping(); })
        .CallAt(0.8, [this] { ReturnToPanel(WidgetInfoUnit::Skills); });
}

// --- First place, name and farewell

void UIMenuTeam::TriggerSetPrimaryLumoran() {
    // This also guarantees that the party isn't empty and that the slot lies within it, as front()
    // and the index below require.
    if (SelectedUnit() == nullptr) return;
    CURRENT_MODE = Mode::TRANSITIONING;
    ui_info->DeactivateControl();
    const int32_t slot = ui_team->GetCursorIndex();
    std::vector<UnitPtr>& units = SaveData::current->party.units;
    // The party changes at once, and the list shows it afterwards. When the slots have changed
    // places the cursor goes to 0 and so follows the creature. For the first creature the swap
    // changes nothing.
    std::swap(units.front(), units[static_cast<size_t>(slot)]);
    SFX::PlayGenericSelect();
    ui_team->PerformSlotSwitch(0, slot, [this] {
        RefreshParty(0);
        GoHome();
    });
}

void UIMenuTeam::TriggerRenameSelectedUnit() {
    SFX::PlayGenericSelect();
    const UnitPtr unit = SelectedUnit();
    if (unit == nullptr) return;
    CURRENT_MODE = Mode::TEXT_INPUT;
    // Holds the creature itself and not its slot. The refresh keeps the cursor where it was, so
    // the panel shows the new name.
    const auto rename = [this, unit](const std::string& name) {
        PartyCare::Rename(*unit, name);
        RefreshParty(ui_team->GetCursorIndex());
        SFX::PlayGenericMenuOpen();
    };
    // The nickname is unescaped for the box, so that the player edits plain characters and not the
    // markup's escapes.
    dialogs_.AskName({.title = GameStrings::Get("ui/post-capture", 22),
                      .defaultText = Markup::Unescape(unit->GetNickname()),
                      .accepted = rename,
                      .refused = [](const std::string&) { SFX::PlayGenericBack(); },
                      .then = [this] { GoHome(); }});
}

void UIMenuTeam::TriggerReleaseSelectedUnit() {
    const UnitPtr unit = SelectedUnit();
    if (unit == nullptr) return;
    CURRENT_MODE = Mode::CONFIRMING_RELEASE;
    SFX::PlayGenericSelect();
    const ScreenDialogs::Reply stay{.then = [this] { ReturnToPanel(WidgetInfoUnit::Release); }};
    // The obstacle is named before the question is put, so nobody confirms a farewell that Release
    // would then refuse.
    if (const auto obstacle = PartyCare::FindObstacleToRelease(unit); obstacle != PartyCare::Obstacle::None) {
        return dialogs_.Tell(
            GameStrings::Get(TeamTexts, obstacle == PartyCare::Obstacle::OnlyCompanion ? OnlyOneLine : LastAliveLine),
            stay);
    }
    // The cursor goes to 0 because the party is one shorter and the old slot may no longer exist:
    // releasing the last of three leaves slot 2 empty.
    const auto release = [this, unit] {
        PartyCare::Release(unit);
        RefreshParty(0);
    };
    // The creature leaves as the farewell is answered, not when the question is. Its text is made
    // while it still belongs to the party, and the page returns to HOME afterwards.
    const auto sayFarewell = [this, unit, release] {
        dialogs_.Tell(PartyCare::TextAbout(*unit, TeamTexts, FarewellLine),
                      {.atOnce = release, .then = [this] { GoHome(); }});
    };
    // Agreeing leads on to the farewell; declining goes back to the panel with the cursor on the
    // release button.
    dialogs_.Warn(PartyCare::TextAbout(*unit, TeamTexts, FarewellQuestion), {.leadsTo = sayFarewell}, stay);
}
