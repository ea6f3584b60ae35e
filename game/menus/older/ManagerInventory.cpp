/*
 * Shows the held items of one category and gives a consumable to a member of the party.
 * LoadCategory fills the list, ItemButtonPressed remembers the chosen item in itemToApply and
 * opens the usage window, and PartyUnitSlotPressed asks before it applies the item. A set
 * itemToApply means that the window is open: it blocks a change of category and turns the exit
 * button into a way to close the window.
 */
#include "game/menus/older/ManagerInventory.h"

#include "engine/core/Text.h"
#include "game/foundation/assets/Cache.h"
#include "game/menus/ChildViews.h"
#include "game/menus/team/PartyCare.h"
#include "game/save/creature/ItemUsage.h"
#include "game/save/SaveData.h"
#include "game/ui/parts/Panel.h"

namespace {

int32_t Held(const DatabaseItems::Entry& item) {
    return SaveData::current->inventory.GetQuantity(&item);
}

}  // namespace

void ManagerInventory::Declare(Fields<ManagerInventory>& fields) {
    fields("itemScrollView", &ManagerInventory::itemScrollView);
    fields("categoryButtons", &ManagerInventory::categoryButtons);
    fields("itemUsageWindow", &ManagerInventory::itemUsageWindow);
    fields("noItemsWindow", &ManagerInventory::noItemsWindow);
    fields("partySlots", &ManagerInventory::partySlots);
    fields("fader", &ManagerInventory::fader);
    fields.Action("ExitButtonPressed", &ManagerInventory::ExitButtonPressed);
}

void ManagerInventory::Open(const std::string&) {
    BindNames(*categoryButtons, [this](const std::string& name) { CategoryButtonPressed(name); });
    BindCards(partySlots, [this](int32_t index) { PartyUnitSlotPressed(index); });
    ShowParty(partySlots);
    LoadCategory();
    fader->FadeIn(0.5f, Black);
}

void ManagerInventory::CategoryButtonPressed(const std::string& name) {
    // A name without a category is ignored, so category_ keeps its last valid value.
    if (itemToApply != nullptr || CategoryOf(name).empty()) return;
    category_ = CategoryOf(name);
    LoadCategory();
}

void ManagerInventory::LoadCategory() {
    DatabaseItems::List items = DatabaseItems::GetEntriesForCategory(category_);
    // Items of which none are held are dropped first, so the empty notice, the number of rows and
    // the row indexes all follow the same list.
    std::erase_if(items, [](const DatabaseItems::Entry* item) { return Held(*item) <= 0; });
    noItemsWindow->SetActive(items.empty());
    // Both callbacks keep their own copy of the list, so index i still means the same item when a
    // row is filled or pressed later.
    const auto fill = [items](Object& row, size_t i) {
        ChildViews::SetIcon(row, "icon", Cache::GetItemIconSprite(*items[i]));
        ChildViews::SetText(row, "right/name", Text::Upper(items[i]->id));
        ChildViews::SetText(row, "right/amount", fmt::format("x{}", Held(*items[i])));
    };
    FillList(*itemScrollView, items.size(), fill, [this, items](size_t i) { ItemButtonPressed(*items[i]); });
}

void ManagerInventory::ItemButtonPressed(const DatabaseItems::Entry& item) {
    if (item.category != "consumable" || Held(item) <= 0 || SaveData::current->party.units.empty()) return;
    itemToApply = &item;
    ChildViews::SetText(*itemUsageWindow, "container/label", "Apply " + item.GetLocalizedName() + " on whom?");
    Panel::Show(*itemUsageWindow, true);
}

void ManagerInventory::PartyUnitSlotPressed(int32_t index) {
    const UnitPtr unit = PartyCare::MemberAt(index);
    if (itemToApply == nullptr || unit == nullptr || Held(*itemToApply) <= 0) return;
    // itemToApply stays set after this message, so the player can pick another creature.
    if (!ItemUsage::DoesUnitNeedItem(*unit, *itemToApply))
        return Tell(unit->GetNickname() + " doesn't need this item!");
    // The item is copied into the callback, since itemToApply belongs to the window and is cleared
    // when that closes.
    const auto apply = [this, unit, item = itemToApply] {
        ItemUsage::ApplyItem(*unit, *item, true);
        ShowParty(partySlots);
        // Counts the items again, so one that has reached 0 disappears from the list.
        LoadCategory();
        CloseUsageWindow();
    };
    Ask(fmt::format("Apply {} on {}?", itemToApply->GetLocalizedName(), unit->GetNickname()), "YES", "NO", apply,
        [this] { CloseUsageWindow(); });
}

void ManagerInventory::CloseUsageWindow() {
    itemToApply = nullptr;
    Panel::Show(*itemUsageWindow, false);
}

void ManagerInventory::ExitButtonPressed() {
    // With the usage window open, the first press closes just the window and the next one leaves.
    if (itemToApply != nullptr) return CloseUsageWindow();
    // exchange returns the old value, so only the press that finds the flag unset starts the fade;
    // the screen closes when the fade has ended.
    if (!std::exchange(LEAVING_SCENE, true)) fader->FadeOut(0.25f, Black, [this] { Close(); });
}
