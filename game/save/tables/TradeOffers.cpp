/*
 * Checks, takes and hands over what a trade is about, directly on the save that is passed in. Ask
 * DoesPlayerFulfill before TakeFromPlayer: for coins, diamonds and items the taking passes the
 * amount on without comparing it again. For creatures the check and the taking share one search,
 * FindUnitToOfferFromPlayerParty. That search and the text of GetWish both go through WhoMovedIn,
 * so the wish names the same newcomer that the search accepts.
 */
#include "game/save/tables/TradeOffers.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/Text.h"
#include "game/core/GameStrings.h"
#include "game/save/creature/Unit.h"
#include "game/save/SaveData.h"
#include "game/save/tables/DatabaseDistribution.h"
#include "game/save/UnitGift.h"

namespace {

using Trade = DatabaseTrades::Entry;

constexpr std::string_view Texts = "ui-patch-1/trade";
constexpr int CoinsLine = 9;
constexpr int DiamondsLine = 10;
constexpr int LevelLine = 37;  // of "ui/team"

// In a custom story the wild ones may have moved, and some are gone. Then whoever lives now where it did will do as
// well.
const DatabaseMonsters::Entry* WhoMovedIn(const DatabaseMonsters::Entry* species, const Custom& custom) {
    if (!custom.ShouldRandomizeMonsterDistributions()) return species;
    // The table holds the usual inhabitants. The first block that lists the species is looked up
    // again under the same map and block, shuffled with the story's seed.
    for (const auto& [map, entry] : DatabaseDistribution::data) {
        for (const auto& [block, inhabitants] : entry.blocks) {
            if (std::ranges::find(inhabitants, species) == inhabitants.end()) continue;
            for (const auto* newcomer : DatabaseDistribution::GetRandomizedBlock(map, block, custom.GetSeed())) {
                // A newcomer counts by the base of its line, and only if that is of tier 1. When
                // nobody in this block qualifies, the search goes on with the next block where the
                // species lived.
                const DatabaseMonsters::Entry* youngest = newcomer->GetBaseMonster();
                if (youngest != nullptr && youngest->GetTierNumber() == 1) return youngest;
            }
        }
    }
    // Nobody fitting was found, so the species itself stays the only one that will do.
    return species;
}

}  // namespace

bool Trade::OfferCoins::DoesPlayerFulfill(const SaveData& save) const {
    return save.wallet.coins >= amountOffered;
}

void Trade::OfferCoins::TakeFromPlayer(SaveData& save) const {
    save.wallet.SpendCoins(amountOffered);
}

void Trade::OfferCoins::GiveToPlayer(SaveData& save) const {
    save.wallet.ReceiveCoins(amountOffered, true);
}

std::string Trade::OfferCoins::GetTitle() const {
    return GameStrings::Get(Texts, CoinsLine);
}

bool Trade::OfferDiamonds::DoesPlayerFulfill(const SaveData& save) const {
    return save.wallet.diamonds >= amountOffered;
}

void Trade::OfferDiamonds::TakeFromPlayer(SaveData& save) const {
    save.wallet.SpendDiamonds(amountOffered);
}

void Trade::OfferDiamonds::GiveToPlayer(SaveData& save) const {
    save.wallet.ReceiveDiamonds(amountOffered);
}

std::string Trade::OfferDiamonds::GetTitle() const {
    return GameStrings::Get(Texts, DiamondsLine);
}

bool Trade::OfferItem::DoesPlayerFulfill(const SaveData& save) const {
    return save.inventory.GetQuantity(itemInfo->id) >= amountOffered;
}

void Trade::OfferItem::TakeFromPlayer(SaveData& save) const {
    save.inventory.Consume(itemInfo->id, amountOffered);
}

void Trade::OfferItem::GiveToPlayer(SaveData& save) const {
    save.inventory.AddItem(itemInfo->id, amountOffered);
}

std::string Trade::OfferItem::GetTitle() const {
    // Only exactly one takes the singular.
    return amountOffered == 1 ? itemInfo->GetLocalizedSingularName() : itemInfo->GetLocalizedPluralName();
}

bool Trade::OfferMonster::DoesPlayerFulfill(const SaveData& save) const {
    return FindUnitToOfferFromPlayerParty(save.party.units, save) != nullptr;
}

void Trade::OfferMonster::TakeFromPlayer(SaveData& save) const {
    // The party is searched again by the same rule as in DoesPlayerFulfill. As long as the party
    // is unchanged in between, the one that was found there is the one that leaves.
    const std::shared_ptr<Unit> unit = FindUnitToOfferFromPlayerParty(save.party.units, save);
    if (unit == nullptr) return;
    // The cores stay with the player. They have to be put into the bag before the unit is
    // stripped, as its own list is what tells which ones they are.
    for (const DatabaseItems::Entry* core : unit->cores) save.inventory.AddItem(core, 1);
    unit->RemoveAllCores(nullptr);
    std::erase(save.party.units, unit);
}

void Trade::OfferMonster::GiveToPlayer(SaveData& save) const {
    if (monsterInfo == nullptr) return;
    const std::shared_ptr<Unit> unit = Unit::Create(monsterInfo->name, levelOffered, false, &save);
    UnitGift::Give(save, unit);
    save.ReportCapturedLumoran(monsterInfo);
}

std::string Trade::OfferMonster::GetTitle() const {
    return monsterInfo == nullptr ? "???" : WithLevel(monsterInfo->GetLocalizedName(), levelOffered);
}

std::string Trade::OfferMonster::GetWish(const SaveData& save) const {
    const DatabaseMonsters::Entry* newcomer = monsterInfo == nullptr ? nullptr : WhoMovedIn(monsterInfo, save.custom);
    if (newcomer == monsterInfo) return GetTitle();
    const std::string both = fmt::format("{} / {}", monsterInfo->GetLocalizedName(), newcomer->GetLocalizedName());
    return WithLevel(both, levelOffered);
}

std::string Trade::OfferMonster::WithLevel(std::string_view name, int32_t level) {
    // The wording comes from the game's texts, where "[value]" marks the place of the number.
    const std::string text = Text::Replace(GameStrings::Get("ui/team", LevelLine), "[value]", std::to_string(level));
    return fmt::format("{} ({})", name, text);
}

std::shared_ptr<Unit> Trade::OfferMonster::FindUnitToOfferFromPlayerParty(
    const std::vector<std::shared_ptr<Unit>>& party, const SaveData& save) const {
    std::shared_ptr<Unit> weakest;
    if (monsterInfo == nullptr) return weakest;
    // Looked up once for the whole party. Outside a shuffled story this is the wanted species
    // again, and both comparisons below ask the same.
    const DatabaseMonsters::Entry* newcomer = WhoMovedIn(monsterInfo, save.custom);
    for (const std::shared_ptr<Unit>& unit : party) {
        const DatabaseMonsters::Entry* species = unit->GetData();
        const bool isWanted = (species == monsterInfo || species == newcomer) && unit->level >= levelOffered &&
                              !unit->IsPermanentlyFainted(&save);
        // Of equal levels the one further ahead in the party is taken, as only a lower level
        // replaces it. If level 7 is asked, a party of fitting creatures at 12, 5, 9 and 9 gives
        // the first 9: the 5 is below the least, and the second 9 isn't lower.
        if (isWanted && (weakest == nullptr || unit->level < weakest->level)) weakest = unit;
    }
    return weakest;
}
