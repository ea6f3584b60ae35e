/*
 * Draws one journal page as a button with its title, cursor and sprite, and adjusts the label once
 * its text is set.
 */
#include "game/ui/lists/OSAUIMenuJournalMain.h"

#include "game/foundation/text/MagnifyLabel.h"

void OSAUIMenuJournalMain::UpdateViewsHolder(OSA_ViewHolder_UIMenuJournalMain& views,
                                             const OSA_ItemModel_UIMenuJournalMain& model) {
    views.label->SetText(model.entry->GetLocalizedTitle());
    views.cursor->SetActive(model.selected);
    views.buttonDisplay->SetSprite(model.buttonSprite);
    MagnifyLabel::ExecuteIfNecessary(150, {views.label.Get()});
}
