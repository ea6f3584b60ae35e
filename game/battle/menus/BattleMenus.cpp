/*
 * Leads the player's choice from the start of a turn to the menu that settles it. The battle's
 * status decides everything: UpdateControl looks it up in a table and calls the one menu that
 * listens to it. The menus in turn use the shared steps here to leave the action menu, dim the
 * screen, clear the curtains and come back. Fades of the dimmer share one id, so a new one always
 * ends the one before.
 */
#include "game/battle/menus/BattleMenus.h"

#include "engine/scene/Canvas.h"
#include "engine/tween/Tween.h"
#include "game/battle/scene/BattleStory.h"
#include "game/battle/scene/ManagerBattle.h"
#include "game/core/GameStrings.h"
#include "game/foundation/audio/SFX.h"
#include "game/save/SaveData.h"
#include "game/ui/parts/ScreenInput.h"

namespace {

using enum BattleUIStatus;

constexpr const char* FaderId = "battle_ui_fader";
constexpr int WhatNowLine = 23;

struct Listener {
    BattleUIStatus status;
    void (*update)(BattleMenus& menus);
};
// A status without a row gets no input. TRANSITIONING has none, which is what keeps presses out
// while menus move.
constexpr Listener Listeners[] = {
    {NONE, [](BattleMenus& menus) { menus.actions->UpdateControl(); }},
    {SKILLS_MENU, [](BattleMenus& menus) { menus.skills->UpdateControl(); }},
    {PARTY_MENU_OPTIONAL, [](BattleMenus& menus) { menus.team->UpdateControl(); }},
    {PARTY_MENU_FORCED, [](BattleMenus& menus) { menus.team->UpdateControl(); }},
    {INVENTORY_MENU, [](BattleMenus& menus) { menus.items->UpdateList(); }},
    {INVENTORY_APPLY_MENU, [](BattleMenus& menus) { menus.items->UpdateTarget(); }},
    {CAPTURE_MENU, [](BattleMenus& menus) { menus.capture->UpdateChoice(); }},
    {CAPTURE_BROWSING_TRAPS, [](BattleMenus& menus) { menus.capture->UpdateTraps(); }},
    {CAPTURE_BROWSING_FOOD, [](BattleMenus& menus) { menus.capture->UpdateFood(); }},
    {RUN_CONFIRMATION, [](BattleMenus& menus) { menus.dialogs->UpdateControl(); }},
    {CONFIRMATION, [](BattleMenus& menus) { menus.dialogs->UpdateControl(); }},
};

}  // namespace

void BattleMenus::Declare(Fields<BattleMenus>& fields) {
    fields("actions", &BattleMenus::actions);
    fields("skills", &BattleMenus::skills);
    fields("team", &BattleMenus::team);
    fields("items", &BattleMenus::items);
    fields("capture", &BattleMenus::capture);
    fields("dialogs", &BattleMenus::dialogs);
    fields("ViewItems", &BattleMenus::ViewItems);
    fields("ViewTeam", &BattleMenus::ViewTeam);
    fields("ViewCapture", &BattleMenus::ViewCapture);
    fields("curtains", &BattleMenus::curtains);
    fields("UIFader", &BattleMenus::UIFader);
    fields("backButton", &BattleMenus::backButton);
    fields("informationButton", &BattleMenus::informationButton);
    fields("informationScreen", &BattleMenus::informationScreen);
    fields.Action("CloseSubMenuButtonPressed", &BattleMenus::CloseSubMenuButtonPressed);
}

void BattleMenus::Prepare() {
    actions->Prepare();
    curtains->ResetAllCurtains();
}

// ---- A turn begins

void BattleMenus::AskForAction() {
    ClearStage();
    ReturnToActionMenu();
    SayWhatNow();
    // Comes last because its dialog remembers the status it finds and sets its own. Before
    // ReturnToActionMenu, that NONE would overwrite the dialog's status and the notice would get
    // no input.
    WarnAboutCapture();
}

void BattleMenus::SayWhatNow() {
    Manager().SetComment(GameStrings::Get("ui/battle", WhatNowLine));
}

void BattleMenus::WarnAboutCapture() {
    constexpr int WarningLine = 10, WarningOrder = 200;
    const BattleState& state = Rules().GetState();
    const bool hasRule = state.game->custom.ShouldAllowCaptureOnlyOnFirstMapEncounter();
    const bool applies = state.profile.wildBattle && state.profile.canCapture && state.infoScene.IsNothingSpecial();
    // The exchange stands last so that it is reached only when the notice is really due. A battle
    // with a tamer, for example, stops at applies and leaves the flag unset for the next wild one.
    if (!hasRule || !applies || std::exchange(warnedOnceAboutCaptureFirstEncounterInCustomMode, true)) return;
    dialogs->Tell(GameStrings::Get(BattleDialogs::CustomTexts, WarningLine), {.order = WarningOrder});
}

void BattleMenus::AskForReplacement() {
    team->OpenForced();
}

void BattleMenus::FadeAway() {
    Manager().ShowStatusBoxes(false);
    Tween::Fade(Owner().GetOrAdd<Group>(), 0, CurtainSeconds);
}

// ---- The frame

// It keeps the creatures of the moment in which it opened.
void BattleMenus::UpdateInformationSystem() {
    const bool isOffered = (actions->IsShown() || skills->IsShown()) && !Manager().story->IsDialogueShown();
    Panel::Show(*informationButton, isOffered);
    const bool isHeld = isOffered && !dialogs->IsOpen() &&
                        (ManagerInput::MINUS_IS_PRESSING() || MobileButtonController::IsBeingHeld(informationButton));
    // Goes on only in a frame in which the screen has to open or close. The values are therefore
    // filled in and the sound played once per press, not in each frame of holding.
    if (isHeld == Panel::IsShown(informationScreen->Owner())) return;
    Panel::Show(informationScreen->Owner(), isHeld);
    if (!isHeld) return;
    const BattleState& state = Rules().GetState();
    informationScreen->Populate(state.Fielded(BattleSide::Player), state.Fielded(BattleSide::Enemy));
    SFX::Play("ui-notification");
}

void BattleMenus::UpdateControl() {
    const auto found = std::ranges::find(Listeners, Status(), &Listener::status);
    if (found != std::end(Listeners)) found->update(*this);
}

// Outside the skills and capture menus the answer is the team window's cursor, whatever the
// status.
int32_t BattleMenus::GetCursorIndex() const {
    if (Status() == SKILLS_MENU) return skills->GetCursorIndex();
    return Status() == CAPTURE_MENU ? ViewCapture->GetCursorIndex() : ViewTeam->GetCursorIndex();
}

// ---- What the menus share

void BattleMenus::LeaveActionMenu() {
    SetStatus(TRANSITIONING);
    actions->Hide();
    Manager().ShowStatusBoxes(false);
}

void BattleMenus::ReturnToActionMenu() {
    SetStatus(NONE);
    actions->Show();
    Manager().ShowStatusBoxes(true);
}

void BattleMenus::ClearStage() {
    curtains->HideAllCurtains(CurtainSeconds);
    Panel::Show(*backButton, false);
}

void BattleMenus::ShowUIFader(float seconds, float opacity, Action done) {
    // The fade under way jumps to its end and its callback runs, so whoever waits for it isn't
    // forgotten. Alpha is set to 0 only afterwards, since that jump would overwrite it.
    Tween::Kill(FaderId, TweenEnd::FinishAndCall);
    UIFader->SetAlpha(0);
    FadeUIFader(seconds, opacity, std::move(done));
}

void BattleMenus::HideUIFader(float seconds, Action done) {
    Tween::Kill(FaderId, TweenEnd::FinishAndCall);
    // A dimmer that is almost clear has nothing to fade from, so it starts at Dimmed: an alpha of
    // 0.05 becomes 0.85 first, while 0.5 fades from where it is.
    if (UIFader->GetColor().a <= 0.1f) UIFader->SetAlpha(Dimmed);
    FadeUIFader(seconds, 0, std::move(done));
}

void BattleMenus::FadeUIFader(float seconds, float to, Action done) {
    UIFader->Owner().SetActive(true);
    Sequence(*this).SetId(FaderId).Append(Tween::Fade(*UIFader, to, seconds)).Call([this, to, done = std::move(done)] {
        // After a fade to 0.85 the dimmer stays active, after one to 0 it is switched off. This is
        // settled before the callback, which may begin another fade.
        UIFader->Owner().SetActive(to > 0);
        if (done) done();
    });
}

// For leaving at once. Finishing a fade can leave the dimmer active, so it is switched off after
// the kill.
void BattleMenus::RemoveUIFader() {
    Tween::Kill(FaderId, TweenEnd::FinishAndCall);
    UIFader->Owner().SetActive(false);
}

void BattleMenus::CloseSubMenuButtonPressed() {
    // Choosing a target goes back one step to the list, not out of the items. In a status not
    // named here, the button does nothing.
    if (Status() == INVENTORY_APPLY_MENU) return items->LeaveTarget();
    if (Status() == INVENTORY_MENU) return items->RequestInventoryClose(0.4f);
    if (Status() == PARTY_MENU_OPTIONAL) team->Close();
}
