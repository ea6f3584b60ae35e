/*
 * Works out the chance of a capture as five separate parts: food, trap, weariness, ailments and
 * aids. Compute builds a Quarry, which finds out once what kind of creature is on the field, asks
 * it for the limits and then for each part, and cuts each part to its limit. Sum adds them up.
 * Nothing is rolled or changed here, so the menu can ask as often as it likes with a trap or food
 * that hasn't been thrown yet.
 */
#include "game/battle/rules/CaptureChances.h"

#include <algorithm>

#include "engine/core/Numbers.h"
#include "engine/core/Text.h"
#include "game/battle/rules/SpecialMaps.h"
#include "game/save/creature/ItemKinds.h"
#include "game/save/SaveData.h"

namespace {

using Item = DatabaseItems::Entry;

constexpr std::string_view PerfectFood = "food-perfect";
constexpr std::string_view RegularTrap = "lumotrap-regular";
constexpr std::string_view GoldenTrap = "lumotrap-golden";

// At least 1 is left however small the share: half of 5 gives 2, and 0.35 of 1 gives 1.
int32_t PartOf(int32_t value, float part) {
    return std::max(Numbers::Truncate(static_cast<float>(value) * part), 1);
}

// The creature that is to be caught, and what makes that harder.
class Quarry {
  public:
    // Members are set in the order of their declaration, and species_ needs unit_, while the flags
    // need species_. Without a species the creature is neither unique nor a dragon.
    explicit Quarry(const BattleState& battle)
        : battle_(battle),
          unit_(battle.Fielded(BattleSide::Enemy)),
          species_(unit_.GetData()),
          isUnique_(species_ && species_->IsUnique()),
          isDragon_(species_ && species_->IsDragon()),
          isZurov_(battle.infoScene.is_post_game_capture_zurov),
          isAbyssal_(SpecialMaps::IsInTheAbyss(*battle.game)) {}

    void SetLimits(CaptureChances& chances) const {
        chances.limitFromFood = isAbyssal_ ? 10 : 40;
        chances.limitFromTrap = 100;
        // The first match from the left wins, so a unique dragon gets 10 and not 15.
        chances.limitFromWeary = isZurov_ ? 3 : isAbyssal_ || isUnique_ ? 10 : isDragon_ ? 15 : 20;
        chances.limitFromEffect = isZurov_ ? 2 : isAbyssal_ ? 5 : 10;
        chances.limitFromOther = isZurov_ || isAbyssal_ ? 5 : 100;
    }

    int32_t FromFood(const Item* extraFood) const {
        int32_t sum = 0;
        // Each throw counts in full, so the same liked food thrown twice to an ordinary creature
        // is worth 30 before any sauce.
        for (const Item* food : battle_.foodFedForCapture) sum += WorthOf(*food);
        return sum + (extraFood ? WorthOf(*extraFood) : 0);
    }

    int32_t FromTrap(const Item* trap) const {
        if (trap == nullptr || Text::LowerAscii(trap->category) != "trap") return 0;
        // Asked before anything about the creature, so this trap is worth 100 against all of them.
        if (ItemKinds::IsCalled(*trap, GoldenTrap)) return 100;
        if (isZurov_) return IsForItsElement(*trap) ? 3 : 1;
        // The cuts build on each other, each rounded down: a trap of the right element is worth
        // 35, for a dragon 17, for a unique one 8, and in the abyss 2.
        int32_t value = PlainWorthOf(*trap);
        if (isDragon_) value = PartOf(value, 0.5f);
        if (isUnique_) value = PartOf(value, 0.5f);
        return isAbyssal_ ? PartOf(value, 0.35f) : value;
    }

    int32_t FromWeariness(int32_t limit) const {
        const int32_t hp = unit_.GetHP();
        const int32_t most = unit_.GetMaxHP();
        // Full health is worth nothing. This also keeps a maximum of 0 out of the division below.
        if (hp >= most) return 0;
        const auto whole = static_cast<float>(limit);
        // The share of HP still left is taken off the limit. With a limit of 20 and 20 of 80 HP, 5
        // is taken off and 15 remains; at 0 HP it is the whole limit. Since the part taken off is
        // rounded down, 79 of 80 HP already gives 1.
        return limit - Numbers::Truncate(whole / static_cast<float>(most) * static_cast<float>(hp));
    }

    bool HasAilment() const {
        const BattleStatus& status = unit_.battleStatus;
        // One ailment is enough, and more of them add nothing, as Compute then grants the whole
        // limit.
        return status.GetPrimaryEffect() || std::ranges::any_of(status.GetSecondaryEffects(), [](const auto& effect) {
                   return !effect->IsPositiveSecondary();
               });
    }

    int32_t FromAids() const {
        int32_t sum = 0;
        for (const auto& [id, item] : DatabaseItems::data) {
            const int32_t owned = item.IsWhistle() ? Owned(&item) : 0;
            // Each copy in the bag counts, so two equal whistles give twice the value. A negative
            // effect is taken as 0. The charm below counts once, and just while it is in use.
            if (owned > 0) sum += std::max(WhistleOn(item), 0) * owned;
        }
        const Item* charm = DatabaseItems::GetEntry("special-charm-capture");
        const bool isWorn = charm && battle_.game->IsUsingCaptureCharm();
        return sum + (isWorn ? std::max(ItemKinds::EffectValue(*charm, 0), 0) : 0);
    }

  private:
    int32_t WorthOf(const Item& food) const {
        const bool isPerfect = food.id == PerfectFood;
        if (isZurov_) return isPerfect ? 3 : 1;
        // Perfect food skips taste and the cut for dragons. For the rest the sauce is added after
        // the cuts and so keeps its full value: liked food is worth 15, for a dragon 7, for a
        // unique dragon 2, and then comes the sauce.
        if (isPerfect) return (isUnique_ ? 10 : 30) + Sauce();
        int32_t value = species_ && species_->LikesFood(&food) ? 15 : 5;
        if (isDragon_) value = PartOf(value, 0.5f);
        if (isUnique_) value = std::max(value / 3, 1);
        return value + Sauce();
    }

    int32_t Owned(const Item* item) const { return battle_.game->inventory.GetQuantity(item); }
    int32_t Sauce() const {
        const Item* sauce = DatabaseItems::GetEntry("special-secret-sauce");
        // Grows with the number owned, and counts again for each food thrown because WorthOf adds
        // it every time.
        return sauce ? std::max(ItemKinds::EffectValue(*sauce, 0) * Owned(sauce), 0) : 0;
    }

    // "lumotrap-fire" is made for fire.
    static std::string ElementOf(const Item& trap) {
        const std::vector<std::string> words = Text::Split(Text::LowerAscii(trap.id), '-');
        // An id without a second word, or with one that names no element, gives an empty text;
        // PlainWorthOf takes that as a trap for no element.
        return words.size() > 1 && DatabaseElements::Exists(words[1]) ? words[1] : "";
    }
    bool IsNormal() const { return species_ && species_->element == "normal"; }
    bool IsForItsElement(const Item& trap) const {
        return species_ && !IsNormal() && ElementOf(trap) == species_->element;
    }
    int32_t PlainWorthOf(const Item& trap) const {
        // No trap counts as made for a normal creature, so the regular one gives 10 and any other
        // that gets here 15.
        if (IsNormal()) return ItemKinds::IsCalled(trap, RegularTrap) ? 10 : 15;
        if (ElementOf(trap).empty()) return 10;
        return IsForItsElement(trap) ? 35 : 15;
    }

    int32_t WhistleOn(const Item& whistle) const {
        if (whistle.id == "special-whistle-dragon") return isDragon_ ? ItemKinds::EffectValue(whistle, 0) : 0;
        const DatabaseElements::Entry* element = species_ ? species_->GetElementData() : nullptr;
        return element ? whistle.GetWhistleEffectForElement(*element) : 0;
    }

    const BattleState& battle_;
    Unit& unit_;
    const DatabaseMonsters::Entry* species_;
    bool isUnique_;
    bool isDragon_;
    bool isZurov_;  // the last one of all
    bool isAbyssal_;
};

}  // namespace

int32_t CaptureChances::Sum() const {
    // The parts can reach far more than 100 together, since the limit for a trap alone is 100.
    return std::clamp(fromFood + fromTrap + fromWeary + fromEffect + fromOther, 0, 100);
}

CaptureChances CaptureChances::Compute(const BattleState& battle, const Item* trap, const Item* extraFood) {
    const Quarry quarry(battle);
    CaptureChances chances;
    // Comes before the parts, which are cut to these limits; weariness is even scaled by its own,
    // and an ailment is worth exactly its limit.
    quarry.SetLimits(chances);
    chances.fromFood = std::clamp(quarry.FromFood(extraFood), 0, chances.limitFromFood);
    chances.fromTrap = std::clamp(quarry.FromTrap(trap), 0, chances.limitFromTrap);
    chances.fromWeary = std::clamp(quarry.FromWeariness(chances.limitFromWeary), 0, chances.limitFromWeary);
    chances.fromEffect = quarry.HasAilment() ? chances.limitFromEffect : 0;
    chances.fromOther = std::clamp(quarry.FromAids(), 0, chances.limitFromOther);
    return chances;
}
