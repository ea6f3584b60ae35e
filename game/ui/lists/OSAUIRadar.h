#pragma once

#include "engine/scene/Fields.h"
#include "game/ui/lists/RecyclingList.h"

// The least that a grid needs: a model and a holder, both empty. New grids begin as a copy of these.
struct MyGridItemModel {};
struct MyGridItemViewsHolder : ViewsHolder {
    void CollectViews(ViewCollector&) {}
};

struct OSA_ItemModel_UIRadar : MyGridItemModel {};
struct OSA_ViewHolder_UIRadar : MyGridItemViewsHolder {};

// A grid whose cells show nothing but their template.
class OSAUIRadar : public Registered<OSAUIRadar, RecyclingList<OSA_ItemModel_UIRadar, OSA_ViewHolder_UIRadar>> {
  protected:
    void UpdateViewsHolder(OSA_ViewHolder_UIRadar&, const OSA_ItemModel_UIRadar&) override {}
};
