#pragma once

#include "engine/scene/Image.h"
#include "engine/text/Label.h"
#include "game/save/StorageSystem.h"
#include "game/ui/lists/RecyclingList.h"

struct OSA_ItemModel_UIStorage {
    bool selected = false;
    bool halfSelected = false;  // the first pick of a swap
    int32_t index = 0;          // in the box
    StorageSystem::BoxPtr box;
    bool incomingChange = false;  // what is carried about would land here ...
    UnitPtr incomingChangeUnit;   // ... and this is who; may be none
};

struct OSA_ViewHolder_UIStorage : ViewsHolder {
    Ref<Object> buttonBase, tagLevel, tagNickname, borderCosmic, changer;
    Ref<Label> labelLevel, labelNickname;
    Ref<Image> imagePreview, cursor, changerPreview;
    void CollectViews(ViewCollector& views) {
        views("Views/slot", buttonBase);
        views("Views/slot/tag-level", tagLevel);
        views("Views/slot/tag-level/label", labelLevel);
        views("Views/slot/tag-nickname", tagNickname);
        views("Views/slot/tag-nickname/label", labelNickname);
        views("Views/slot/display-preview", imagePreview);
        views.Optional("Views/slot/border-cosmic", borderCosmic);
        views("Views/cursor", cursor);
        views("Views/changer", changer);
        views("Views/changer/display-preview", changerPreview);
    }
};

// One box of the storage: who lives in each of its places.
class OSAUIStorage : public Registered<OSAUIStorage, RecyclingList<OSA_ItemModel_UIStorage, OSA_ViewHolder_UIStorage>> {
  public:
    void Created() override;

  protected:
    void UpdateViewsHolder(OSA_ViewHolder_UIStorage& views, const OSA_ItemModel_UIStorage& model) override;
};
