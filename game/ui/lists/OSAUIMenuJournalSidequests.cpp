#include "game/ui/lists/OSAUIMenuJournalSidequests.h"

#include <fmt/format.h>

#include "game/foundation/text/MagnifyLabel.h"
#include "game/save/SaveData.h"

namespace {

constexpr Color NotBegun{0, 0, 0, 0.16f};  // a shadow on the paper

}  // namespace

void OSAUIMenuJournalSidequests::UpdateViewsHolder(OSA_ViewHolder_UIMenuJournalQuests& views,
                                                   const OSA_ItemModel_UIMenuJournalSidequests& model) {
    const DatabaseQuests::Entry& quest = *model.entry;
    const bool hasBegun = SaveData::current != nullptr && quest.HasBegun(*SaveData::current);
    const std::string title = hasBegun ? quest.GetLocalizedTitle() : "?????";
    views.label->SetText(fmt::format("{:02}   -   {}", views.ItemIndex + 1, title));
    views.buttonDisplay->SetColor(hasBegun ? Color{1, 1, 1, 1} : NotBegun);
    views.buttonDisplay->SetSprite(model.buttonSprite);
    views.cursor->SetActive(model.selected);
    views.typeDisplay->SetSprite(model.typeSprite);
    views.typeDisplay->SetEnabled(model.typeSprite != nullptr);
    MagnifyLabel::ExecuteIfNecessary(150, {views.label.Get()});
}
