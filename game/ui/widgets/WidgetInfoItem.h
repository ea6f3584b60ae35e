#pragma once

#include "engine/scene/Image.h"
#include "engine/text/Label.h"
#include "game/save/Inventory.h"
#include "game/ui/widgets/UIWidget.h"

// The card that describes one item.
class WidgetInfoItem : public Registered<WidgetInfoItem, UIWidget> {
  public:
    static void Declare(Fields<WidgetInfoItem>& fields);

    void Refresh(const Inventory& inventory, const DatabaseItems::Entry& item, bool displayAmount);
    void Clear();

    Ref<Image> ui_icon;
    Ref<Label> ui_name, ui_amount, ui_description;
    Ref<Label> ui_category;  // these two may be missing
    Ref<Object> ui_aura_holder;
};
