/*
 * Fills and places the window of items for the menus that open it. Show starts the slide of
 * SideWindow, picks the places of list and card, and loads the category. Cursor moves then come
 * back through CursorChanged, which refreshes the card and raises dirtySelection for the menu that
 * follows it.
 */
#include "game/battle/menus/ItemsControllerBattle.h"

#include "engine/scene/Canvas.h"
#include "game/foundation/input/ManagerInput.h"
#include "game/save/SaveData.h"
#include "game/ui/parts/Panel.h"

namespace {

constexpr Vec2 LeftPlace{-303, 420};
// Index into gridPlaces and infoPlaces, after 0 for Side::Left and 1 for Side::Right.
constexpr size_t AboveSpeech = 2;
constexpr float GridHeight = 430;

}  // namespace

void ItemsControllerBattle::Declare(Fields<ItemsControllerBattle>& fields) {
    fields("info", &ItemsControllerBattle::info);
    fields("osa_inventory", &ItemsControllerBattle::osa_inventory);
    fields("empty", &ItemsControllerBattle::empty);
    fields("itemsWindow", &ItemsControllerBattle::itemsWindow);
    fields("grid", &ItemsControllerBattle::grid);
    fields("gridPlaces", &ItemsControllerBattle::gridPlaces).Count(3, 3);
    fields("infoPlaces", &ItemsControllerBattle::infoPlaces).Count(3, 3);
}

void ItemsControllerBattle::Show(std::string_view category, Side from, float delay, float seconds, Action done) {
    SlideIn(*itemsWindow, {from, LeftPlace, seconds}, delay, 0.1f, std::move(done));
    ActivateWindow();
    // Room for speech overrides the side: with it, the place is 2 even when the window comes from
    // the left.
    const size_t place = leavesRoom_ ? AboveSpeech : static_cast<size_t>(from);
    grid->Rect().SetPosition(gridPlaces[place]);
    grid->Rect().SetSize({grid->Rect().Size().x, leavesRoom_ ? info->Rect().Size().y : GridHeight});
    info->Rect().SetPosition(infoPlaces[place]);
    // Set before Refresh, so that a cursor move reported while the list fills isn't lost.
    osa_inventory->action_cursorMoved = [this] { CursorChanged(); };
    osa_inventory->Refresh(SaveData::current->inventory, category, {});
    // Asked after Refresh, since only then does the current item belong to the new category.
    empty->SetActive(GetCurrentItem() == nullptr);
}

void ItemsControllerBattle::Hide(Side to, float seconds, Action done) {
    SlideOut(*itemsWindow, {to, LeftPlace, seconds}, std::move(done));
}

void ItemsControllerBattle::UpdateControl() {
    // While the window slides, the list ignores input.
    if (currentState == Ready) osa_inventory->UpdateControl();
}

bool ItemsControllerBattle::IsConfirmed() {
    // A tap is consumed first, and the button is then not asked.
    return ConsumeMobileTriggerAction() || ManagerInput::ACTION_JUST_PRESSED();
}

void ItemsControllerBattle::ActivateWindow() {
    Panel::Dim(*itemsWindow, 1);
}

void ItemsControllerBattle::DeactivateWindow() {
    Panel::Dim(*itemsWindow, 0.5f);
}

void ItemsControllerBattle::CursorChanged() {
    dirtySelection = true;
    RefreshInfo();
}

void ItemsControllerBattle::RefreshInfo() {
    const DatabaseItems::Entry* item = GetCurrentItem();
    info->Owner().SetActive(item != nullptr);
    item != nullptr ? info->Refresh(SaveData::current->inventory, *item, true) : info->Clear();
}
