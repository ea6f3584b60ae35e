/*
 * Describes the products of the store list and the views of a row. A model holds little more than
 * a code, since the texts are looked up when the row is filled. It has no `selected`, so
 * SelectNone, and Select without a flag of its own, can't be used with this list.
 */
#pragma once

#include <string>

#include "engine/scene/Image.h"
#include "engine/text/Label.h"
#include "game/ui/lists/RecyclingList.h"

struct OSA_ItemModel_UIPremiumProducts {
    // The key for the name, description and price alike.
    std::string productCode;
    SpritePtr productImage;
};

struct OSA_ViewHolder_UIPremiumProducts : ViewsHolder {
    // Collected but not written by the fill; who needs them reaches them through VisibleViews or
    // ViewsOf.
    Ref<Object> buttonBase, proxyPurchase, proxyInfo, indicatorInfo, buttonPurchase;
    Ref<Image> iconDisplay;
    Ref<Label> label_title, label_description, label_detail, label_price;
    void CollectViews(ViewCollector& views) {
        views("button", buttonBase);
        views("button/proxy-purchase", proxyPurchase);
        views("button/proxy-info", proxyInfo);
        views("button/indicator-info", indicatorInfo);
        views("button/icon", iconDisplay);
        views("button/label-title", label_title);
        views("button/label-description", label_description);
        views("button/label-detail", label_detail);
        views("button/buy", buttonPurchase);
        views("button/buy/label-price", label_price);
    }
};

// What the store sells, in the store's own words.
class OSAUIPremiumProducts
    : public Registered<OSAUIPremiumProducts,
                        RecyclingList<OSA_ItemModel_UIPremiumProducts, OSA_ViewHolder_UIPremiumProducts>> {
  protected:
    void UpdateViewsHolder(OSA_ViewHolder_UIPremiumProducts& views,
                           const OSA_ItemModel_UIPremiumProducts& model) override;
};
