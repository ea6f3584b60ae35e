#pragma once

#include <string>

#include "engine/interface/AnimatedImage.h"
#include "engine/scene/Image.h"
#include "game/ui/lists/RecyclingList.h"

struct OSA_ItemModel_UIMenuProfileBody {
    std::string bodyID;  // of an avatar, or "_pets/" and a pet's
    bool isAvatar = false;
    bool isEmpty = false;  // the choice of no pet at all
    bool noEquip = false;  // never marked as worn
    bool isUnlocked = false;
    bool selected = false;
};

struct OSA_ViewHolder_UIMenuProfileBodies : ViewsHolder {
    Ref<Object> buttonBase, equipped, cursor, lockIcon, nobody;
    Ref<Image> bodyDisplay;
    std::string shownBody;  // who moves there; empty for nobody
    void CollectViews(ViewCollector& views) {
        views("Views/button", buttonBase);
        views("Views/button/body", bodyDisplay);
        views("Views/button/equipped", equipped);
        views("Views/button/cursor", cursor);
        views("Views/button/lock", lockIcon);
        views("Views/button/nobody", nobody);
    }
};

// Figures to choose from: the hero's looks, or pets. They stand and breathe.
class OSAUIMenuProfileBodies
    : public Registered<OSAUIMenuProfileBodies,
                        RecyclingList<OSA_ItemModel_UIMenuProfileBody, OSA_ViewHolder_UIMenuProfileBodies>> {
  protected:
    void UpdateViewsHolder(OSA_ViewHolder_UIMenuProfileBodies& views,
                           const OSA_ItemModel_UIMenuProfileBody& model) override;
};
