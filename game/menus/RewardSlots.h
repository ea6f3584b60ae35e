#pragma once

#include <vector>

#include "Cache.h"
#include "ChildViews.h"
#include "DatabaseQuests.h"

namespace RewardSlots {

// What a quest pays, one reward a slot, each with a "label" and an "icon". Slots that are left over are hidden.
inline void Show(const std::vector<Ref<Object>>& slots, const DatabaseQuests::Entry& quest) {
    for (size_t i = 0; i < slots.size(); ++i) {
        slots[i]->SetActive(i < quest.rewards.size());
        if (i >= quest.rewards.size()) continue;
        ChildViews::SetText(*slots[i], "label", quest.rewards[i].GetLocalizedTitle());
        ChildViews::SetIcon(*slots[i], "icon", Cache::GetItemIconSprite(quest.rewards[i].key));
    }
}

}  // namespace RewardSlots
