/*
 * Applies the abyss's special rules to units and parties, choosing by the map id in the current
 * save. Wild creatures get extra cores, the party is burnt or loses health on the way through the
 * cave, and the battle in the hall at its end can be eased after a defeat. The rules change the
 * units directly, so those for a battle must run before it is initialized. Only the damage per
 * step keeps state of its own, a flag that flips with each call.
 */
#include "game/overworld/battles/AbyssalRules.h"

#include <algorithm>
#include <utility>

#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "game/battle/rules/SpecialMaps.h"
#include "game/save/SaveData.h"

namespace {

// Both ends belong to the cave, so the hall, 514, is its last map. It is spared the burn but not
// the damage per step.
constexpr int32_t FirstOfCave = 510, ScaldursHall = 514;
constexpr int32_t LesserVitalityUpTo = 60, ImmunityUpTo = 30;  // of a roll from 0 to 99
constexpr float SafeShare = 0.25f, SafeHP = 10;                // the heat takes nobody below these
constexpr float HelpingHeal = 0.5f;

bool IsInTheCave() {
    return SaveData::current->mapID >= FirstOfCave && SaveData::current->mapID <= ScaldursHall;
}

bool RollsAtMost(int32_t limit) {
    // The limit itself counts: with 30, the rolls 0 to 30 succeed.
    return Random::Rules().Int(0, 100) <= limit;
}

void AddCore(Unit& unit, std::string_view id) {
    // The number of cores so far is the index of the next one, so calls append in order. An id
    // without an entry adds nothing.
    if (const auto* core = DatabaseItems::GetEntry(id)) unit.EquipCore(core, static_cast<int32_t>(unit.cores.size()));
}

void WeakenVitality(Unit& boss) {
    // Matches by the start of the id, whatever strength follows, and passes over empty slots.
    const auto core = std::ranges::find_if(
        boss.cores, [](const auto* core) { return core != nullptr && core->id.starts_with("core-vitality-boss"); });
    const DatabaseItems::Entry* weaker = DatabaseItems::GetEntry("core-vitality-boss-500");
    if (core == boss.cores.end() || weaker == nullptr) return;
    *core = weaker;
    Log::Info("Replacing boss vitality Core for Scaldur from 600 to 500.");
}

}  // namespace

void AbyssalRules::EquipWildAbyssalEncounterWithCores(Unit& unit) {
    if (!SpecialMaps::IsInTheAbyss(*SaveData::current)) return;
    if (unit.GetData() != nullptr && unit.GetData()->IsUnique()) {
        AddCore(unit, "core-vitality-boss-200");
        AddCore(unit, "core-stamina-boss-100");
        AddCore(unit, "core-destruction-max");
    } else {
        AddCore(unit, RollsAtMost(LesserVitalityUpTo) ? "core-vitality-boss-75" : "core-vitality-boss-100");
        AddCore(unit, "core-stamina-boss-100");
        if (RollsAtMost(ImmunityUpTo)) AddCore(unit, "core-immunity-max");
    }
    AddCore(unit, "core-destruction-max");
    // Comes last, so that the unit is restored with its new cores already on.
    unit.Restore(true);
}

void AbyssalRules::InflictScaldurCaveBurnEffectOnParty() {
    if (!IsInTheCave() || SaveData::current->mapID == ScaldursHall) return;
    for (const UnitPtr& unit : SaveData::current->party.units) {
        unit->battleStatus.ApplyEffect(std::make_shared<BattleStatus::Effect>("burn", -1));
    }
}

void AbyssalRules::PrepareForScaldur(const DatabaseTamers::Entry& tamer, Party& enemyParty) {
    if (SaveData::current->mapID != ScaldursHall) return;
    SaveData& save = *SaveData::current;
    save.party.ClearBattleStatusForAllUnits();
    // The statuses above are cleared for any tamer in the hall; the help from here on needs an
    // earlier loss. The check for an empty party also guards the front() below.
    if (!save.HasLostAgainstScaldur() || tamer.id == "abyssal-xanders" || enemyParty.units.empty()) return;
    for (const UnitPtr& unit : save.party.units) unit->PartiallyHeal(HelpingHeal, false);
    WeakenVitality(*enemyParty.units.front());
}

void AbyssalRules::PerformAbyssalPartyDamageFromScaldurCaveIfPossible() {
    // Takes the old value and flips the flag even outside the cave. The first call may hurt, the
    // second does not.
    const bool hurts = std::exchange(_abyssalScaldurCaveShouldHurtNextStep, !_abyssalScaldurCaveShouldHurtNextStep);
    if (!hurts || !IsInTheCave()) return;
    for (const UnitPtr& unit : SaveData::current->party.units) {
        // With 101 at most, the floor is 25.25: 26 drops to 25, and 25 is left alone. With 20 at
        // most, a quarter would be 5, so the floor is 10.
        const float safe = std::max(SafeShare * static_cast<float>(unit->GetMaxHP()), SafeHP);
        const auto hp = static_cast<float>(unit->GetHP());
        if (safe < hp) unit->hp = static_cast<int32_t>(std::max(safe, hp - 1));
    }
}
