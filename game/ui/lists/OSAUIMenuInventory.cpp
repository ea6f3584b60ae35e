/*
 * Draws one cell of the inventory grid, with an item or empty. Amount and equipment are read from
 * the current save on each fill; the model supplies just the item, the selection and the picture
 * for an empty cell.
 */
#include "game/ui/lists/OSAUIMenuInventory.h"

#include "game/foundation/assets/Cache.h"
#include "game/save/SaveData.h"
#include "game/ui/widgets/CoreAuraHolder.h"
#include "game/ui/widgets/IconDisplay.h"
#include "game/ui/widgets/ItemAmount.h"

namespace {

constexpr float ItemIconSize = 64;
constexpr Vec2 EmptyIconSize{66, 64};

std::string AmountOf(const DatabaseItems::Entry* item) {
    if (item == nullptr) return "";
    // Comes before the count, so an endless item shows its sign whatever the inventory holds.
    if (ItemAmount::IsEndless(*item)) return std::string(ItemAmount::Endless);
    return fmt::format("x{}", SaveData::current ? SaveData::current->inventory.GetQuantity(item) : 0);
}

bool IsEquipped(const DatabaseItems::Entry* item) {
    const SaveData* save = SaveData::current.get();
    // An empty cell passes null as the item, here as well as to RefreshAura.
    return save != nullptr && save->equipment.IsItemEquipped(item, save);
}

}  // namespace

void OSAUIMenuInventory::UpdateViewsHolder(OSA_ViewHolder_UIMenuInventory& views,
                                           const OSA_ItemModel_UIMenuInventory& model) {
    if (model.item != nullptr) {
        IconDisplay::Show(*views.iconDisplay, Cache::GetItemIconSprite(*model.item), ItemIconSize);
    } else {
        IconDisplay::Show(*views.iconDisplay, model.onEmptyIcon, ItemIconSize);
        // Follows Show, so that 66 by 64 replaces the square size given there.
        views.iconDisplay->Rect().SetSize(EmptyIconSize);
    }
    views.amountLabel->SetText(AmountOf(model.item));
    views.cursor->SetActive(model.selected);
    CoreAuraHolder::RefreshAura(views.holderAura.Get(), model.item);
    // This view is optional in the template, so the reference may be unset.
    if (views.equippedIndicator) views.equippedIndicator->SetActive(IsEquipped(model.item));
}
