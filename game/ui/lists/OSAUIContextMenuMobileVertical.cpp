/*
 * Fills a row with an entry's text and replaces its click handler, so that a refilled row doesn't
 * run its former entry.
 */
#include "game/ui/lists/OSAUIContextMenuMobileVertical.h"

void OSAUIContextMenuMobileVertical::UpdateViewsHolder(OSA_ViewHolder_UIContextMenuMobileVertical& views,
                                                       const OSA_ItemModel_UIContextMenuMobileVertical& model) {
    views.label->SetText(model.optionData.text);
    views.button->ClearClicks();
    views.button->OnClick(model.optionData.onTrigger);
}
