#include "OSAUILuring.h"

#include "Cache.h"
#include "GameStrings.h"
#include "IconDisplay.h"
#include "RowColors.h"
#include "SaveData.h"
#include "Text.h"

namespace {

constexpr float IconSize = 100;

std::string TextWithNumber(int line, int32_t number) {
    return Text::Replace(GameStrings::Get("ui-patch-114/luring", line), "[number]", std::to_string(number));
}

}  // namespace

void OSAUILuring::UpdateViewsHolder(OSA_ViewHolder_UILuring& views, const OSA_ItemModel_UILuring& model) {
    const int32_t held = SaveData::current ? SaveData::current->inventory.GetQuantity(model.ingredient) : 0;
    views.labelItemName->SetText(model.ingredient->GetLocalizedName());
    views.labelRequired->SetText(TextWithNumber(11, model.required));
    views.labelHeld->SetText(TextWithNumber(12, held));
    IconDisplay::Show(*views.displayIcon, Cache::GetItemIconSprite(*model.ingredient), IconSize);
    views.displaySlot->SetColor(RowColors::Of(model.hasCursor));
    views.cursor->SetActive(model.hasCursor);
}
