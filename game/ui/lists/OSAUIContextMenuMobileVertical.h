#pragma once

#include <functional>
#include <string>

#include "engine/interface/Button.h"
#include "engine/text/Label.h"
#include "game/ui/lists/RecyclingList.h"

// One entry of a context menu: what it says and does. Icons have no place in the list yet.
struct ContextMenuOption {
    std::string text;
    std::string icon;
    std::function<void()> onTrigger;
};

struct OSA_ItemModel_UIContextMenuMobileVertical {
    ContextMenuOption optionData;
};

struct OSA_ViewHolder_UIContextMenuMobileVertical : ViewsHolder {
    Ref<Button> button;
    Ref<Label> label;
    void CollectViews(ViewCollector& views) {
        views("background", button);
        views("background/label", label);
    }
};

// The entries of a context menu, which are tapped.
class OSAUIContextMenuMobileVertical
    : public Registered<OSAUIContextMenuMobileVertical, RecyclingList<OSA_ItemModel_UIContextMenuMobileVertical,
                                                                      OSA_ViewHolder_UIContextMenuMobileVertical>> {
  protected:
    void UpdateViewsHolder(OSA_ViewHolder_UIContextMenuMobileVertical& views,
                           const OSA_ItemModel_UIContextMenuMobileVertical& model) override;
};
