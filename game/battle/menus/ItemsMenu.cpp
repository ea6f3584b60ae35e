/*
 * Lets the player use an item from the bag as the action of a turn. ItemsButtonPressed leads to
 * Open, UpdateList keeps the confirmed item in itemToApply_ and opens the team, and UpdateTarget
 * passes the pressed slot to ApplyTo. There a preview is shown, both windows close and the battle
 * gets the action. Going back from the team clears the item and returns to the list.
 */
#include "game/battle/menus/ItemsMenu.h"

#include "engine/core/Text.h"
#include "game/battle/menus/BattleMenus.h"
#include "game/battle/scene/ManagerBattle.h"
#include "game/battle/scene/TurnPlayer.h"
#include "game/core/GameStrings.h"
#include "game/effects/EffectRegistry.h"
#include "game/foundation/audio/SFX.h"
#include "game/save/creature/ItemUsage.h"
#include "game/save/SaveData.h"
#include "game/ui/parts/ScreenInput.h"

namespace {

using enum BattleUIStatus;
using Side = SideWindow::Side;

constexpr double PreviewSeconds = 0.65;
constexpr int NotNeededOrder = 90;
constexpr int NoItemsLine = 40;  // of "ui/battle-ui"
// Of the custom game mode's texts.
constexpr int OneLeftLine = 3, SomeLeftLine = 4, NoneLeftLine = 5, NeverLine = 6;

}  // namespace

// ---- The list

void ItemsMenu::ItemsButtonPressed() {
    const BattleState& state = Rules().GetState();
    if (!state.profile.canUseItems) return Manager().SetComment(GameStrings::Get("ui/battle-ui", NoItemsLine));
    const int32_t limit = state.game->custom.GetHowManyItemsCanBeUsedPerBattle();
    // A negative limit means none: the list opens without a message.
    if (limit < 0) return Open();

    const int32_t left = limit == 0 ? 0 : state.currentCustomBattleState.remainingItemsAllowed;
    const int line = limit == 0 ? NeverLine : left <= 0 ? NoneLeftLine : left == 1 ? OneLeftLine : SomeLeftLine;
    const std::string text =
        Text::Replace(GameStrings::Get(BattleDialogs::CustomTexts, line), "[number]", std::to_string(left));
    Manager().menus->dialogs->Tell(text, BattleDialogs::OfCustomMode, [this, left] {
        if (left > 0) Open();
    });
}

void ItemsMenu::Open() {
    BattleMenus& menus = *Manager().menus;
    itemToApply_ = nullptr;
    menus.SayWhatNow();
    menus.LeaveActionMenu();
    menus.ShowUIFader(0.5f, BattleMenus::Dimmed);
    menus.curtains->ShowItems(BattleMenus::CurtainSeconds);
    Panel::Show(*menus.backButton, true);
    // UpdateList's status is set only when the list has arrived, 0.1 + 0.55 + 0.1 = 0.75 seconds
    // later.
    menus.ViewItems->Show("consumable", Side::Left, 0, 0.55f, [this] { SetStatus(INVENTORY_MENU); });
    ScreenInput::ShowBackButton(0.1f);
    SFX::PlayGenericMenuOpen();

    ReadAhead sparkles;
    EffectRegistry::Prefetch("fx_ui_heal", sparkles);
    Manager().turns->Hold(std::move(sparkles));
}

void ItemsMenu::RequestInventoryClose(float seconds) {
    BattleMenus& menus = *Manager().menus;
    SetStatus(TRANSITIONING);
    menus.HideUIFader(seconds);
    CloseItemView(seconds, [&menus] { menus.ReturnToActionMenu(); });
    SFX::PlayGenericMenuClose();
}

// `then` is called without a check, so it must not be empty. It runs once the list is out of sight
// and the status boxes are back.
void ItemsMenu::CloseItemView(float seconds, std::function<void()> then) {
    BattleMenus& menus = *Manager().menus;
    menus.ClearStage();
    ScreenInput::HideBackButton(0.1f);
    menus.ViewItems->Hide(Side::Left, seconds, [this, then = std::move(then)] {
        Manager().ShowStatusBoxes(true);
        then();
    });
}

void ItemsMenu::UpdateList() {
    BattleMenus& menus = *Manager().menus;
    if (ScreenInput::Back()) {
        SFX::PlayGenericBack();
        return RequestInventoryClose(0.4f);
    }
    if (!menus.ViewItems->IsConfirmed()) return menus.ViewItems->UpdateControl();
    itemToApply_ = menus.ViewItems->GetCurrentItem();
    // An empty list has no current item, and the confirmation then changes nothing.
    if (itemToApply_ == nullptr) return;
    menus.ViewItems->DeactivateWindow();
    menus.team->OpenTeamView(Side::Right, INVENTORY_APPLY_MENU);
    SFX::PlayGenericSelect();
}

// ---- Who gets it

void ItemsMenu::UpdateTarget() {
    BattleMenus& menus = *Manager().menus;
    if (ScreenInput::Back()) return LeaveTarget();
    const int32_t slot = menus.team->GetPressedSlot();
    if (slot < 0) return menus.ViewTeam->UpdateControl();
    // ShowPreview draws on the card under the cursor, so the cursor has to be on the pressed slot
    // before ApplyTo.
    menus.ViewTeam->GetWidget().SetCursorIndex(slot);
    ApplyTo(slot);
}

void ItemsMenu::LeaveTarget() {
    SFX::PlayGenericBack();
    SetStatus(TRANSITIONING);
    // Nothing is chosen any more. The list gets its input back only after the team's window has
    // closed.
    itemToApply_ = nullptr;
    Manager().menus->team->CloseTeamView(Side::Right, 0.3f, [this] {
        Manager().menus->ViewItems->ActivateWindow();
        SetStatus(INVENTORY_MENU);
        ScreenInput::ShowBackButton(0.1f);
    });
}

void ItemsMenu::ApplyTo(int32_t index) {
    BattleMenus& menus = *Manager().menus;
    Unit* unit = Rules().GetState().At(BattleSide::Player, index);
    // An empty slot or a used up item ends it here, with the team still open for another choice.
    if (unit == nullptr || SaveData::current->inventory.GetQuantity(itemToApply_) < 1) return;
    // Checked before the status changes, so after the message the player can pick someone else or
    // go back.
    if (!ItemUsage::DoesUnitNeedItem(*unit, *itemToApply_)) {
        const std::string text = itemToApply_->GetLocalizeNotNeeded(Text::Upper(unit->GetNickname()));
        return menus.dialogs->Tell(text, {.order = NotNeededOrder});
    }
    SetStatus(TRANSITIONING);
    SFX::PlayGenericSelect();
    Manager().SetComment("");
    ShowPreview(*unit);
    Panel::Show(*menus.backButton, false);
    // The action is built now and travels with the callbacks, so it doesn't depend on itemToApply_
    // later. The battle gets it after 0.65 seconds of preview, 0.6 of sliding and the pause of
    // 0.1, so 1.35 seconds after the choice.
    Tween::After(*this, PreviewSeconds, [this, &menus, action = BattleAction::Item(itemToApply_, index)] {
        menus.HideUIFader(0.5f);
        menus.team->CloseTeamView(Side::Right, 0.5f, nullptr);
        CloseItemView(0.6f, [this, action] { Manager().PlayerActionReady(action); });
    });
}

// On a copy, since the turn itself uses the item.
void ItemsMenu::ShowPreview(const Unit& unit) {
    WidgetSlotUnit* card = Manager().menus->ViewTeam->GetCurrentSlotWidget();
    if (card == nullptr) return;
    const UnitPtr copy = Unit::Duplicate(unit, true);
    ItemUsage::ApplyItem(*copy, *itemToApply_, false);
    // Only the card shows the copy. The real creature and the bag stay as they are until the turn.
    card->Populate(copy);
    QuickFX::Play("fx_ui_heal", card->Owner(), 0, 100, 0.5f, 0.5f);
}
