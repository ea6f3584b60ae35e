/*
 * Lists the warpstone locations by their localized titles, with a cursor on the selected one. The
 * fill copies from the model only what the row shows, and the owner keeps the rest there for its
 * own use.
 */
#pragma once

#include "engine/scene/Image.h"
#include "engine/text/Label.h"
#include "game/save/tables/DatabaseWarpstones.h"
#include "game/ui/lists/RecyclingList.h"

struct OSA_ItemModel_Warpstones {
    // Must be set; the fill reads the title through it unchecked.
    const DatabaseWarpstones::Location* location = nullptr;
    bool selected = false;
    SpritePtr displaySprite;
    // Not used in filling the row.
    Ref<Object> warpstoneBeacon;  // on the world map; the owner's
};

struct OSA_ViewHolder_UIWarpstones : ViewsHolder {
    Ref<Image> displaySlot;
    Ref<Label> label;
    Ref<Object> cursor;
    void CollectViews(ViewCollector& views) {
        views("slot", displaySlot);
        views("slot/label", label);
        views("slot/cursor", cursor);
    }
};

// Where the warpstones lead.
class OSAUIWarpstones
    : public Registered<OSAUIWarpstones, RecyclingList<OSA_ItemModel_Warpstones, OSA_ViewHolder_UIWarpstones>> {
  protected:
    void UpdateViewsHolder(OSA_ViewHolder_UIWarpstones& views, const OSA_ItemModel_Warpstones& model) override {
        views.label->SetText(model.location->GetLocalizedTitle());
        views.cursor->SetActive(model.selected);
        // The slot's sprite doesn't follow `selected`; whoever builds the model chooses it.
        views.displaySlot->SetSprite(model.displaySprite);
    }
};
