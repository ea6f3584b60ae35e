#pragma once

#include <fmt/format.h>

#include <vector>

#include "game/foundation/assets/Cache.h"
#include "game/menus/ChildViews.h"
#include "game/save/tables/DatabaseQuests.h"

namespace RewardSlots {

// What a quest pays, one reward a slot, each with a "label", an "icon" and an "amount" for several of a thing; sums of
// money stand in their label. Slots that are left over are hidden.
inline void Show(const std::vector<Ref<Object>>& slots, const DatabaseQuests::Entry& quest) {
    for (size_t i = 0; i < slots.size(); ++i) {
        slots[i]->SetActive(i < quest.rewards.size());
        if (i >= quest.rewards.size()) continue;
        const DatabaseQuests::Entry::Reward& reward = quest.rewards[i];
        ChildViews::SetText(*slots[i], "label", reward.GetLocalizedTitle());
        ChildViews::SetIcon(*slots[i], "icon", Cache::GetItemIconSprite(reward.key));
        const bool isSeveral = reward.amount > 1 && !reward.IsMoney();
        ChildViews::SetText(*slots[i], "amount", isSeveral ? fmt::format("x{}", reward.amount) : "");
    }
}

}  // namespace RewardSlots
