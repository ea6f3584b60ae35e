/*
 * Shows one item's icon and amount; Refresh leaves the icon's colour alone, so a dark tint stays
 * until SetTint(false) is called.
 */
#pragma once

#include "engine/scene/Image.h"
#include "engine/text/Label.h"
#include "game/data/DatabaseItems.h"

// One cell of the older grid of items.
class WidgetSlotItem : public Registered<WidgetSlotItem> {
  public:
    static void Declare(Fields<WidgetSlotItem>& fields);
    void Refresh(const DatabaseItems::Entry& item);
    void Clear();
    void SetTint(bool dark) { ui_icon->SetColor(dark ? Color{0.4f, 0.4f, 0.4f, 1} : Color{}); }

    Ref<Image> ui_icon;
    Ref<Label> ui_amount;
};
