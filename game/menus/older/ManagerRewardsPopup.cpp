/*
 * Looks up a quest by its id, lists its rewards in rows cloned from a template, and pays them into
 * the current save before the window springs open.
 */
#include "game/menus/older/ManagerRewardsPopup.h"

#include <fmt/format.h>

#include "engine/core/Numbers.h"
#include "game/menus/ChildViews.h"
#include "game/save/SaveData.h"
#include "game/save/tables/DatabaseQuests.h"

void ManagerRewardsPopup::Declare(Fields<ManagerRewardsPopup>& fields) {
    fields("windowRT", &ManagerRewardsPopup::windowRT);
    fields("slotsContainerRT", &ManagerRewardsPopup::slotsContainerRT);
    fields("templateSlot", &ManagerRewardsPopup::templateSlot);
    fields.Action("OKButtonPressed", &ManagerRewardsPopup::OKButtonPressed);
}

void ManagerRewardsPopup::Open(const std::string& questID) {
    const DatabaseQuests::Entry* quest = DatabaseQuests::GetEntry(Numbers::IntOr(questID));
    // An unknown quest closes the screen before any row is made or reward given.
    if (quest == nullptr) return CloseAsUnknown("quest", questID);
    for (const DatabaseQuests::Entry::Reward& reward : quest->rewards) {
        Object& slot = templateSlot->Clone(slotsContainerRT.Get());
        // The clone is switched on explicitly, so the template itself can stay hidden.
        slot.SetActive(true);
        ChildViews::SetIcon(slot, "icon", nullptr);
        ChildViews::SetText(slot, "title", reward.GetLocalizedTitle());
        ChildViews::SetText(slot, "amount", fmt::format("x{}", reward.amount));
    }
    // Paid on opening and not on the OK button, which merely closes the screen. Opening the same
    // quest again runs this again.
    quest->GiveRewardsToPlayer(*SaveData::current);
    windowRT->Rect().SetScale(0);
    Sequence(*this).Append(Tween::Scale(*windowRT, 1.15f, 0.2)).Append(Tween::Scale(*windowRT, 1, 0.1));
}
