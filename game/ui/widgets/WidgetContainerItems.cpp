/*
 * Fills the slots with held items of one category and walks a cursor over them. Refresh records
 * what it shows in currentItemsBeingShown_, and the cursor's limits and GetCurrentItem work from
 * that list. UpdateControl ignores input until ActivateControl has been called, then reports
 * through action_cursorMoved and action_itemChosen.
 */
#include "game/ui/widgets/WidgetContainerItems.h"

#include <algorithm>

#include "game/foundation/audio/SFX.h"
#include "game/save/SaveData.h"
#include "game/ui/parts/Panel.h"
#include "game/ui/parts/ScreenInput.h"

namespace {

constexpr int32_t PerLine = 3;

bool IsHeld(const DatabaseItems::Entry* item) {
    return SaveData::current != nullptr && SaveData::current->inventory.GetQuantity(item) > 0;
}

}  // namespace

void WidgetContainerItems::Declare(Fields<WidgetContainerItems>& fields) {
    fields("cursor", &WidgetContainerItems::cursor);
    fields("slots", &WidgetContainerItems::slots);
    fields("group", &WidgetContainerItems::group);
}

void WidgetContainerItems::SetControllable(bool isControllable) {
    controllable_ = isControllable;
    Panel::Dim(group->Owner(), isControllable ? 1 : 0.8f);
    group->SetInteractable(isControllable);
}

void WidgetContainerItems::Refresh(const Inventory& inventory, std::string_view category, bool retainIndex,
                                   bool showEmptyFirst) {
    currentItemsBeingShown_.clear();
    std::vector<const DatabaseItems::Entry*> entries;
    if (showEmptyFirst) entries.push_back(nullptr);
    for (const DatabaseItems::Entry* item : DatabaseItems::GetEntriesForCategory(category)) {
        if (inventory.GetQuantity(item) > 0) entries.push_back(item);
    }
    for (size_t i = 0; i < slots.size(); ++i) {
        slots[i]->Clear();
        if (i >= entries.size()) continue;
        const DatabaseItems::Entry* item = entries[i];
        if (IsHeld(item)) slots[i]->Refresh(*item);
        // The null entry is recorded too, so with showEmptyFirst index 0 is the empty choice and
        // the items start at 1.
        if (IsHeld(item) || item == nullptr) currentItemsBeingShown_.push_back(item);
    }
    // A retained index may lie past the new end. RefreshCursor then hides the cursor, and the next
    // step brings it back into range.
    if (!retainIndex) index_ = 0;
    RefreshCursor();
    if (const auto moved = action_cursorMoved) moved();
}

void WidgetContainerItems::RefreshCursor() {
    // Clears each tint first, so the slot that had the cursor before does not stay marked.
    for (const Ref<WidgetSlotItem>& slot : slots) slot->SetTint(false);
    const bool isShown = IsShown(index_) && index_ < static_cast<int32_t>(slots.size());
    cursor->SetActive(isShown);
    if (!isShown) return;
    WidgetSlotItem& slot = *slots[static_cast<size_t>(index_)];
    cursor->Rect().SetPosition(slot.Rect().Position());
    slot.SetTint(true);
}

const DatabaseItems::Entry* WidgetContainerItems::GetCurrentItem() const {
    return IsShown(index_) ? currentItemsBeingShown_[static_cast<size_t>(index_)] : nullptr;
}

void WidgetContainerItems::UpdateControl() {
    if (!controllable_) return;
    if (const int32_t step = ScreenInput::GridStep(PerLine); step != 0) {
        // Stops at the ends instead of wrapping: with 7 entries, 5 + 3 becomes 6. The outer max
        // turns the -1 of an empty list into 0.
        index_ = std::max(0, std::min(index_ + step, static_cast<int32_t>(currentItemsBeingShown_.size()) - 1));
        SFX::PlayGenericCursorMove();
        RefreshCursor();
        if (const auto moved = action_cursorMoved) moved();
    }
    if (!ManagerInput::ACTION_JUST_PRESSED() || GetCurrentItem() == nullptr) return;
    if (const auto chosen = action_itemChosen) chosen();
    SFX::PlayGenericSelect();
}
