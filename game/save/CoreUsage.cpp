/*
 * Works out what the cores worn by a unit add to its stats, experience, coins and immunity. The
 * kind of a core is told by the prefix of its id, its strength is a percentage, and cores of one
 * kind add up.
 */
#include "CoreUsage.h"

#include <algorithm>

#include "ItemKinds.h"
#include "Numbers.h"
#include "Unit.h"

namespace {

// A core's strength in percent.
int32_t StrengthOf(const DatabaseItems::Entry& core) {
    return ItemKinds::EffectValue(core, 0);
}

float PartOf(const DatabaseItems::Entry& core, int32_t whole) {
    // Calculated in floats, since 15 / 100 in integers would be 0; 15 percent of 40 gives 6.
    return static_cast<float>(StrengthOf(core)) / 100.0f * static_cast<float>(whole);
}

int32_t BonusOn(const DatabaseItems::Entry& core, int32_t stat) {
    // 5 percent of 10 is 0.5, which is cut to 0 and then raised to 1.
    return std::max(1, Numbers::Truncate(PartOf(core, stat)));
}

// What all cores of one kind come to.
template <class Share>
int32_t SumOver(const Unit& unit, std::string_view kind, Share share) {
    int32_t sum = 0;
    for (const DatabaseItems::Entry* core : unit.cores) {
        // Empty places are skipped, and without a matching core the sum is 0.
        if (core != nullptr && ItemKinds::HasPrefix(*core, kind)) sum += share(*core);
    }
    return sum;
}

// Each core gives at least a little.
int32_t SumOfParts(const Unit& unit, std::string_view kind, int32_t whole) {
    return SumOver(unit, kind, [whole](const DatabaseItems::Entry& core) {
        // The minimum of 2 holds for each core: two cores of 10 percent on 12 give 2 + 2, not 1 +
        // 1.
        return Numbers::Truncate(std::max(2.0f, PartOf(core, whole)));
    });
}

}  // namespace

void CoreUsage::StatChanges::Combine(const StatChanges& other) {
    HP += other.HP;
    STA += other.STA;
    ATK += other.ATK;
    DEF += other.DEF;
    SPD += other.SPD;
}

// Looks at one core alone; the changes of several are added with Combine.
CoreUsage::StatChanges CoreUsage::GetStatChanges(const Unit& unit, const DatabaseItems::Entry* core) {
    StatChanges changes;
    if (core == nullptr) return changes;
    if (ItemKinds::HasPrefix(*core, "core-vitality-")) changes.HP = BonusOn(*core, unit.maxHP);
    if (ItemKinds::HasPrefix(*core, "core-stamina-")) changes.STA = BonusOn(*core, unit.maxSTA);
    if (ItemKinds::HasPrefix(*core, "core-destruction-")) changes.ATK = BonusOn(*core, unit.attack);
    if (ItemKinds::HasPrefix(*core, "core-protection-")) changes.DEF = BonusOn(*core, unit.defense);
    return changes;
}

int32_t CoreUsage::GetSynergyValue(const Unit& unit) {
    return SumOver(unit, "core-synergy-", StrengthOf);
}

int32_t CoreUsage::ComputeExperienceReceived(const Unit& unit, int32_t baseExperience) {
    // Includes the base: two cores of 10 percent turn 50 into 60.
    return baseExperience + SumOfParts(unit, "core-experience-", baseExperience);
}

int32_t CoreUsage::ComputeExtraCoinsReceived(const Unit& unit, int32_t baseCoins) {
    // Returns only the extra coins, without the base.
    return SumOfParts(unit, "core-greed-", baseCoins);
}

int32_t CoreUsage::ComputeStatusEffectImmunity(const Unit& unit) {
    return SumOver(unit, "core-immunity-", StrengthOf);
}
