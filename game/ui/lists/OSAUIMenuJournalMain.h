/*
 * Declares the list of journal pages with a row's model and views. The owner picks sprite and
 * selection for each model, and the row just shows them. The views also serve as the base for the
 * rows of quests.
 */
#pragma once

#include "engine/scene/Image.h"
#include "engine/text/Label.h"
#include "game/data/DatabaseJournal.h"
#include "game/ui/lists/RecyclingList.h"

struct OSA_ItemModel_UIMenuJournalMain {
    // Not owned, and read unchecked when the row is drawn.
    const DatabaseJournal::Entry* entry = nullptr;
    bool selected = false;
    SpritePtr buttonSprite;
};

struct OSA_ViewHolder_UIMenuJournalMain : ViewsHolder {
    Ref<Object> buttonBase, cursor;
    Ref<Image> buttonDisplay;
    Ref<Label> label;
    void CollectViews(ViewCollector& views) {
        views("button", buttonBase);
        // Shares its path with buttonBase: one object, bound here as its image.
        views("button", buttonDisplay);
        views("button/label", label);
        views("button/cursor", cursor);
    }
};

// The pages of the story.
class OSAUIMenuJournalMain
    : public Registered<OSAUIMenuJournalMain,
                        RecyclingList<OSA_ItemModel_UIMenuJournalMain, OSA_ViewHolder_UIMenuJournalMain>> {
  protected:
    void UpdateViewsHolder(OSA_ViewHolder_UIMenuJournalMain& views,
                           const OSA_ItemModel_UIMenuJournalMain& model) override;
};
