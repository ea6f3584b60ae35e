#pragma once

#include "engine/scene/Image.h"
#include "engine/text/Label.h"
#include "game/data/DatabaseMonsters.h"
#include "game/ui/lists/RecyclingList.h"

struct UIMenuDatabaseModel {
    const DatabaseMonsters::Entry* info = nullptr;
};

struct UIMenuDatabaseViewHolder : ViewsHolder {
    Ref<Object> buttonRT;
    Ref<Label> identityLabel, rarityLabel;
    Ref<Image> previewImage, elementImage;
    Ref<Object> captured, missing;
    Ref<Object> cursor;  // the encyclopedia shows it itself, once it has scrolled to the row
    void CollectViews(ViewCollector& views) {
        views("button", buttonRT);
        views("button/identity", identityLabel);
        views("button/rarity", rarityLabel);
        views("button/preview", previewImage);
        views("button/element", elementImage);
        views("button/captured", captured);
        views("button/missing", missing);
        views("cursor", cursor);
    }
};

// All species by their numbers, as far as the player knows them.
class OSAUIMenuDatabase
    : public Registered<OSAUIMenuDatabase, RecyclingList<UIMenuDatabaseModel, UIMenuDatabaseViewHolder>> {
  protected:
    void UpdateViewsHolder(UIMenuDatabaseViewHolder& views, const UIMenuDatabaseModel& model) override;
};
