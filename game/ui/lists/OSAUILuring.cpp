/*
 * Shows one ingredient for luring in a row: what is required beside what the inventory of the
 * current save holds.
 */
#include "game/ui/lists/OSAUILuring.h"

#include "engine/core/Text.h"
#include "game/core/GameStrings.h"
#include "game/foundation/assets/Cache.h"
#include "game/save/SaveData.h"
#include "game/ui/lists/RowColors.h"
#include "game/ui/widgets/IconDisplay.h"

namespace {

constexpr float FoodIconSize = 100;

std::string TextWithNumber(int line, int32_t number) {
    // The line of text decides where the number stands; only its placeholder is replaced.
    return Text::Replace(GameStrings::Get("ui-patch-114/luring", line), "[number]", std::to_string(number));
}

}  // namespace

void OSAUILuring::UpdateViewsHolder(OSA_ViewHolder_UILuring& views, const OSA_ItemModel_UILuring& model) {
    // Read on each fill, so the row must be filled again after the inventory changes. Without a
    // save it counts as 0.
    const int32_t held = SaveData::current ? SaveData::current->inventory.GetQuantity(model.ingredient) : 0;
    views.labelItemName->SetText(model.ingredient->GetLocalizedName());
    views.labelRequired->SetText(TextWithNumber(11, model.required));
    views.labelHeld->SetText(TextWithNumber(12, held));
    IconDisplay::Show(*views.displayIcon, Cache::GetItemIconSprite(*model.ingredient), FoodIconSize);
    views.displaySlot->SetColor(RowColors::Of(model.hasCursor));
    views.cursor->SetActive(model.hasCursor);
}
