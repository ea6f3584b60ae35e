/*
 * Runs the bag page as a small state machine on CURRENT_MODE: Show leads through TRANSITIONING to
 * HOME, choosing a consumable leads to SELECTING_TARGET, and a dialog holds the page in
 * CONFIRMATION. Update hands the input to the step for that mode. Created joins the widgets, so
 * that a new category refills the list and a moved cursor refreshes the card and the hints.
 * itemToUse_ carries the chosen item from BeginTargeting to Give, and EndTargeting is the shared
 * way back to HOME.
 */
#include "game/menus/inventory/UIMenuInventory.h"

#include <algorithm>

#include "engine/tween/Tween.h"
#include "game/battle/scene/ManagerBattle.h"
#include "game/core/Configuration.h"
#include "game/effects/QuickFX.h"
#include "game/foundation/audio/SFX.h"
#include "game/menus/team/PartyCare.h"
#include "game/save/creature/ItemUsage.h"
#include "game/save/SaveData.h"
#include "game/ui/parts/Panel.h"
#include "game/ui/parts/PoseChange.h"
#include "game/ui/parts/ScreenInput.h"
#include "game/ui/parts/Upcoming.h"

namespace {

using CloseIntent = UIMenu::InventoryCloseIntent;

constexpr const char* InventoryTexts = "ui/inventory";
constexpr float RestingAlpha = 0.45f;
constexpr double SecondsOfSparkles = 0.6;
// Added to the canvas order when a dialog opens: content at order 10 gets its dialogs at 13.
constexpr int DialogAboveContent = 3;

constexpr std::pair<std::string_view, CloseIntent> PortableItems[] = {
    {"special-portable-warpstone", CloseIntent::UsingPortableWarpstone},
    {"special-portable-storage", CloseIntent::UsingPortableStorage},
};

// Gives a pointer into the static table, or null for an id that isn't listed. CanUse tests for
// null, and UseCurrentItem relies on that test.
const std::pair<std::string_view, CloseIntent>* FindPortable(const DatabaseItems::Entry& item) {
    const auto* found = std::ranges::find(PortableItems, item.id, &std::pair<std::string_view, CloseIntent>::first);
    return found == std::end(PortableItems) ? nullptr : found;
}

}  // namespace

void UIMenuInventory::Declare(Fields<UIMenuInventory>& fields) {
    fields("ui_items", &UIMenuInventory::ui_items);
    fields("ui_team", &UIMenuInventory::ui_team);
    fields("ui_info_item", &UIMenuInventory::ui_info_item);
    fields("ui_item_window", &UIMenuInventory::ui_item_window);
    fields("ui_categories", &UIMenuInventory::ui_categories);
    fields("ui_title_party", &UIMenuInventory::ui_title_party);
    fields("ui_canvas_content", &UIMenuInventory::ui_canvas_content);
    fields("state_visible", &UIMenuInventory::state_visible);
    fields("state_invisible", &UIMenuInventory::state_invisible);
}

// Not in Initialize, since a battle has no menu to initialize it with.
void UIMenuInventory::Created() {
    ui_categories->action_categoryChanged = [this] { LoadCategory(ui_categories->GetCategory()); };
    ui_items->action_cursorMoved = [this] { RefreshCard(); };
}

void UIMenuInventory::Initialize(UIMenu& parentMenu) {
    ui_menu = &parentMenu;
}

// --- What it shows

void UIMenuInventory::ResetState() {
    ui_team->DeactivateControl();
    ui_info_item->Clear();
    ui_categories->Reset();
    itemToUse_ = nullptr;
}

void UIMenuInventory::LoadCategory(std::string_view category) {
    ui_items->Refresh(SaveData::current->inventory, category, {});
}

void UIMenuInventory::RefreshCard() {
    const DatabaseItems::Entry* item = ui_items->GetCurrentItem();
    // With no item under the cursor the card is emptied. The hints are redone either way, as the A
    // hint depends on that item.
    item != nullptr ? ui_info_item->Refresh(SaveData::current->inventory, *item, true) : ui_info_item->Clear();
    ShowHints();
}

void UIMenuInventory::ShowHints() {
    if (!ui_menu) return;
    std::vector<UIVisor::BlockDefinition> hints{{"L", {InventoryTexts, 6}}, {"R", {InventoryTexts, 5}}};
    if (CanUse(ui_items->GetCurrentItem())) hints.push_back({"A", {InventoryTexts, 4}});
    hints.push_back({"B", {InventoryTexts, 3}});
    ui_menu->SetHints(hints);
}

void UIMenuInventory::SetTeamWindowMobileActivation(bool active, double delay) {
    if (!Configuration::IsGameplayPlatformMobile()) return;
    Group& party = ui_team->Owner().GetOrAdd<Group>();
    // An earlier fade may still be waiting or running, and two would fight over the same alpha.
    // Give depends on this too: its delayed call replaces the fade that EndTargeting has just
    // begun.
    Tween::Kill(party);
    Tween::Fade(party, active ? 1 : RestingAlpha, Panel::Briefly).SetDelay(delay);
}

// --- Opening and closing

void UIMenuInventory::Prefetch(ReadAhead& into) const {
    // Covers what Show puts up first: the party's cards, and the icons of consumables that are in
    // the bag.
    Upcoming::PartyCards(into);
    for (const DatabaseItems::Entry* item : DatabaseItems::GetEntriesForCategory("consumable")) {
        if (SaveData::current->inventory.GetQuantity(item) > 0) Upcoming::Icon(item, into);
    }
}

void UIMenuInventory::Show(const Opening& opening) {
    // Input waits until EndTargeting sets HOME at 0.45 seconds, just after the slide of 0.4
    // seconds.
    CURRENT_MODE = Mode::TRANSITIONING;
    INSIDE_BATTLE = opening.insideBattle;
    // A battle passed without insideBattle is dropped, so after Show a set ui_battle implies
    // INSIDE_BATTLE.
    ui_battle = INSIDE_BATTLE ? opening.battleInstance : nullptr;
    if (ui_menu) {
        ui_menu->SetHeader("inventory", InventoryTexts, 1);
    }
    Owner().SetActive(true);
    if (opening.sortOrder >= 0) ui_canvas_content->SetOrder(opening.sortOrder);
    ResetState();
    state_invisible->RestoreAllTargets();
    LoadCategory("consumable");
    ui_team->Refresh(SaveData::current->party);
    ui_categories->Owner().SetActive(!INSIDE_BATTLE);
    PoseChange(*this)
        .StateMove(*state_visible, {ui_items, ui_team, ui_item_window, ui_categories, ui_title_party}, 0.4)
        .CallAt(0.45, [this] { EndTargeting(); });
    SetTeamWindowMobileActivation(false);
    ScreenInput::ShowBackButton(0.1f);
}

void UIMenuInventory::Hide() {
    CURRENT_MODE = Mode::TRANSITIONING;
    ui_team->DeactivateControl();
    ui_categories->DeactivateControl();
    itemToUse_ = nullptr;
    state_visible->RestoreAllTargets();
    PoseChange(*this)
        .StateMove(*state_invisible, {ui_items, ui_team, ui_item_window, ui_categories, ui_title_party}, 0.4)
        .DeactivateAt(0.4, {Owner()});
    SFX::PlayGenericMenuClose();
    ScreenInput::HideBackButton();
}

void UIMenuInventory::Leave(CloseIntent intent) {
    Hide();
    // The 0.4 is the length of the slide in Hide.
    if (ui_battle) ui_battle->RequestInventoryClose(0.4f);
    if (ui_menu && !INSIDE_BATTLE) ui_menu->OnSubmenuInventoryClosing(intent);
}

// --- The player's input

void UIMenuInventory::Update() {
    // The order decides who gets the input: the menu if it has taken it, then an open dialog, then
    // the page. CONFIRMATION and TRANSITIONING match neither branch below, so nothing moves behind
    // a dialog or during a slide.
    if (ui_menu && ui_menu->IsInputTaken()) return;
    if (dialogs_.UpdateControl()) return;
    if (CURRENT_MODE == Mode::HOME) return UpdateHome();
    if (CURRENT_MODE == Mode::SELECTING_TARGET) UpdateTarget();
}

void UIMenuInventory::UpdateHome() {
    if (ScreenInput::Back()) return Leave(CloseIntent::None);
    if (ui_items->ConsumeMobileTriggerAction() || ScreenInput::Confirm()) return UseCurrentItem();
    if (!INSIDE_BATTLE) ui_categories->UpdateControl();
    ui_items->UpdateControl();
}

void UIMenuInventory::UpdateTarget() {
    if (ScreenInput::Back()) {
        SFX::PlayGenericBack();
        return EndTargeting();
    }
    // A tap moves the cursor and confirms at once: tapping slot 2 sets the cursor to 2, which
    // ApplyToTarget then reads back.
    const int32_t tapped = ui_team->CheckMobileTappedSlot();
    if (tapped >= 0) ui_team->SetCursorIndex(tapped);
    if (tapped >= 0 || ScreenInput::Confirm()) return ApplyToTarget();
    ui_team->UpdateControl();
}

// --- Using things

// Medicine has somebody to take it, and of the keepsakes some are worn or carried along for use on the map.
bool UIMenuInventory::CanUse(const DatabaseItems::Entry* item) const {
    if (SaveData::current->inventory.GetQuantity(item) < 1) return false;
    if (item->category == "consumable") return !SaveData::current->party.units.empty();
    // An equippable key item passes in battle too, a portable one only outside. Other categories
    // are refused.
    return item->category == "key" && (item->isEquippable || (!INSIDE_BATTLE && FindPortable(*item) != nullptr));
}

void UIMenuInventory::UseCurrentItem() {
    const DatabaseItems::Entry* item = ui_items->GetCurrentItem();
    if (!CanUse(item)) return;
    if (item->category == "consumable") return BeginTargeting(*item);
    // After CanUse, a key item that isn't equippable must be in the portable table, so the pointer
    // can be followed without another test.
    item->isEquippable ? Toggle(*item) : Leave(FindPortable(*item)->second);
}

void UIMenuInventory::Toggle(const DatabaseItems::Entry& item) {
    SaveData* save = SaveData::current.get();
    save->equipment.ToggleItemEquipment(&item, save);
    ui_items->GetOSA().NotifyChanged();
    // Asked after the toggle, so the text tells the new state.
    ShowNotice(item.GetLocalizedEquipLine(save->equipment.IsItemEquipped(&item, save)));
}

void UIMenuInventory::BeginTargeting(const DatabaseItems::Entry& item) {
    // ApplyToTarget and Give follow this pointer untested, so it must be set before the mode lets
    // them run.
    itemToUse_ = &item;
    CURRENT_MODE = Mode::SELECTING_TARGET;
    ui_categories->DeactivateControl();
    Panel::Dim(ui_items->Owner(), RestingAlpha);
    ui_team->ActivateControl();
    SFX::PlayGenericSelect();
    SetTeamWindowMobileActivation(true);
}

void UIMenuInventory::EndTargeting() {
    itemToUse_ = nullptr;
    CURRENT_MODE = Mode::HOME;
    ui_categories->ActivateControl();
    Panel::Dim(ui_items->Owner(), 1);
    ui_team->DeactivateControl();
    SetTeamWindowMobileActivation(false);
}

void UIMenuInventory::ApplyToTarget() {
    const int32_t slot = ui_team->GetCursorIndex();
    const UnitPtr unit = PartyCare::MemberAt(slot);
    if (unit == nullptr) return;
    const DatabaseItems::Entry& item = *itemToUse_;
    // A unit that doesn't need the item gets a notice and nothing is applied. If the item would
    // end its growing up, the player has to agree first; otherwise Give runs at once.
    if (!ItemUsage::DoesUnitNeedItem(*unit, item)) return ShowNotice(PartyCare::TextAbout(*unit, InventoryTexts, 11));
    if (!ItemUsage::EndsGrowingUp(*unit, item)) return Give(slot);
    BeginDialog();
    // Agreeing doesn't pass through EndDialog, so the back button hidden by BeginDialog has to be
    // brought back here. The slot is captured, and Give looks up its member again.
    const auto give = [this, slot] {
        ScreenInput::ShowBackButton(0);
        Give(slot);
    };
    dialogs_.Warn(PartyCare::TextAbout(*unit, InventoryTexts, 13), {.then = give}, {.then = [this] { EndDialog(); }});
}

void UIMenuInventory::Give(int32_t slot) {
    const UnitPtr unit = PartyCare::MemberAt(slot);
    const DatabaseItems::Entry& item = *itemToUse_;
    if (ui_battle) {
        // Stops further input here, so the same choice can't be confirmed twice while the battle
        // takes over.
        CURRENT_MODE = Mode::TRANSITIONING;
        SetTeamWindowMobileActivation(false);
        return ui_battle->InventoryItemUsed(item, slot);
    }
    SFX::PlayGenericSelect();
    if (INSIDE_BATTLE) return;

    SaveData& save = *SaveData::current;
    ItemUsage::ApplyItem(*unit, item, true);
    // Counted after the item was applied: with 1 left the list keeps its index, with 0 left it
    // doesn't.
    const bool isAnyLeft = save.inventory.GetQuantity(&item) > 0;
    ui_items->Refresh(save.inventory, ui_categories->GetCategory(), {.retainIndex = isAnyLeft});
    ui_team->Refresh(save.party);
    QuickFX::Play("fx_ui_heal", ui_team->GetCurrentSlotWidget()->rt(), 0, 100, 0.5f, 0.5f);
    EndTargeting();
    // Not before the sparkles are over, which could hardly be seen on pale cards.
    SetTeamWindowMobileActivation(false, SecondsOfSparkles);
}

void UIMenuInventory::BeginDialog() {
    CURRENT_MODE = Mode::CONFIRMATION;
    ScreenInput::HideBackButton();
    dialogs_.sortingOrder = ui_canvas_content->GetOrder() + DialogAboveContent;
}

void UIMenuInventory::EndDialog() {
    // Closing a notice or refusing a warning leads to HOME, not back to the choice of target, so
    // the item has to be picked again.
    EndTargeting();
    ScreenInput::ShowBackButton(0);
}

void UIMenuInventory::ShowNotice(const std::string& text) {
    BeginDialog();
    dialogs_.Tell(text, {.then = [this] { EndDialog(); }});
}
