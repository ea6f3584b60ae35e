/*
 * Declares the list of ingredients for luring a creature, with a row's model and views. The model
 * holds the required amount, while the amount held is looked up when the row is drawn.
 */
#pragma once

#include "engine/scene/Image.h"
#include "engine/text/Label.h"
#include "game/data/DatabaseItems.h"
#include "game/ui/lists/RecyclingList.h"

struct OSA_ItemModel_UILuring {
    // Must be set before the row is drawn, as its name and icon are read unchecked.
    const DatabaseItems::Entry* ingredient = nullptr;
    int32_t required = 0;
    bool hasCursor = false;
};

struct OSA_ViewHolder_UILuring : ViewsHolder {
    Ref<Image> displaySlot, displayIcon;
    Ref<Label> labelItemName, labelRequired, labelHeld;
    Ref<Object> cursor;
    void CollectViews(ViewCollector& views) {
        views("bg", displaySlot);
        views("bg/icon", displayIcon);
        views("bg/label-name", labelItemName);
        views("bg/label-needed", labelRequired);
        views("bg/label-inventory", labelHeld);
        views("bg/cursor", cursor);
    }
};

// What it takes to lure a creature.
class OSAUILuring : public Registered<OSAUILuring, RecyclingList<OSA_ItemModel_UILuring, OSA_ViewHolder_UILuring>> {
  protected:
    void UpdateViewsHolder(OSA_ViewHolder_UILuring& views, const OSA_ItemModel_UILuring& model) override;
};
