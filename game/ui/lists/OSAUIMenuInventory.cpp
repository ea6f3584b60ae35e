#include "OSAUIMenuInventory.h"

#include "Cache.h"
#include "CoreAuraHolder.h"
#include "IconDisplay.h"
#include "ItemAmount.h"
#include "SaveData.h"

namespace {

constexpr float IconSize = 64;
constexpr Vec2 EmptyIconSize{66, 64};

std::string AmountOf(const DatabaseItems::Entry* item) {
    if (item == nullptr) return "";
    if (ItemAmount::IsEndless(*item)) return std::string(ItemAmount::Endless);
    return fmt::format("x{}", SaveData::current ? SaveData::current->inventory.GetQuantity(item) : 0);
}

bool IsEquipped(const DatabaseItems::Entry* item) {
    const SaveData* save = SaveData::current.get();
    return save != nullptr && save->equipment.IsItemEquipped(item, save);
}

}  // namespace

void OSAUIMenuInventory::UpdateViewsHolder(OSA_ViewHolder_UIMenuInventory& views,
                                           const OSA_ItemModel_UIMenuInventory& model) {
    if (model.item != nullptr) {
        IconDisplay::Show(*views.iconDisplay, Cache::GetItemIconSprite(*model.item), IconSize);
    } else {
        IconDisplay::Show(*views.iconDisplay, model.onEmptyIcon, IconSize);
        views.iconDisplay->Rect().SetSize(EmptyIconSize);
    }
    views.amountLabel->SetText(AmountOf(model.item));
    views.cursor->SetActive(model.selected);
    CoreAuraHolder::RefreshAura(views.holderAura.Get(), model.item);
    if (views.equippedIndicator) views.equippedIndicator->SetActive(IsEquipped(model.item));
}
