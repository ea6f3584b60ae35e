/*
 * Declares the list of custom rules, with the model and the views of a row. A model carries no
 * state of the rule itself, just pointers to the rule and to its screen. The row asks the screen
 * for sprites and permission, and the rule for its texts and its option in effect.
 */
#pragma once

#include "engine/scene/Image.h"
#include "engine/text/Label.h"
#include "game/ui/lists/CustomRulesScreen.h"
#include "game/ui/lists/RecyclingList.h"

struct OSA_ItemModel_UICustomConfiguration {
    // Has to be set: the row calls it for the icon, the backgrounds and whether the arrows appear.
    CustomRulesScreen* owner = nullptr;
    // Not owned. The slot must stay in place as long as the model refers to it.
    const CustomSettingSlot* settingSlot = nullptr;
    bool isSelected = false;
};

struct OSA_ViewHolder_UICustomConfiguration : ViewsHolder {
    Ref<Label> labelTitle, labelDescription;
    Ref<Image> displayBackground, displayIcon;
    Ref<Object> containerIndicators, indicatorArrowLeft, indicatorArrowRight, templateIndicatorDot, cursor;
    void CollectViews(ViewCollector& views) {
        views("background", displayBackground);
        views("background/label-title", labelTitle);
        views("background/label-description", labelDescription);
        views("background/icon", displayIcon);
        views("background/indicator", containerIndicators);
        views("background/indicator/arrow-left", indicatorArrowLeft);
        views("background/indicator/arrow-right", indicatorArrowRight);
        // Sits inside the container it is cloned into, so clearing the container has to leave it
        // out.
        views("background/indicator/template-dot", templateIndicatorDot);
        views("background/cursor", cursor);
    }
};

// The rules of the custom game mode: what is in effect, and one dot for each choice.
class OSAUICustomConfiguration
    : public Registered<OSAUICustomConfiguration,
                        RecyclingList<OSA_ItemModel_UICustomConfiguration, OSA_ViewHolder_UICustomConfiguration>> {
  protected:
    void UpdateViewsHolder(OSA_ViewHolder_UICustomConfiguration& views,
                           const OSA_ItemModel_UICustomConfiguration& model) override;
};
