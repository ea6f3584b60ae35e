/*
 * Moves a creature through its levels and keeps its stats, name and skills in step with them.
 * ApplyEXP spends experience level by level and only reports that an evolution is due, while
 * ApplyEvolution carries it out. ChangeLevel sets a level outright and can also pick the fitting
 * stage and new skills. Stats depend on species and level, so a change of either has to be
 * followed by RecalculateInternalStats.
 */
#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "game/save/creature/Unit.h"
#include "game/save/SaveData.h"

// How a creature gathers experience, grows, learns and evolves.

namespace {

constexpr int32_t BasicAttack = 45;
constexpr int32_t SecondBasicAttack = 115;

// A level up heals by a quarter.
int32_t Refreshed(int32_t value, int32_t most) {
    // With a maximum of 50, a value of 10 becomes 22.5 and is cut to 22, while 45 would pass the
    // maximum and stops at 50.
    const float healed = static_cast<float>(most) * 0.25f + static_cast<float>(value);
    return std::max(std::min(Numbers::Truncate(healed), most), 0);
}

const DatabaseSkills::Entry* TakeRandom(DatabaseSkills::List& skills) {
    // The list must not be empty, since there would be no entry to pick.
    const auto picked = skills.begin() + Random::Rules().Int(0, static_cast<int32_t>(skills.size()));
    const DatabaseSkills::Entry* skill = *picked;
    skills.erase(picked);
    return skill;
}

void AddUnlessThere(DatabaseSkills::List& skills, int32_t id) {
    const DatabaseSkills::Entry* skill = DatabaseSkills::GetEntry(id);
    if (skill != nullptr && std::ranges::find(skills, skill) == skills.end()) skills.push_back(skill);
}

}  // namespace

// Level 1 needs 5 + 12 = 17, level 2 needs 29 and level 3 needs 41. The step grows after each
// third round, so level 4 comes to 57.35, cut to 57.
int32_t Unit::ComputeExperienceNeededAtLevel(int32_t level) {
    // The curve is a little steeper for everyone who is past the first levels, also in its beginning.
    constexpr int32_t FirstSteepLevel = 9;
    float sum = 5;
    float step = 12;
    for (int32_t i = 1; i <= level; ++i) {
        sum += step;
        if (i % 3 != 0) continue;
        step += 4.35f;
        // This asks for the level wanted, not for i, so from level 9 on the extra growth counts
        // from the third round. Level 9 needs 154 with it and would need 152 without.
        if (level >= FirstSteepLevel) step += 0.25f;
    }
    return static_cast<int32_t>(sum);
}

Unit::ExperienceApplicationResult Unit::ApplyEXP(int32_t amount, const SaveData* game) {
    ExperienceApplicationResult result;
    // Taken before anything changes, so that the result holds the creature as it was.
    result.originalUnitBeforeLevelUp = Duplicate(*this, false, game);
    result.interruptedDueToFaintedState = hp <= 0;
    const DatabaseMonsters::Entry* data = GetData();
    if (hp <= 0 || data == nullptr) return result;

    const auto skilltree = data->GetSkilltree(SaveData::RulesOf(game));
    const int32_t cap = SaveData::LevelCapOf(game);
    // With 10 experience at level 1 and 30 more to give, 7 complete the 17 needed, and the other
    // 23 stay below the 29 of level 2. Whatever is left at the level cap is dropped.
    while (amount > 0 && level < cap) {
        const int32_t needed = ComputeExperienceNeededAtLevel(level);
        const int32_t taken = std::min(needed - exp, amount);
        amount -= taken;
        exp += taken;
        if (exp < needed) break;
        exp = 0;
        ++level;
        ++result.levelUps;
        const auto* learned = skilltree ? skilltree->Find(level) : nullptr;
        if (learned) result.newSkills.push_back(*learned);
    }
    if (result.levelUps == 0) return result;

    // The new maxima have to be known before healing, which adds a quarter of them.
    RecalculateInternalStats();
    hp = Refreshed(hp, GetMaxHP());
    sta = Refreshed(sta, GetMaxSTA());
    const DatabaseMonsters::Entry::Evolution& evolution = data->evolution;
    result.shouldEvolve = evolution.target != nullptr && evolution.level > 0 && level >= evolution.level;
    return result;
}

void Unit::ChangeLevel(int32_t newLevel, const SaveData* game, bool forceNewSkills, bool revertEvolution) {
    level = std::min(std::max(newLevel, 1), SaveData::LevelCapOf(game));
    if (revertEvolution) RevertEvolutionStageToMatchCurrentLevel();
    // Needed even after the stage was matched, because that call returns early, without new stats,
    // when the stage stays the same.
    RecalculateInternalStats();
    // Part of the way to the next level is done.
    exp = level > 1 ? ComputeExperienceNeededAtLevel(level - 1) : 0;
    const DatabaseMonsters::Entry* data = GetData();
    if (forceNewSkills && data) skills = data->GetRandomSkills(level, MostSkills, SaveData::RulesOf(game));
}

bool Unit::ApplyEvolution() {
    const DatabaseMonsters::Entry* data = GetData();
    const DatabaseMonsters::Entry* target = data ? data->evolution.target : nullptr;
    if (target == nullptr) return false;
    // Asked before the name changes, because afterwards the old species name would pass for a
    // nickname of its own. Capitals make no difference.
    const bool hasOwnNickname = Text::Upper(GetNickname()) != Text::Upper(GetLocalizedDisplayNameFromBaseData());
    name = target->name;
    if (!hasOwnNickname) ResetNickname();
    RecalculateInternalStats();
    return true;
}

void Unit::RevertEvolutionStageToMatchCurrentLevel() {
    constexpr int MostStages = 10;
    const DatabaseMonsters::Entry* data = GetData();
    const DatabaseMonsters::Entry* stage = data ? data->GetBaseMonster() : nullptr;
    if (stage == nullptr) return;
    // Begins at the base and walks up, so a creature can also move forward. With evolutions at
    // levels 15 and 30, level 20 stops at the second stage. MostStages ends a chain that leads
    // back to itself.
    for (int i = 0; i < MostStages && stage->evolution.target && level >= stage->evolution.level; ++i) {
        stage = stage->evolution.target;
    }
    if (stage == data) return;
    name = stage->name;
    // Unlike in ApplyEvolution, a nickname of its own is given up too.
    ResetNickname();
    RecalculateInternalStats();
}

void Unit::SetupRandomSkills(int32_t minimumDamagingSkills, const SaveData* game) {
    const DatabaseMonsters::Entry* data = GetData();
    DatabaseSkills::List others =
        data ? data->GetAllPossibleSkills(level, SaveData::RulesOf(game)) : DatabaseSkills::List();
    DatabaseSkills::List damaging;
    std::ranges::copy_if(others, std::back_inserter(damaging), &DatabaseSkills::Entry::IsDamagingSkill);
    if (static_cast<int32_t>(damaging.size()) < minimumDamagingSkills) {
        AddUnlessThere(damaging, BasicAttack);
        AddUnlessThere(damaging, SecondBasicAttack);
    }
    // No skill may stand in both lists, or it could be drawn twice.
    std::erase_if(others, [&](const auto* skill) { return std::ranges::find(damaging, skill) != damaging.end(); });

    skills.clear();
    for (int32_t i = 0; i < minimumDamagingSkills && !damaging.empty(); ++i) skills.push_back(TakeRandom(damaging)->id);
    // Damaging skills that were not drawn join the rest, so the free places can still go to them.
    others.insert(others.end(), damaging.begin(), damaging.end());
    while (skills.size() < MostSkills && !others.empty()) skills.push_back(TakeRandom(others)->id);
    if (!skills.empty()) return;
    // Reached when nothing could be drawn, for example when a species has no skills at this level
    // and no damaging ones were asked for.
    skills = {BasicAttack, SecondBasicAttack};
    Log::Error("Uncertain skill selection for {} at level {}", name, level);
}
