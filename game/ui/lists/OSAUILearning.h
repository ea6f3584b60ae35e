#pragma once

#include "game/ui/lists/RecyclingList.h"
#include "game/ui/widgets/WidgetInfoSkill.h"

struct OSA_ItemModel_UILearning {
    const DatabaseSkills::Entry* entry = nullptr;
    bool selected = false;
    int32_t level = 0;  // from which on it can be learned
    int32_t price = 0;
    bool possible = false;
};

struct OSA_ViewHolder_UILearning : ViewsHolder {
    Ref<Object> cursor;
    Ref<WidgetInfoSkill> info;
    void CollectViews(ViewCollector& views) {
        views("cursor", cursor);
        views("info", info);
    }
};

// The skills that a creature can learn again.
class OSAUILearning
    : public Registered<OSAUILearning, RecyclingList<OSA_ItemModel_UILearning, OSA_ViewHolder_UILearning>> {
  protected:
    void UpdateViewsHolder(OSA_ViewHolder_UILearning& views, const OSA_ItemModel_UILearning& model) override;
};
