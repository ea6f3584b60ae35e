/*
 * Takes the player from the action menu to a thrown trap or thrown food. CaptureButtonPressed
 * opens the window of chances, UpdateChoice opens one of the two lists through OpenList, and
 * UpdateTraps or UpdateFood then follows that list until LeaveList goes back or CloseForThrow ends
 * in a throw. Moves between these windows set the status to TRANSITIONING first, and the next
 * status comes from a callback once a window has finished its slide. The capture lesson uses the
 * same path, but the choice can't be left, food can't be opened and early steps are ignored.
 */
#include "game/battle/menus/CaptureMenu.h"

#include "game/battle/menus/BattleMenus.h"
#include "game/battle/results/UIHand.h"
#include "game/battle/scene/BattleStory.h"
#include "game/battle/scene/BattleThrows.h"
#include "game/battle/scene/ManagerBattle.h"
#include "game/battle/scene/TurnPlayer.h"
#include "game/foundation/assets/Cache.h"
#include "game/foundation/audio/SFX.h"
#include "game/save/SaveData.h"
#include "game/ui/parts/ScreenInput.h"

namespace {

using enum BattleUIStatus;
using Side = SideWindow::Side;
using Place = CaptureControllerBattle::Place;

constexpr float HalfDimmed = 0.4f;
// Values of tutorial_capture_step: at the first a trap slot may be pressed, and from the second on
// UpdateChoice takes input.
constexpr int32_t CaptureStepOfLesson = 7, TrapStepOfLesson = 10;

}  // namespace

bool CaptureMenu::IsLesson() const {
    return Rules().GetState().infoScene.is_tutorial_capture;
}

// Null for both gives the chances without any item from a list, which is what the choice between
// traps and food shows.
void CaptureMenu::RefreshChances(const Item* trap, const Item* extraFood) {
    Manager().menus->ViewCapture->RefreshCaptureChancesWindow(Rules().ComputeCaptureChances(trap, extraFood));
}

// ---- Traps or food

void CaptureMenu::CaptureButtonPressed() {
    BattleMenus& menus = *Manager().menus;
    menus.LeaveActionMenu();
    menus.ShowUIFader(0.2f, HalfDimmed);
    menus.curtains->ShowCapture(BattleMenus::CurtainSeconds);
    // The status changes only in the callback, so the choice gets no input under CAPTURE_MENU
    // before the window is there.
    menus.ViewCapture->Show(0, 0.23f, IsLesson() ? Place::Tutorial : Place::Center, [this, &menus] {
        SetStatus(CAPTURE_MENU);
        Panel::Show(*menus.backButton, !IsLesson());
        if (IsLesson()) menus.ViewCapture->DisallowSelection();
        Manager().ReportMoment(StoryMoment::CaptureOpened);
    });
    RefreshChances(nullptr, nullptr);
    SFX::PlayGenericMenuOpen();
    // Read into a member, unlike the energy frames in UpdateChoice, which are handed on to the
    // turns.
    UIHand::Prefetch(hand_);
    if (!IsLesson()) return ScreenInput::ShowBackButton(0.1f);
    Manager().story->ShowArrow(StoryStep::Arrow::None);
    Manager().story->CloseDialogue();
    menus.ViewCapture->DisallowSelection();
}

void CaptureMenu::CaptureSlotPressed(std::string_view type) {
    if (IsLesson()) {
        // In the lesson only the golden slot counts, and only at step 7. The press moves the step
        // on to 8, so a second press does nothing.
        if (type != "golden" || Rules().GetState().infoScene.tutorial_capture_step != CaptureStepOfLesson) return;
        ++Rules().GetState().infoScene.tutorial_capture_step;
        Manager().story->CloseDialogue();
        Manager().story->ShowArrow(StoryStep::Arrow::None);
    }
    Manager().menus->HideUIFader(0.35f);
    if (captureScreenRT) captureScreenRT->SetActive(false);
}

void CaptureMenu::Close() {
    BattleMenus& menus = *Manager().menus;
    SFX::PlayGenericMenuClose();
    SetStatus(TRANSITIONING);
    menus.HideUIFader(0.2f);
    menus.ClearStage();
    // The action menu returns from the callback, after the window has gone.
    menus.ViewCapture->Hide(0.25f, [&menus] { menus.ReturnToActionMenu(); });
}

void CaptureMenu::UpdateChoice() {
    if (IsLesson() && Rules().GetState().infoScene.tutorial_capture_step < TrapStepOfLesson) return;
    CaptureControllerBattle& view = *Manager().menus->ViewCapture;
    if (view.dirtyChances) RefreshChances(nullptr, nullptr);
    if (ScreenInput::Back() && !IsLesson()) return Close();
    const bool isTrapTapped = MobileButtonController::WasTapped(&view.GetButtonTraps());
    const bool isFoodTapped = MobileButtonController::WasTapped(&view.GetButtonFood());
    // Without a tap or a confirmation the window itself gets the input, which may move its cursor.
    if (!isTrapTapped && !isFoodTapped && !ScreenInput::Confirm()) return view.UpdateControl();

    // A tap on traps beats the cursor: with the cursor on food, tapping traps still opens the
    // traps. Confirming without a tap goes by the cursor.
    if (!isTrapTapped && (isFoodTapped || view.GetCursorIndex() == CaptureControllerBattle::Food)) {
        if (!IsLesson()) OpenList("food", 0.3f, 0.35f, CAPTURE_BROWSING_FOOD);
        return;
    }
    Manager().ReportMoment(StoryMoment::TrapsOpened);
    OpenList("trap", 0.45f, 0.9f, CAPTURE_BROWSING_TRAPS);
    Manager().SetComment("");
    Cache::ClearGFX(true);
    Manager().throws->ShowHand();
    Manager().throws->DressHand(Manager().GetCurrentItem());

    ReadAhead energy;
    energy.FetchFrames("gfx/_capture_energy");
    // The turns take over what is being read, since the local object ends with this method.
    Manager().turns->Hold(std::move(energy));
}

// ---- The two lists

void CaptureMenu::OpenList(std::string_view category, float asideSeconds, float listSeconds, BattleUIStatus next) {
    BattleMenus& menus = *Manager().menus;
    SetStatus(TRANSITIONING);
    menus.ViewCapture->DeactivateWindow();
    menus.ViewCapture->MoveAside(asideSeconds);
    // Has to come before Show, which picks the list's place by it.
    menus.ViewItems->SetRoomForSpeech(IsLesson());
    menus.ViewItems->Show(category, Side::Right, 0, listSeconds, [this, next] { SetStatus(next); });
    SFX::PlayGenericSelect();
}

void CaptureMenu::LeaveList(float centerSeconds, float listSeconds) {
    BattleMenus& menus = *Manager().menus;
    SFX::PlayGenericBack();
    SetStatus(TRANSITIONING);
    // The chances still count the item last under the cursor, so they are worked out again without
    // one.
    RefreshChances(nullptr, nullptr);
    menus.ViewCapture->MoveCenter(centerSeconds, IsLesson() ? Place::Tutorial : Place::Center,
                                  [&menus] { menus.ViewCapture->ActivateWindow(); });
    // Input returns with the end of the list's slide, not with the window's arrival in the center.
    // The callers give the list the longer time, so the window is active by then.
    menus.ViewItems->Hide(Side::Right, listSeconds, [this] { SetStatus(CAPTURE_MENU); });
}

const DatabaseItems::Entry* CaptureMenu::PollList() {
    ItemsControllerBattle& list = *Manager().menus->ViewItems;
    if (!list.IsConfirmed()) {
        list.UpdateControl();
        return nullptr;
    }
    // Confirming an empty list, or an item of which none is left, also gives null, so the callers
    // treat it like a frame without a choice.
    const Item* item = list.GetCurrentItem();
    return item != nullptr && SaveData::current->inventory.GetQuantity(item) > 0 ? item : nullptr;
}

void CaptureMenu::CloseForThrow(float windowSeconds, std::function<void()> then) {
    BattleMenus& menus = *Manager().menus;
    SetStatus(TRANSITIONING);
    menus.ViewItems->Hide(Side::Right, windowSeconds, nullptr);
    menus.ViewCapture->Hide(windowSeconds, nullptr);
    menus.ClearStage();
    // The fader carries `then` and takes 0.05 seconds longer than the slides: 0.40 against 0.35
    // for a trap.
    menus.HideUIFader(windowSeconds + 0.05f, std::move(then));
    SFX::PlayGenericSelect();
}

void CaptureMenu::UpdateTraps() {
    ItemsControllerBattle& list = *Manager().menus->ViewItems;
    // Reading the flag clears it, so chances and hand are refreshed once per change and not in
    // each frame.
    if (std::exchange(list.dirtySelection, false)) {
        RefreshChances(list.GetCurrentItem(), nullptr);
        Manager().throws->DressHand(list.GetCurrentItem());
    }
    if (ScreenInput::Back()) {
        Manager().ReportMoment(StoryMoment::TrapsLeft);
        Manager().menus->SayWhatNow();
        Manager().throws->HideHand();
        return LeaveList(0.25f, 0.65f);
    }
    const Item* trap = PollList();
    if (trap == nullptr) return;
    Manager().ReportMoment(StoryMoment::TrapChosen);
    // The throw is worked out in the callback, so the rules change nothing while the windows are
    // still closing.
    CloseForThrow(0.35f, [this, trap] { Manager().Show(Rules().ThrowCaptureTrap(*trap)); });
}

void CaptureMenu::UpdateFood() {
    ItemsControllerBattle& list = *Manager().menus->ViewItems;
    // Food goes in as the second argument, so the chances count it as extra food and not as a
    // trap.
    if (std::exchange(list.dirtySelection, false)) RefreshChances(nullptr, list.GetCurrentItem());
    if (ScreenInput::Back()) return LeaveList(0.2f, 0.25f);
    const Item* food = PollList();
    if (food == nullptr) return;
    CloseForThrow(0.3f, [this, food] {
        Manager().ShowStatusBoxes(true);
        Manager().Show(Rules().ThrowFood(*food));
    });
}
