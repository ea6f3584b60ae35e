/*
 * Describes the entries of the settings list and the views of a row, which are looked up by path
 * once and then refilled from whichever model scrolls into view.
 */
#pragma once

#include <string>

#include "engine/scene/Image.h"
#include "game/foundation/text/LocalizedLabel.h"
#include "game/ui/lists/RecyclingList.h"

struct OSA_ItemModel_UIMenuSettings {
    std::string textTargetFile;
    int32_t textTargetLine = 0;
    // With none the icon is disabled, so a reused row doesn't keep the last one.
    SpritePtr icon;
    bool selected = false;
    // Not shown: filling a row doesn't read it.
    std::string tag;
};

struct UIMenuSettingsViewHolder : ViewsHolder {
    Ref<Image> buttonBase, displayIcon;
    Ref<Label> label;
    Ref<LocalizedLabel> localization;
    void CollectViews(ViewCollector& views) {
        views("button", buttonBase);
        views("button/label", label);
        // The same path as above, since the label and its localization are two components of one
        // object.
        views("button/label", localization);
        views("button/icon", displayIcon);
    }
};

// What can be set or done in the settings.
class OSAUIMenuSettings
    : public Registered<OSAUIMenuSettings, RecyclingList<OSA_ItemModel_UIMenuSettings, UIMenuSettingsViewHolder>> {
  protected:
    void UpdateViewsHolder(UIMenuSettingsViewHolder& views, const OSA_ItemModel_UIMenuSettings& model) override;
};
