#pragma once

#include "DatabaseQuests.h"
#include "Image.h"
#include "Label.h"
#include "RecyclingList.h"

struct OSA_ItemModel_UIMenuJournalSidequests {
    const DatabaseQuests::Entry* entry = nullptr;
    SpritePtr buttonSprite;
    bool selected = false;
    SpritePtr typeSprite;
};

struct OSA_ViewHolder_UIMenuJournalQuests : ViewsHolder {
    Ref<Object> buttonBase, cursor;
    Ref<Image> buttonDisplay, typeDisplay;
    Ref<Label> label;
    void CollectViews(ViewCollector& views) {
        views("button", buttonBase);
        views("button", buttonDisplay);
        views("button/label", label);
        views("button/cursor", cursor);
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
