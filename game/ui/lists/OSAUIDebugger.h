/*
 * Declares the list of the developer's menu and fills its rows with a text and a colour for the
 * selection. The callback is carried in the model but not attached to the row.
 */
#pragma once

#include <functional>
#include <string>

#include "engine/scene/Image.h"
#include "engine/text/Label.h"
#include "game/ui/lists/RecyclingList.h"

struct OSA_ItemModel_UIDebugger {
    std::string text;
    std::function<void()> callback;  // run by the owner
    bool selected = false;
};

struct OSA_ViewHolder_UIDebugger : ViewsHolder {
    Ref<Object> buttonBase;
    Ref<Image> baseImage;
    Ref<Label> label;
    void CollectViews(ViewCollector& views) {
        views("button", buttonBase);
        // The same path as above, bound once as the object and once as its image.
        views("button", baseImage);
        views("button/label", label);
    }
};

// The entries of the developer's menu.
class OSAUIDebugger
    : public Registered<OSAUIDebugger, RecyclingList<OSA_ItemModel_UIDebugger, OSA_ViewHolder_UIDebugger>> {
  protected:
    void UpdateViewsHolder(OSA_ViewHolder_UIDebugger& views, const OSA_ItemModel_UIDebugger& model) override {
        views.label->SetText(model.text);
        // Sets a colour in both cases, so a refilled row loses its old red.
        views.baseImage->SetColor(model.selected ? Color{1, 0, 0, 1} : Color{});
    }
};
