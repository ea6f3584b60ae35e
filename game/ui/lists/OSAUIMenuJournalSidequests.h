/*
 * Declares the list of quests, whose rows extend those of the journal's pages by a picture for the
 * type. The model is a separate struct, as it points to a quest instead of a page.
 */
#pragma once

#include "game/save/tables/DatabaseQuests.h"
#include "game/ui/lists/OSAUIMenuJournalMain.h"

struct OSA_ItemModel_UIMenuJournalSidequests {
    const DatabaseQuests::Entry* entry = nullptr;
    SpritePtr buttonSprite;
    bool selected = false;
    SpritePtr typeSprite;
};

struct OSA_ViewHolder_UIMenuJournalQuests : OSA_ViewHolder_UIMenuJournalMain {
    Ref<Image> typeDisplay;
    void CollectViews(ViewCollector& views) {
        // Binds the button, label and cursor of the base; without this call they would stay unset.
        OSA_ViewHolder_UIMenuJournalMain::CollectViews(views);
        views("button/type", typeDisplay);
    }
};

// All quests by their numbers; those that have not begun keep their secret.
class OSAUIMenuJournalSidequests
    : public Registered<OSAUIMenuJournalSidequests,
                        RecyclingList<OSA_ItemModel_UIMenuJournalSidequests, OSA_ViewHolder_UIMenuJournalQuests>> {
  protected:
    void UpdateViewsHolder(OSA_ViewHolder_UIMenuJournalQuests& views,
                           const OSA_ItemModel_UIMenuJournalSidequests& model) override;
};
