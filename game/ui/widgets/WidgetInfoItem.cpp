/*
 * Fills and wipes the card that describes one item. Refresh turns the card on and writes icon,
 * texts and aura from the item's database entry, asking the inventory just for the number owned;
 * Clear empties those same parts and turns the card off.
 */
#include "game/ui/widgets/WidgetInfoItem.h"

#include "engine/core/Text.h"
#include "game/core/GameStrings.h"
#include "game/foundation/assets/Cache.h"
#include "game/ui/widgets/CoreAuraHolder.h"
#include "game/ui/widgets/IconDisplay.h"
#include "game/ui/widgets/ItemAmount.h"

namespace {

constexpr float IconSize = 70;

}  // namespace

void WidgetInfoItem::Declare(Fields<WidgetInfoItem>& fields) {
    fields("ui_icon", &WidgetInfoItem::ui_icon);
    fields("ui_name", &WidgetInfoItem::ui_name);
    fields("ui_amount", &WidgetInfoItem::ui_amount);
    fields("ui_description", &WidgetInfoItem::ui_description);
    fields("ui_category", &WidgetInfoItem::ui_category).Optional();
    fields("ui_aura_holder", &WidgetInfoItem::ui_aura_holder).Optional();
}

void WidgetInfoItem::Refresh(const Inventory& inventory, const DatabaseItems::Entry& item, bool displayAmount) {
    Owner().SetActive(true);
    IconDisplay::Show(*ui_icon, Cache::GetItemIconSprite(item), IconSize);
    ui_icon->Rect().SetScale(1);
    std::string amount;
    if (displayAmount) {
        const std::string quantity = std::to_string(inventory.GetQuantity(&item));
        amount = Text::Replace(GameStrings::Get("ui/inventory", 8), "[amount]", quantity);
    }
    // Endless wins over the amount, even when displayAmount is false. Otherwise an unwanted amount
    // is written as an empty text, so that the number of the item before does not stay.
    ui_amount->SetText(ItemAmount::IsEndless(item) ? ItemAmount::Endless : amount);
    ui_name->SetText(item.GetLocalizedName());
    ui_description->SetText(item.GetLocalizedDescription());
    if (ui_category) ui_category->SetText(Text::Upper(item.GetLocalizedCategoryName(false)));
    CoreAuraHolder::RefreshAura(ui_aura_holder.Get(), &item);
}

void WidgetInfoItem::Clear() {
    Owner().SetActive(false);
    IconDisplay::Clear(*ui_icon);
    for (const Ref<Label>& label : {ui_name, ui_amount, ui_description, ui_category}) {
        // The category label may be missing, so the references are tested before use.
        if (label) label->SetText("");
    }
    CoreAuraHolder::RefreshAura(ui_aura_holder.Get(), nullptr);
}
