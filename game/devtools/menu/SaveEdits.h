#pragma once

#include <string_view>
#include <vector>

#include "game/save/SaveData.h"

// The changes that developers make to a game. None of them writes a slot.
namespace SaveEdits {

using Ids = std::vector<int32_t>;
using Names = std::vector<std::string_view>;

// The party. Levels end at the game's cap.
void SetStrongParty(SaveData& save, int32_t level);
void SetEvolvingParty(SaveData& save);
void SetDyingSingleParty(SaveData& save);
void SetFirstUnit(SaveData& save, std::string_view species);
void AlmostLevelUp(SaveData& save);
void SetPartyLevel(SaveData& save, int32_t level);
void SetPartyHP(SaveData& save, int32_t hp);
enum class Permadeath { Respected, Ignored };
void RestoreParty(SaveData& save, Permadeath permadeath);
void ClearParty(SaveData& save);
void ClearStorage(SaveData& save);

// Money and items
void SpendAllCoins(SaveData& save);
void GiveCoins(SaveData& save, int32_t amount);
// What an item's id begins with, holds, and doesn't hold. An empty text asks nothing.
struct ItemRule {
    std::string_view prefix, part, without;
};
void GiveItem(SaveData& save, std::string_view item, int32_t amount);
void GiveItems(SaveData& save, ItemRule rule, int32_t amount);
void DropItems(SaveData& save, ItemRule rule);
// Never money, loot boxes or what only bosses have.
enum class Specials { With, Without };
void GiveAllItems(SaveData& save, Specials specials, int32_t amount);

// The story
void SetSwitches(SaveData& save, bool value, const Ids& ids);
void SetSwitchRange(SaveData& save, bool value, int32_t first, int32_t last);
enum class QuestChange { Complete, Uncomplete, Clear };
void ChangeQuest(SaveData& save, QuestChange change, int32_t id);
void ChangeAllQuests(SaveData& save, QuestChange change);
void ForgetClaimedRewards(SaveData& save);
void RestoreEntities(SaveData& save);

// Species. Gifts go into the boxes, at level 50 where no other is given.
enum class Origin { All, Base, Abyssal };
enum class Variant { Plain, Cosmic };
void GiveSpecies(SaveData& save, const Names& names);
void GiveEvery(SaveData& save, Origin origin, Variant variant);
void GiveEveryAtLevel(SaveData& save, int32_t level);
void SetSeen(SaveData& save, Origin origin, bool isSeen);
void ClearLures(SaveData& save);

void SetCustomMode(SaveData& save, bool isActive);
void SetCustomLock(SaveData& save, bool isLocked);

}  // namespace SaveEdits
