/*
 * Runs the first menu of a turn, from its entrance to the chosen action. Show dims what the
 * battle's state refuses, UpdateControl turns a tap or button into the opening of another menu,
 * and resting or running ends in PlayerActionReady with the action. Refusals of running and the
 * question before it go through the dialogs. On some platforms the skills and run buttons trade
 * places; Prepare does that once, and the code after it relies on the exchange.
 */
#include "game/battle/menus/ActionMenu.h"

#include "engine/scene/Canvas.h"
#include "game/battle/menus/BattleMenus.h"
#include "game/battle/scene/ManagerBattle.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/foundation/audio/SFX.h"
#include "game/ui/parts/ScreenInput.h"

namespace {

constexpr float RefusedAlpha = 0.45f;
constexpr int RunQuestionLine = 37, NoRunningLine = 38;  // of "ui/battle-ui"
constexpr int OwnRuleLine = 8;                           // of the custom game mode's texts
constexpr int32_t SkillStepOfLesson = 3;

bool IsHomeConsole() {
    return Configuration::PLATFORM == "console-ps4" || Configuration::PLATFORM == "console-xbox-one";
}

// The condition behind the whole exchange. Prepare and both platform getters ask it, so its answer
// mustn't change while a battle is on, or the looks and the getters would disagree.
bool AreButtonsExchanged() {
    return Configuration::IsGameplayPlatformStandalone() || IsHomeConsole();
}

// It still takes taps, so that it can say why it is refused.
void Offer(Object& button, bool isAllowed) {
    button.GetOrAdd<Group>().SetAlpha(isAllowed ? 1 : RefusedAlpha);
}

void ShowHeld(Image& hint, bool isHeld) {
    const Color darker = IsHomeConsole() ? Color{1, 1, 1, 0.5f} : Color{0, 0, 0, 0.5f};
    hint.SetColor(isHeld ? darker : Color{});
}

// The first image's sprite and color are copied before they are overwritten; without the copies
// both images would end up with the look of the second.
void ExchangeLooks(Image& one, Image& other) {
    const SpritePtr sprite = one.GetSprite();
    const Color color = one.GetColor();
    one.SetSprite(other.GetSprite());
    one.SetColor(other.GetColor());
    other.SetSprite(sprite);
    other.SetColor(color);
}

}  // namespace

void ActionMenu::Declare(Fields<ActionMenu>& fields) {
    fields("actionsBox", &ActionMenu::actionsBox);
    fields("actionButtonTEAM", &ActionMenu::actionButtonTEAM);
    fields("actionButtonINVENTORY", &ActionMenu::actionButtonINVENTORY);
    fields("actionButtonRUN", &ActionMenu::actionButtonRUN);
    fields("actionButtonSKILLS", &ActionMenu::actionButtonSKILLS);
    fields("localizedSkillsButtonLabel", &ActionMenu::localizedSkillsButtonLabel);
    fields("localizedRunButtonLabel", &ActionMenu::localizedRunButtonLabel);
    fields("captureBox", &ActionMenu::captureBox);
    fields("restButton", &ActionMenu::restButton);
    fields("captureBoxMiddle", &ActionMenu::captureBoxMiddle);
    fields("captureBoxL", &ActionMenu::captureBoxL);
    fields("captureBoxR", &ActionMenu::captureBoxR);
    fields("_mobileDelegateButtons_SKILLS", &ActionMenu::_mobileDelegateButtons_SKILLS);
    fields("_mobileDelegateButtons_ITEMS", &ActionMenu::_mobileDelegateButtons_ITEMS);
    fields("_mobileDelegateButtons_TEAM", &ActionMenu::_mobileDelegateButtons_TEAM);
    fields("_mobileDelegateButtons_RUN", &ActionMenu::_mobileDelegateButtons_RUN);
    fields.Child("actionsBox/actionButtonSKILLS/icon");
    fields.Child("actionsBox/actionButtonRUN/icon");
}

// After the exchange the object named actionButtonRUN shows and does the skills, so code that
// wants the skills button has to ask here and not take the field.
Object& ActionMenu::GetPlatformSpecificSkillsButton() const {
    return AreButtonsExchanged() ? *actionButtonRUN : *actionButtonSKILLS;
}

Object& ActionMenu::GetPlatformSpecificRunButton() const {
    return AreButtonsExchanged() ? *actionButtonSKILLS : *actionButtonRUN;
}

// Objects stay where they are; their touch targets, text lines, sprites and icons change hands. It
// must run once for each menu, since a second call would swap everything back.
void ActionMenu::Prepare() {
    if (!AreButtonsExchanged()) return;
    std::swap(_mobileDelegateButtons_SKILLS, _mobileDelegateButtons_RUN);
    std::swap(localizedSkillsButtonLabel->targetLine, localizedRunButtonLabel->targetLine);
    localizedSkillsButtonLabel->RefreshLocalization();
    localizedRunButtonLabel->RefreshLocalization();
    ExchangeLooks(*actionButtonSKILLS->Get<Image>(), *actionButtonRUN->Get<Image>());
    ExchangeLooks(*actionButtonSKILLS->Find("icon")->Get<Image>(), *actionButtonRUN->Find("icon")->Get<Image>());
}

void ActionMenu::Show() {
    const BattleState& state = Rules().GetState();
    Offer(GetPlatformSpecificSkillsButton(), state.profile.canUseSkills);
    Offer(GetPlatformSpecificRunButton(), state.profile.canEscape && !state.currentCustomBattleState.isFleeDisabled);
    // Only zero refuses items: with 3 left, or with a negative number, the button stays bright as
    // long as the profile allows items.
    Offer(*actionButtonINVENTORY,
          state.profile.canUseItems && state.currentCustomBattleState.remainingItemsAllowed != 0);
    Offer(*actionButtonTEAM, state.profile.canUseParty);
    Panel::Show(*captureBox, state.profile.canCapture && state.profile.wildBattle);
    // A menu that is already there gets its dimming refreshed but no second entrance. The question
    // has to come before the box is shown, or the entrance would never play.
    if (IsShown()) return;
    Panel::Show(*actionsBox, true);
    entrance_.Kill();
    // The menu starts 50 units off and reaches 0 in 0.2 seconds, going a little past it because of
    // OutBack. The former entrance is killed first so that two tweens don't pull at the same
    // position.
    Rect().SetY(-50);
    entrance_ = Tween::MoveY(Owner(), 0, 0.2).SetEase(Ease::OutBack);
}

// The catch and rest buttons lie outside the actions box and have to be hidden on their own.
void ActionMenu::Hide() {
    for (const Ref<Object>& part : {actionsBox, captureBox, restButton}) Panel::Show(*part, false);
}

bool ActionMenu::DidMobileTriggerSkillsButton() const {
    return ScreenInput::TappedOf(_mobileDelegateButtons_SKILLS) >= 0;
}

bool ActionMenu::DidMobileTriggerInventoryButton() const {
    return ScreenInput::TappedOf(_mobileDelegateButtons_ITEMS) >= 0;
}

bool ActionMenu::DidMobileTriggerTeamButton() const {
    return ScreenInput::TappedOf(_mobileDelegateButtons_TEAM) >= 0;
}

bool ActionMenu::DidMobileTriggerRunButton() const {
    return ScreenInput::TappedOf(_mobileDelegateButtons_RUN) >= 0;
}

// In the lesson only what it points at can be pressed.
void ActionMenu::UpdateControl() {
    BattleMenus& menus = *Manager().menus;
    const SceneInfo& scene = Rules().GetState().infoScene;
    const bool isFree = !scene.is_tutorial_capture;
    // At most one branch runs in a frame, in the order items, skills, team, run, catch. A press
    // that the lesson refuses still uses up its branch, so it can't fall through to another
    // action.
    if (DidMobileTriggerInventoryButton() || ManagerInput::RPAD_JUST_PRESSED_X()) {
        if (isFree) menus.items->ItemsButtonPressed();
    } else if (DidMobileTriggerSkillsButton() || ManagerInput::SHORTCUT_JUST_PRESSED_BATTLE_SKILLS_BUTTON()) {
        if (isFree || scene.tutorial_capture_step == SkillStepOfLesson) menus.skills->SkillsButtonPressed();
    } else if (DidMobileTriggerTeamButton() || ManagerInput::RPAD_JUST_PRESSED_Y()) {
        if (isFree) menus.team->PartyButtonPressed();
    } else if (DidMobileTriggerRunButton() || ManagerInput::SHORTCUT_JUST_PRESSED_BATTLE_RUN_BUTTON()) {
        if (isFree) RunButtonPressed();
    } else if (Panel::IsShown(*captureBox)) {
        UpdateCaptureButton();
    }
}

// On a controller both shoulders held together stand for a tap on the middle. Each half shows its
// own shoulder, so a player who holds just one sees which is missing.
void ActionMenu::UpdateCaptureButton() {
    const bool isLeftHeld = ManagerInput::SHOULDER_LEFT_IS_PRESSING();
    const bool isRightHeld = ManagerInput::SHOULDER_RIGHT_IS_PRESSING();
    ShowHeld(*captureBoxL, isLeftHeld);
    ShowHeld(*captureBoxR, isRightHeld);
    if (ScreenInput::Tapped(captureBoxMiddle) || (isLeftHeld && isRightHeld)) {
        Manager().menus->capture->CaptureButtonPressed();
    }
}

void ActionMenu::UpdateRestCommandSystem() {
    const bool isLesson = Rules().GetState().infoScene.is_tutorial_capture;
    Panel::Show(*restButton, IsShown() && !isLesson && !Manager().menus->dialogs->IsOpen());
    // The button can be in sight while the status is something other than NONE, for instance
    // during a transition, and a press must not submit an action then.
    if (Status() != BattleUIStatus::NONE || !Panel::IsShown(*restButton)) return;
    if (!ScreenInput::Tapped(restButton) && !ManagerInput::PLUS_JUST_PRESSED()) return;
    // With the right shoulder it begins a developer's chord.
    if (Configuration::DEBUG_ALLOW_SHORTCUTS && ManagerInput::SHOULDER_RIGHT_IS_PRESSING()) return;
    SFX::PlayGenericMenuOpen();
    Manager().PlayerActionReady(BattleAction::Rest());
}

void ActionMenu::RunButtonPressed() {
    const BattleState& state = Rules().GetState();
    BattleDialogs& dialogs = *Manager().menus->dialogs;
    // The profile's ban is checked before the custom mode's, so when both apply the player reads
    // the general line. Neither refusal asks anything or uses the turn.
    if (!state.profile.canEscape) return dialogs.Tell(GameStrings::Get("ui/battle-ui", NoRunningLine), {});
    if (state.currentCustomBattleState.isFleeDisabled) {
        return dialogs.Tell(GameStrings::Get(BattleDialogs::CustomTexts, OwnRuleLine), BattleDialogs::OfCustomMode);
    }
    SFX::PlayGenericSelect();
    // Tamers and creatures that come once don't come back, and the button that asks is also the one that goes back.
    const bool isForGood = state.profile.tamerData != nullptr;
    dialogs.AskToRun(GameStrings::Get("ui/battle-ui", RunQuestionLine), isForGood,
                     [this] { Manager().PlayerActionReady(BattleAction::Escape()); });
}
