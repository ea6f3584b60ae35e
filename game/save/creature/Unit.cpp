/*
 * Builds creatures and keeps their numbers in step. RecalculateInternalStats derives the raw
 * maxima and stats from species and level, and has to run again when either changes. The getters
 * add cores and super charge anew at each call, so a change of cores needs no such step. Restoring
 * and healing in all their forms end in Refill, which also clears the battle status. Names follow
 * the language through GetPlainNickname, which checks them again once the texts have changed.
 */
#include "game/save/creature/Unit.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/core/Text.h"
#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/core/Markup.h"
#include "game/data/BattleEffects.h"
#include "game/save/SaveData.h"

namespace {

constexpr std::string_view FallbackSpecies = "zirezu";
constexpr int32_t HighestLevel = 999;
constexpr int32_t LongestNickname = 14;
constexpr int32_t MostHarmony = 100;

// A stat made of whole numbers, cut toward zero.
int32_t Whole(float value) {
    return static_cast<int32_t>(value);
}

int32_t WithinCap(int32_t level, const SaveData* game) {
    // May give 0, which RecalculateInternalStats then raises to 1.
    return std::clamp(level, 0, SaveData::LevelCapOf(game));
}

int32_t PartOf(int32_t whole, float fraction) {
    return Numbers::Truncate(static_cast<float>(whole) * fraction);
}

int32_t Modified(int32_t value, [[maybe_unused]] float modifier) {
    if constexpr (Configuration::USE_LEGACY_STAT_PERCENTAGE_MODIFIERS) {
        // The default of -1 means that there is no modifier, and 0 is treated alike.
        if (modifier > 0) return PartOf(value, modifier);
    }
    return value;
}

bool IsWithin(int32_t value, int32_t most) {
    // Legacy modifiers can push a maximum below the raw one: 0.5 turns 100 into 50. The raw value
    // then proves nothing, so the short cut is off with them.
    return !Configuration::USE_LEGACY_STAT_PERCENTAGE_MODIFIERS && value >= 0 && value <= most;
}

// Not above what is possible with cores, nor below what is possible without.
void Lower(int32_t& value, int32_t total, int32_t raw) {
    // Only ever lowers. With 100 raw and 120 with cores, 130 becomes 120 and 50 stays 50.
    value = std::min(value, std::max(total, raw));
}

}  // namespace

UnitPtr Unit::Create(std::string_view species, int32_t level, bool cosmic, const SaveData* game) {
    const DatabaseMonsters::Entry* data = DatabaseMonsters::GetEntry(species);
    if (data == nullptr) {
        Log::Error("Failed to generate '{}' - defaulting to Zirezu", species);
        species = FallbackSpecies;
        data = DatabaseMonsters::GetEntry(species);
    }
    auto unit = std::make_shared<Unit>();
    unit->name = species;
    unit->level = WithinCap(level, game);
    unit->RecalculateInternalStats();
    // Has to follow the recalculation, as the maxima of a new creature are 0 until then.
    unit->hp = unit->GetMaxHP();
    unit->sta = unit->GetMaxSTA();
    unit->cosmic = cosmic;
    // Even the fallback species may be missing from the data; the creature then has no skills and
    // its maxima stay 0. The level is read after the recalculation, which may have corrected it.
    if (data) unit->skills = data->GetRandomSkills(unit->level, MostSkills, SaveData::RulesOf(game));
    unit->ResetNickname();
    return unit;
}

UnitPtr Unit::Duplicate(const Unit& source, bool includeBattleStatus, const SaveData* game) {
    auto copy = std::make_shared<Unit>(source);
    copy->level = WithinCap(source.level, game);
    copy->RecalculateInternalStats();
    // The recalculation may have cut these for a lower level, so the source's own values are put
    // back. GetHP and GetSTA cut them when they are next asked for.
    copy->hp = source.hp;
    copy->sta = source.sta;
    copy->exp = source.exp;
    if (!includeBattleStatus) copy->battleStatus.Clear();
    if constexpr (!Configuration::USE_LEGACY_STAT_PERCENTAGE_MODIFIERS) {
        copy->_hpPercentageModifier = -1;
        copy->_staminaPercentageModifier = -1;
    }
    return copy;
}

std::string Unit::GetLocalizedDisplayNameFromBaseData() const {
    const DatabaseMonsters::Entry* data = GetData();
    std::string shown = data ? data->GetLocalizedName() : "";
    return shown.empty() || shown == GameStrings::MissingText ? name : shown;
}

void Unit::ResetNickname() {
    nickname = Text::Upper(GameStrings::WithoutDebugColor(GetLocalizedDisplayNameFromBaseData()));
    namedIn_ = GameStrings::updateFlag;
}

const std::string& Unit::GetPlainNickname() {
    // The exchange notes the present texts and tells at once whether they differ from those last
    // seen, so the check runs once per change. A nickname that the species has been called is
    // dropped and made anew below; any other counts as typed and stays.
    if (std::exchange(namedIn_, GameStrings::updateFlag) != GameStrings::updateFlag) {
        const DatabaseMonsters::Entry* data = GetData();
        if (data && data->HasBeenCalled(nickname)) nickname.clear();
    }
    if (nickname.empty()) ResetNickname();
    return nickname;
}

std::string Unit::GetNickname() {
    return Markup::Escape(GetPlainNickname());
}

bool Unit::SetNickname(std::string_view typed) {
    const std::string text = Markup::Unescape(typed);
    // Measured after unescaping, so markup doesn't use up letters. A refused name leaves the old
    // one in place.
    if (text.empty() || Text::Utf16Length(text) > LongestNickname) return false;
    nickname = text;
    return true;
}

void Unit::RecalculateInternalStats() {
    if (level > HighestLevel) {
        Log::Info("[UNIT] Unit level higher than 999. Resetting.");
        level = HighestLevel;
    } else if (level < 1) {
        Log::Info("[UNIT] Unit level lower than 1. Resetting.");
        level = 1;
    }
    nextEXP = ComputeExperienceNeededAtLevel(level);
    exp = std::max(exp, 0);
    const DatabaseMonsters::Entry* data = GetData();
    // An unknown species keeps the stats that it has; only level and experience are put right.
    if (data == nullptr) return;

    // Single precision in exactly this order: every machine has to get the same numbers.
    const auto steps = static_cast<float>(level);
    const auto base = [](int32_t stat) { return static_cast<float>(stat); };
    // Base 100 at level 10: 40 + 17.5 = 57.5, cut to 57, and 10 on top make 67.
    maxHP = std::max(10, Whole(base(data->baseHP) * 0.04f * steps + steps * 1.75f) + 10);
    // Nothing up to tier 1, then 20 for each further tier: tier 3 gives 60 - 20 = 40.
    const int32_t tierBonus = std::max(0, 20 * data->GetTierNumber() - 20);
    maxSTA = std::max(100, tierBonus + Whole(base(data->baseSTA) * 0.025f * steps) + 100);
    // Base 100 at level 10: (175 + 30) * 2.2 * 10 / 100 = 45.1, cut to 45, and 7 on top make 52.
    attack = std::max(7, Whole((base(data->baseATK) * 1.75f + 30.0f) * 2.2f * steps / 100.0f) + 7);
    defense = std::max(3, Whole((base(data->baseDEF) * 1.75f + 30.0f) * 1.7f * steps / 100.0f) + 3);
    speed = base(std::max(10, Whole(base(data->baseSPD) * 0.045f * steps + steps * 1.1f) + 10));
    // Must come last, since GetMaxHP builds on the new maxHP.
    Lower(hp, GetMaxHP(), maxHP);
    Lower(sta, GetMaxSTA(), maxSTA);
}

CoreUsage::StatChanges Unit::GetCoreStatChanges() const {
    CoreUsage::StatChanges sum;
    // Every core is measured against the raw stats and not against the sum so far: two cores of 10
    // percent on 100 HP give 20, not 21.
    for (const DatabaseItems::Entry* core : cores) sum.Combine(CoreUsage::GetStatChanges(*this, core));
    return sum;
}

int32_t Unit::GetMaxHP() const {
    return Modified(maxHP + GetHPBonusFromCores(), _hpPercentageModifier);
}

int32_t Unit::GetMaxSTA() const {
    return Modified(maxSTA + GetSTABonusFromCores(), _staminaPercentageModifier);
}

// Cores only ever add to what a creature has: whoever isn't above his own needn't ask them.
int32_t Unit::GetHP() {
    if (IsWithin(hp, maxHP)) return hp;
    return hp = std::max(std::min(hp, GetMaxHP()), 0);
}

int32_t Unit::GetSTA() {
    if (IsWithin(sta, maxSTA)) return sta;
    return sta = std::max(std::min(sta, GetMaxSTA()), 0);
}

float Unit::GetSuperChargeMultiplier() {
    const BattleStatus::Effect* effect = battleStatus.Find(BattleEffects::SuperCharge);
    if (effect == nullptr || effect->value <= 0) return 0;
    // 0.3 for each point up to three: 2 gives 0.6, and 3 or more give 0.9.
    return static_cast<float>(std::min(effect->value, 3)) * 0.3f;
}

int32_t Unit::GetATK() {
    const int32_t total = attack + GetATKBonusFromCores();
    // The charge also raises what the cores add: 90 attack and 10 from cores at a charge of 1 make
    // 100 + 30 = 130.
    return total + PartOf(total, GetSuperChargeMultiplier());
}

int32_t Unit::GetDEF() {
    const int32_t total = defense + GetDEFBonusFromCores();
    return total + PartOf(total, GetSuperChargeMultiplier());
}

float Unit::GetSPD() {
    const float total = speed + GetSPDBonusFromCores();
    return total + GetSuperChargeMultiplier() * total;
}

const DatabaseItems::Entry* Unit::GetCore(int32_t index) const {
    return index >= 0 && index < static_cast<int32_t>(cores.size()) ? cores[index] : nullptr;
}

void Unit::EquipCore(const DatabaseItems::Entry* core, int32_t index) {
    if (index < 0 || index >= MostCores) return;
    // Slots that are skipped stay empty: index 2 on a creature without cores gives two nulls and
    // then the core. Whoever walks the cores has to expect null.
    if (index >= static_cast<int32_t>(cores.size())) cores.resize(index + 1, nullptr);
    cores[index] = core;
}

void Unit::RemoveAllCores(Inventory* bag) {
    for (const DatabaseItems::Entry* core : cores) {
        if (bag) bag->AddItem(core, 1);
    }
    cores.clear();
}

bool Unit::IsPermanentlyFainted(const SaveData* owner) {
    return owner != nullptr && GetHP() <= 0 && owner->custom.ShouldPermanentlyFaintLumoran();
}

void Unit::Refill(bool ignoreCustomMode, const SaveData* game, int32_t newHP, int32_t newSTA) {
    // Has to be asked before hp is overwritten, because the answer depends on the present HP.
    const bool staysDown = !ignoreCustomMode && IsPermanentlyFainted(game);
    hp = staysDown ? 0 : newHP;
    sta = staysDown ? 0 : newSTA;
    battleStatus.Clear();
}

void Unit::Restore(bool ignoreCustomMode, const SaveData* game) {
    Refill(ignoreCustomMode, game, GetMaxHP(), GetMaxSTA());
}

void Unit::PartiallyRestore(float fraction, bool ignoreCustomMode, const SaveData* game) {
    // Written this way round so that NaN, too, restores fully.
    if (!(fraction > 0)) return Restore(false, game);
    // At least 1, so that a small part doesn't leave the creature fainted: 0.01 of 50 HP is 0.5
    // and becomes 1.
    Refill(ignoreCustomMode, game, std::max(PartOf(GetMaxHP(), fraction), 1),
           std::max(PartOf(GetMaxSTA(), fraction), 1));
}

void Unit::PartiallyHeal(float fraction, bool ignoreCustomMode, const SaveData* game) {
    if (!(fraction > 0)) return Restore(false, game);
    const auto heal = [fraction](int32_t value, int32_t most) {
        // 80 of 100 healed by 0.5 is 80 + 50, cut to 100. The inner limit keeps the part within
        // the maximum when the fraction is above 1, and the 1 at the end lifts a fainted creature.
        return std::max(std::min(value + std::min(PartOf(most, fraction), most), most), 1);
    };
    Refill(ignoreCustomMode, game, heal(hp, GetMaxHP()), heal(sta, GetMaxSTA()));
}

int32_t Unit::GetHarmony() {
    // The field is public and can hold up to 255, so it is cut here as well as in SetHarmony.
    harmony = std::min<uint8_t>(harmony, MostHarmony);
    return harmony;
}

void Unit::SetHarmony(int32_t value) {
    // Clamped before the cast, as 300 would otherwise wrap round to 44.
    harmony = static_cast<uint8_t>(std::clamp(value, 0, MostHarmony));
}

// Compares the fields as they are stored, without cutting HP or STA first. Skills, cores and
// battle status don't count.
std::pair<bool, std::vector<std::string>> Unit::Equivalent(const Unit& first, const Unit& second) {
    std::vector<std::string> differences;
    const auto compare = [&](auto Unit::*field, const char* label) {
        if (first.*field != second.*field) differences.push_back(std::string("UNIT - ") + label);
    };
    compare(&Unit::name, "NAME");
    compare(&Unit::nickname, "NICKNAME");
    compare(&Unit::level, "LEVEL");
    compare(&Unit::hp, "HP");
    compare(&Unit::maxHP, "MAX HP");
    compare(&Unit::sta, "STA");
    compare(&Unit::maxSTA, "MAX STA");
    compare(&Unit::attack, "ATTACK");
    compare(&Unit::defense, "DEFENSE");
    compare(&Unit::speed, "SPEED");
    compare(&Unit::exp, "EXP");
    compare(&Unit::nextEXP, "NEXT EXP");
    compare(&Unit::cosmic, "COSMIC");
    compare(&Unit::harmony, "HARMONY");
    // Values in braces are evaluated from left to right, so empty() is asked before the list is
    // moved away.
    return {differences.empty(), std::move(differences)};
}
