/*
 * Fills a cell with an item's icon and the amount in the current save, or hides and empties it.
 */
#include "game/ui/widgets/WidgetSlotItem.h"

#include "game/foundation/assets/Cache.h"
#include "game/save/SaveData.h"
#include "game/ui/widgets/IconDisplay.h"

void WidgetSlotItem::Declare(Fields<WidgetSlotItem>& fields) {
    fields("ui_icon", &WidgetSlotItem::ui_icon);
    fields("ui_amount", &WidgetSlotItem::ui_amount);
}

void WidgetSlotItem::Refresh(const DatabaseItems::Entry& item) {
    Owner().SetActive(true);
    // Without a save the cell reads x0.
    const int32_t quantity = SaveData::current ? SaveData::current->inventory.GetQuantity(&item) : 0;
    ui_amount->SetText(fmt::format("x{}", quantity));
    const SpritePtr icon = Cache::GetItemIconSprite(item);
    ui_icon->SetSprite(icon);
    ui_icon->SetEnabled(icon != nullptr);
    // The native size comes from the sprite, so it is taken only when there is one.
    if (icon != nullptr) ui_icon->UseNativeSize();
    ui_icon->Rect().SetScale(1);
}

void WidgetSlotItem::Clear() {
    Owner().SetActive(false);
    ui_amount->SetText("");
    IconDisplay::Clear(*ui_icon);
}
