/*
 * Draws one quest into a row, hiding its title until the current save says it has begun.
 */
#include "game/ui/lists/OSAUIMenuJournalSidequests.h"

#include "game/foundation/text/MagnifyLabel.h"
#include "game/save/SaveData.h"

void OSAUIMenuJournalSidequests::UpdateViewsHolder(OSA_ViewHolder_UIMenuJournalQuests& views,
                                                   const OSA_ItemModel_UIMenuJournalSidequests& model) {
    const DatabaseQuests::Entry& quest = *model.entry;
    // Without a save each quest counts as not begun.
    const bool hasBegun = SaveData::current != nullptr && quest.HasBegun(*SaveData::current);
    const std::string title = hasBegun ? quest.GetLocalizedTitle() : "?????";
    views.label->SetText(quest.GetCodeText() + "   -   " + title);
    // Black hides the button's picture until the quest begins; white shows it in its own colours.
    views.buttonDisplay->SetColor(hasBegun ? Color{1, 1, 1, 1} : Color{0, 0, 0, 1});
    views.buttonDisplay->SetSprite(model.buttonSprite);
    views.cursor->SetActive(model.selected);
    views.typeDisplay->SetSprite(model.typeSprite);
    // Switched off without a sprite, so no blank picture is drawn.
    views.typeDisplay->SetEnabled(model.typeSprite != nullptr);
    MagnifyLabel::ExecuteIfNecessary(150, {views.label.Get()});
}
