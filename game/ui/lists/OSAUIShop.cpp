/*
 * Fills a row of a shop from a product: name, description, price, the quantity held, icon and
 * cursor. The quantity is read from the current save at each fill, so after a purchase the list
 * needs a NotifyChanged to show the new number.
 */
#include "game/ui/lists/OSAUIShop.h"

#include "engine/core/Text.h"
#include "game/core/GameStrings.h"
#include "game/foundation/assets/Cache.h"
#include "game/save/SaveData.h"
#include "game/ui/widgets/IconDisplay.h"

namespace {

constexpr float ProductIconSize = 80;

}  // namespace

void OSAUIShop::UpdateViewsHolder(MyListItemViewsHolder& views, const MyListItemModel& model) {
    const DatabaseItems::Entry& item = *model.product->data;
    // With no save loaded the row shows 0.
    const int32_t held = SaveData::current ? SaveData::current->inventory.GetQuantity(&item) : 0;
    views.labelName->SetText(item.GetLocalizedName());
    views.labelDescription->SetText(item.GetLocalizedDescription());
    // The tag colours the "x" alone; a price of 250 keeps the label's own colour.
    views.labelPrice->SetText(fmt::format("{} <color=#ffffff>x</color>", model.displayPrice));
    views.labelAmount->SetText(Text::Replace(GameStrings::Get("ui/shop", 5), "[amount]", std::to_string(held)));
    IconDisplay::Show(*views.icon, Cache::GetItemIconSprite(item), ProductIconSize);
    views.cursor->SetActive(model.selected);
    // Both sprites are needed; with one missing the slot keeps the sprite it has.
    if (model.regularSprite != nullptr && model.highlightedSprite != nullptr) {
        views.slotDisplay->SetSprite(model.selected ? model.highlightedSprite : model.regularSprite);
    }
    if (model.overridingCurrencyIconSprite != nullptr && views.currencyIconDisplay) {
        views.currencyIconDisplay->SetSprite(model.overridingCurrencyIconSprite);
    }
}
