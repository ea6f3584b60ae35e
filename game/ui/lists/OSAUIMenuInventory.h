#pragma once

#include "engine/scene/Image.h"
#include "engine/text/Label.h"
#include "game/data/DatabaseItems.h"
#include "game/ui/lists/RecyclingList.h"

struct OSA_ItemModel_UIMenuInventory {
    const DatabaseItems::Entry* item = nullptr;  // none for an empty cell
    bool selected = false;
    SpritePtr onEmptyIcon;  // of an empty cell; may be none
};

struct OSA_ViewHolder_UIMenuInventory : ViewsHolder {
    Ref<Object> backgroundRT, cursor;
    Ref<Image> iconDisplay;
    Ref<Label> amountLabel;
    Ref<Object> holderAura, equippedIndicator;
    void CollectViews(ViewCollector& views) {
        views("Views/bg", backgroundRT);
        views("Views/bg/cursor", cursor);
        views("Views/bg/icon", iconDisplay);
        views("Views/bg/amount", amountLabel);
        views.Optional("Views/bg/holder-aura", holderAura);
        views.Optional("Views/bg/equipped", equippedIndicator);
    }
};

// Items as a grid: their icons, how many there are, the aura of cores, and a mark on what is worn.
class OSAUIMenuInventory
    : public Registered<OSAUIMenuInventory,
                        RecyclingList<OSA_ItemModel_UIMenuInventory, OSA_ViewHolder_UIMenuInventory>> {
  protected:
    void UpdateViewsHolder(OSA_ViewHolder_UIMenuInventory& views, const OSA_ItemModel_UIMenuInventory& model) override;
};
