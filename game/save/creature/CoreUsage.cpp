/*
 * Turns the cores in a creature's slots into numbers: bonuses to its stats, more experience and
 * coins, synergy and immunity. A core's first effect value is its percentage. Stat changes are
 * worked out for one core at a time and added up by the caller with Combine, while the other
 * queries go through SumOver, which skips empty slots and cores of other kinds. Creature and cores
 * are only read.
 */
#include "game/save/creature/CoreUsage.h"

#include <algorithm>

#include "engine/core/Numbers.h"
#include "game/save/creature/ItemKinds.h"
#include "game/save/creature/Unit.h"

namespace {

using CoreKind = DatabaseItems::Entry::CoreKind;

// A core's strength in percent.
int32_t StrengthOf(const DatabaseItems::Entry& core) {
    return ItemKinds::EffectValue(core, 0);
}

float PartOf(const DatabaseItems::Entry& core, int32_t whole) {
    return static_cast<float>(StrengthOf(core)) / 100.0f * static_cast<float>(whole);
}

int32_t BonusOn(const DatabaseItems::Entry& core, int32_t stat) {
    // At least 1, however weak the core or low the stat: 5 percent of 10 is 0.5, and still gives
    // 1.
    return std::max(1, Numbers::Truncate(PartOf(core, stat)));
}

// What all cores of one kind come to.
template <class Share>
int32_t SumOver(const Unit& unit, CoreKind kind, Share share) {
    int32_t sum = 0;
    for (const DatabaseItems::Entry* core : unit.cores) {
        if (core != nullptr && core->coreKind == kind) sum += share(*core);
    }
    return sum;
}

// Each core gives at least a little.
int32_t SumOfParts(const Unit& unit, CoreKind kind, int32_t whole) {
    return SumOver(unit, kind, [whole](const DatabaseItems::Entry& core) {
        // The minimum of 2 holds for each core, not for the sum: two cores of 10 percent on 5
        // coins give 2 + 2 = 4. Even a whole of 0 brings 2 per core.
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

CoreUsage::StatChanges CoreUsage::GetStatChanges(const Unit& unit, const DatabaseItems::Entry* core) {
    StatChanges changes;
    if (core == nullptr) return changes;
    // Takes the raw field and not GetMaxHP, which itself asks for the bonuses from cores and would
    // call back here without end.
    if (core->coreKind == CoreKind::Vitality) changes.HP = BonusOn(*core, unit.maxHP);
    if (core->coreKind == CoreKind::Stamina) changes.STA = BonusOn(*core, unit.maxSTA);
    if (core->coreKind == CoreKind::Destruction) changes.ATK = BonusOn(*core, unit.attack);
    if (core->coreKind == CoreKind::Protection) changes.DEF = BonusOn(*core, unit.defense);
    return changes;
}

int32_t CoreUsage::GetSynergyValue(const Unit& unit) {
    return SumOver(unit, CoreKind::Synergy, StrengthOf);
}

int32_t CoreUsage::ComputeExperienceReceived(const Unit& unit, int32_t baseExperience) {
    return baseExperience + SumOfParts(unit, CoreKind::Experience, baseExperience);
}

int32_t CoreUsage::ComputeExtraCoinsReceived(const Unit& unit, int32_t baseCoins) {
    return SumOfParts(unit, CoreKind::Greed, baseCoins);
}

int32_t CoreUsage::ComputeStatusEffectImmunity(const Unit& unit) {
    return SumOver(unit, CoreKind::Immunity, StrengthOf);
}
