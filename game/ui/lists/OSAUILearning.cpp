/*
 * Hands a skill with its level and price to the card widget, then fades the card to 0.4 if it
 * can't be learned.
 */
#include "game/ui/lists/OSAUILearning.h"

#include "engine/scene/Canvas.h"

void OSAUILearning::UpdateViewsHolder(OSA_ViewHolder_UILearning& views, const OSA_ItemModel_UILearning& model) {
    views.info->Populate(model.entry, model.level, model.price);
    views.cursor->SetActive(model.selected);
    if (Group* card = views.info->Owner().Get<Group>()) card->SetAlpha(model.possible ? 1 : 0.4f);
}
