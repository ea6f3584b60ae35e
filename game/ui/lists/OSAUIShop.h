/*
 * Describes the entries of a shop list and the views of a row. The owner supplies price and
 * sprites with the model, so one list can serve different shops.
 */
#pragma once

#include <string>

#include "engine/scene/Image.h"
#include "engine/text/Label.h"
#include "game/data/DatabaseShops.h"
#include "game/ui/lists/RecyclingList.h"

struct MyListItemModel {
    // Not owned. It and its `data` must be set, as the fill follows both unchecked.
    const DatabaseShops::Entry::Product* product = nullptr;
    bool selected = false;
    SpritePtr regularSprite, highlightedSprite;
    // Shown as it is; the fill doesn't take a price from the product.
    int32_t displayPrice = 0;
    SpritePtr overridingCurrencyIconSprite;  // may be none
};

struct MyListItemViewsHolder : ViewsHolder {
    Ref<Image> slotDisplay, icon;
    Ref<Label> labelName, labelPrice, labelDescription, labelAmount;
    Ref<Object> cursor;
    Ref<Image> currencyIconDisplay;
    void CollectViews(ViewCollector& views) {
        views("BackgroundImage", slotDisplay);
        views("label-name", labelName);
        views("label-price", labelPrice);
        views("label-description", labelDescription);
        views("label-amount", labelAmount);
        views("icon", icon);
        views("cursor", cursor);
        // A layout without this icon is allowed: the view is then none, and the fill tests for
        // that.
        views.Optional("icon-coins", currencyIconDisplay);
    }
};

// What a merchant offers or takes.
class OSAUIShop : public Registered<OSAUIShop, RecyclingList<MyListItemModel, MyListItemViewsHolder>> {
  protected:
    void UpdateViewsHolder(MyListItemViewsHolder& views, const MyListItemModel& model) override;
};
