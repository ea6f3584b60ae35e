/*
 * Declares the grid of a crafter's products: the model of a cell, the views it is drawn into, and
 * the list that joins them. The owner of the list sets the selection in the model; the cell only
 * shows it.
 */
#pragma once

#include "engine/scene/Image.h"
#include "game/data/DatabaseCrafters.h"
#include "game/ui/lists/RecyclingList.h"

struct OSA_ItemModel_UICrafting {
    // Points into the crafter's data, which must outlive the model.
    const DatabaseCrafters::Entry::Product* product = nullptr;
    bool selected = false;
};

struct OSA_ViewHolder_UICrafting : ViewsHolder {
    Ref<Object> buttonBase, cursor;
    Ref<Image> displayIcon;
    Ref<Object> holderAura;
    void CollectViews(ViewCollector& views) {
        views("Views/slot", buttonBase);
        views("Views/slot/cursor", cursor);
        views("Views/slot/icon", displayIcon);
        views("Views/slot/holder-aura", holderAura);
    }
};

// What a crafter can make, as a grid.
class OSAUICrafting
    : public Registered<OSAUICrafting, RecyclingList<OSA_ItemModel_UICrafting, OSA_ViewHolder_UICrafting>> {
  protected:
    void UpdateViewsHolder(OSA_ViewHolder_UICrafting& views, const OSA_ItemModel_UICrafting& model) override;
};
