#pragma once

#include <vector>

#include "engine/scene/Image.h"
#include "game/data/DatabaseItems.h"
#include "game/ui/widgets/UIWidget.h"

// One of the four places for a creature's cores.
class WidgetSlotCore : public Registered<WidgetSlotCore, UIWidget> {
  public:
    static void Declare(Fields<WidgetSlotCore>& fields);

    // Nothing changes for an item that is no core, nor for none.
    void Populate(const DatabaseItems::Entry* core);
    void Clear();
    void Highlight(bool isHighlighted) { slotDisplay->SetSprite(slotSprites[isHighlighted]); }

    Ref<Image> slotDisplay, icon;
    std::vector<SpritePtr> slotSprites;  // plain and chosen
    Ref<Object> auraHolder;              // may be missing
};
