/*
 * Shows the held items of a category as models in a list, where the cursor is a flag on one model.
 * Refresh rebuilds the models, and RefreshCursor sets the flags and scrolls there. UpdateControl
 * merges taps and directional steps into one target index, then reports a move, a choice or both.
 */
#include "game/ui/widgets/WidgetContainerItemsOSA.h"

#include <algorithm>

#include "engine/interface/LayoutGroup.h"
#include "game/core/Configuration.h"
#include "game/foundation/audio/SFX.h"
#include "game/ui/parts/ScreenInput.h"

namespace {

constexpr int32_t ItemsPerLine = 3;
constexpr Vec2 PhoneCell{150, 135};
constexpr float PhoneCellScale = 1.5f;

}  // namespace

void WidgetContainerItemsOSA::Declare(Fields<WidgetContainerItemsOSA>& fields) {
    fields("osa_list", &WidgetContainerItemsOSA::osa_list);
    fields("emptySprite", &WidgetContainerItemsOSA::emptySprite).Optional();
}

// Fingers want larger cells.
void WidgetContainerItemsOSA::Created() {
    if (!Configuration::IsGameplayPlatformMobile()) return;
    Object& cell = *osa_list->List().rowTemplate;
    cell.GetOrAdd<LayoutElement>().preferred = PhoneCell;
    cell.Rect().SetScale(PhoneCellScale);
}

void WidgetContainerItemsOSA::Refresh(const Inventory& inventory, std::string_view category, const Options& options) {
    osa_list->Data.clear();
    if (options.showEmptyFirst) osa_list->Data.push_back({.onEmptyIcon = emptySprite});
    for (const DatabaseItems::Entry* item : DatabaseItems::GetEntriesForCategory(category)) {
        if (inventory.GetQuantity(item) > 0) osa_list->Data.push_back({.item = item});
    }
    osa_list->NotifyChanged();
    if (!options.retainIndex) index_ = 0;
    RefreshCursor();
    if (const auto moved = action_cursorMoved) moved();
}

void WidgetContainerItemsOSA::RefreshCursor() {
    auto& models = osa_list->Data;
    // Writes each flag anew, so the old selection goes; an index past the end leaves no model
    // selected.
    for (size_t i = 0; i < models.size(); ++i) models[i].selected = static_cast<int32_t>(i) == index_;
    osa_list->NotifyChanged();
    osa_list->ScrollTo(index_);
}

const DatabaseItems::Entry* WidgetContainerItemsOSA::GetCurrentItem() const {
    const auto& models = osa_list->Data;
    const bool isInside = index_ >= 0 && index_ < static_cast<int32_t>(models.size());
    return isInside ? models[static_cast<size_t>(index_)].item : nullptr;
}

int32_t WidgetContainerItemsOSA::FindTapped() const {
    if (!Configuration::IsGameplayPlatformMobile()) return -1;
    for (int i = 0; i < osa_list->VisibleCount(); ++i) {
        const auto* views = osa_list->VisibleViews(i);
        // Returns the index of the item in the view, since a view's place among the visible ones
        // says nothing about its place in the data.
        if (views != nullptr && MobileButtonController::WasTapped(views->backgroundRT)) return views->ItemIndex;
    }
    return -1;
}

void WidgetContainerItemsOSA::UpdateControl() {
    const int32_t tapped = FindTapped();
    WasMobileActionTriggeredLastFrame = tapped >= 0 && tapped == index_;
    const int32_t step = ScreenInput::GridStep(ItemsPerLine);
    // A step counts from the tapped item if there is one. With the cursor at 4, a tap on 6 gives 6
    // and moves; a tap on 4 gives 4 and falls through to the choice.
    const int32_t to = (tapped >= 0 ? tapped : index_) + step;
    if (step != 0 || to != index_) {
        // A step in the frame of a tap turns that tap into a move, so it must not also choose.
        WasMobileActionTriggeredLastFrame = false;
        SFX::PlayGenericCursorMove();
        // With 8 models, 7 + 3 is held at 7; an empty list gives 0.
        index_ = std::max(0, std::min(to, static_cast<int32_t>(osa_list->Data.size()) - 1));
        RefreshCursor();
        if (const auto moved = action_cursorMoved) moved();
    }
    const bool isChosen = WasMobileActionTriggeredLastFrame || ManagerInput::ACTION_JUST_PRESSED();
    if (!isChosen || GetCurrentItem() == nullptr) return;
    // The tap flag is still set here, so the handler can tell a tap from a button press with
    // ConsumeMobileTriggerAction.
    if (const auto chosen = action_itemChosen) chosen();
    SFX::PlayGenericSelect();
}
