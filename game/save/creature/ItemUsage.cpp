/*
 * Finds out what an item does to one creature, and does it. The item's id is looked up in fixed
 * tables: a cure names the effect that it heals, any other use pairs a condition with an action.
 * ApplyItem checks the condition through DoesUnitNeedItem before it runs the action, so the
 * actions themselves don't ask again whether the creature is alive or below the level cap.
 */
#include "game/save/creature/ItemUsage.h"

#include <algorithm>
#include <array>

#include "game/data/BattleEffects.h"
#include "game/save/Amounts.h"
#include "game/save/creature/ItemKinds.h"
#include "game/save/creature/Unit.h"
#include "game/save/SaveData.h"

namespace {

using Item = DatabaseItems::Entry;

// What a kind of item asks of a creature, and what it does to one that fulfils it.
struct Use {
    std::string_view id;
    bool (*isNeeded)(Unit& unit, const SaveData* game);
    void (*apply)(Unit& unit, const Item& item, const SaveData* game);
};

// A fainted creature is left out, as only a revive may bring it back. The unit can't be const
// because GetHP may cut the field.
bool NeedsHP(Unit& unit, const SaveData*) {
    return unit.GetHP() > 0 && unit.GetHP() < unit.GetMaxHP();
}

bool NeedsSTA(Unit& unit, const SaveData*) {
    return unit.GetHP() > 0 && unit.GetSTA() < unit.GetMaxSTA();
}

bool NeedsAny(Unit& unit, const SaveData* game) {
    return NeedsHP(unit, game) || NeedsSTA(unit, game);
}

// Without a game no fainting is final, so whoever has no HP can be revived.
bool CanBeRevived(Unit& unit, const SaveData* game) {
    return unit.GetHP() <= 0 && !unit.IsPermanentlyFainted(game);
}

bool CanGrow(Unit& unit, const SaveData* game) {
    return game != nullptr && unit.level < game->GetLevelCap();
}

void GiveHP(Unit& unit, const Item& item, const SaveData*) {
    // Medicine does nothing for a creature with the effect "Sick".
    if (unit.battleStatus.Has(BattleEffects::Sick)) return;
    // Starts from GetHP, which has already cut the field to the present maximum. With 90 of 100
    // HP, a potion worth 20 ends at 100.
    unit.hp = std::min(Amounts::Add(unit.GetHP(), ItemKinds::EffectValue(item, 0)), unit.GetMaxHP());
}

void AddSTA(Unit& unit, int32_t amount) {
    unit.sta = std::min(Amounts::Add(unit.GetSTA(), amount), unit.GetMaxSTA());
}

void GiveSTA(Unit& unit, const Item& item, const SaveData*) {
    AddSTA(unit, ItemKinds::EffectValue(item, 0));
}

// The first effect value is for HP, the second for STA. On a sick creature GiveHP returns early,
// but the STA are still given.
void GiveBoth(Unit& unit, const Item& item, const SaveData* game) {
    GiveHP(unit, item, game);
    AddSTA(unit, ItemKinds::EffectValue(item, 1));
}

void Revive(Unit& unit, const Item& item, const SaveData*) {
    unit.hp = std::min(ItemKinds::EffectValue(item, 0), unit.GetMaxHP());
}

void Grow(Unit& unit, const Item&, const SaveData* game) {
    unit.ChangeLevel(unit.level + 1, game, false, false);
    // Experience counts from the last level, so what was gathered towards this one is dropped.
    unit.exp = 0;
}

// Medicine comes in four sizes.
constexpr std::array<std::string_view, 4> Sizes = {"", "-super", "-ultra", "-max"};
constexpr Use Medicine[] = {
    {"potion", NeedsHP, GiveHP},
    {"ether", NeedsSTA, GiveSTA},
    {"elixir", NeedsAny, GiveBoth},
    {"revive", CanBeRevived, Revive},
};
constexpr Use Berry = {"special-berry-growth", CanGrow, Grow};

// Each heals one effect: the primary one, or all secondary ones together with it.
struct Cure {
    std::string_view id;
    EffectType effect;
};
constexpr Cure Cures[] = {
    {"anti-poison", BattleEffects::Poison},     {"anti-sleep", BattleEffects::Sleep},
    {"anti-burn", BattleEffects::Burn},         {"anti-freeze", BattleEffects::Freeze},
    {"anti-paralyze", BattleEffects::Paralyze}, {"anti-demotivated", BattleEffects::Demotivated},
    {"anti-bind", BattleEffects::Bind},         {"anti-confusion", BattleEffects::Confusion},
};

// Hands out pointers into the constant tables, or null for an item without a use here. Callers may
// therefore compare the result with the address of Berry.
const Use* FindUse(const Item& item) {
    if (ItemKinds::IsCalled(item, Berry.id)) return &Berry;
    for (const Use& use : Medicine) {
        // Cheap test first: the full ids below are only put together for an item that starts like
        // this one.
        if (!ItemKinds::HasPrefix(item, use.id)) continue;
        const auto isSize = [&](std::string_view size) {
            return ItemKinds::IsCalled(item, std::string(use.id).append(size));
        };
        // The prefix alone isn't enough. "elixir-max" is "elixir" with a known size and matches,
        // while "elixir-large" has the prefix but no size from the list, and is no medicine.
        if (std::ranges::any_of(Sizes, isSize)) return &use;
    }
    return nullptr;
}

const Cure* FindCure(const Item& item) {
    const auto found =
        std::ranges::find_if(Cures, [&](const Cure& cure) { return ItemKinds::IsCalled(item, cure.id); });
    return found == std::end(Cures) ? nullptr : found;
}

}  // namespace

bool ItemUsage::DoesUnitNeedItem(Unit& unit, const Item& item, const SaveData* game) {
    // A cure only asks for its effect; HP play no part, unlike with potions and ethers.
    if (const Cure* cure = FindCure(item)) return unit.battleStatus.Has(cure->effect);
    const Use* use = FindUse(item);
    return use != nullptr && use->isNeeded(unit, game);
}

bool ItemUsage::EndsGrowingUp(const Unit& unit, const Item& item, const SaveData* game) {
    const DatabaseMonsters::Entry* species = unit.GetData();
    // With a cap of 50, a berry at level 49 gives 49 + 1 = 50, the last level, after which no
    // battle can raise it any more. Species without a further stage have nothing to lose.
    return FindUse(item) == &Berry && species != nullptr && species->evolution.target != nullptr &&
           unit.level + 1 >= SaveData::LevelCapOf(game);
}

bool ItemUsage::IsLostOnSick(Unit& unit, const Item& item) {
    const Use* use = FindUse(item);
    // The kind of medicine is told by its action, so a new one that gives HP through another
    // function has to be added here. NeedsHP ignores its game, hence the null.
    return use != nullptr && (use->apply == GiveHP || use->apply == GiveBoth) && NeedsHP(unit, nullptr) &&
           unit.battleStatus.Has(BattleEffects::Sick);
}

void ItemUsage::ApplyItem(Unit& unit, const Item& item, bool consume, SaveData* game) {
    if (consume && game) game->inventory.Consume(item.id, 1);
    // Comes after the item is taken from the bag, and guards everything below: each action relies
    // on its condition being met.
    if (!DoesUnitNeedItem(unit, item, game)) return;
    if (const Cure* cure = FindCure(item)) {
        cure->effect.IsPrimary() ? unit.battleStatus.RemovePrimaryEffect() : unit.battleStatus.RemoveSecondaryEffects();
    } else {
        // Can't be null here: the item is needed and is no cure, so DoesUnitNeedItem has found a
        // use for it.
        FindUse(item)->apply(unit, item, game);
    }
}
