/*
 * Draws one product of a crafter into a grid cell, setting icon, cursor and aura anew on each
 * fill.
 */
#include "game/ui/lists/OSAUICrafting.h"

#include "game/foundation/assets/Cache.h"
#include "game/ui/widgets/CoreAuraHolder.h"
#include "game/ui/widgets/IconDisplay.h"

namespace {

constexpr float IconSize = 75;

}  // namespace

void OSAUICrafting::UpdateViewsHolder(OSA_ViewHolder_UICrafting& views, const OSA_ItemModel_UICrafting& model) {
    // Neither pointer is checked, so the model needs a product with item data.
    const DatabaseItems::Entry& item = *model.product->data;
    IconDisplay::Show(*views.displayIcon, Cache::GetItemIconSprite(item), IconSize);
    views.cursor->SetActive(model.selected);
    CoreAuraHolder::Show(views.holderAura.Get(), item.GetCoreAuraPrefabName());
}
