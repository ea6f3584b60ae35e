/*
 * Lists the skills a creature can be taught, with level and price, and carries out the lesson.
 * LessonsFor builds the lessons, Check judges one against creature and wallet, and Teach checks
 * again before it changes either. The price is fixed in the lesson when it is listed.
 */
#include "game/menus/shops/SkillMaster.h"

#include <algorithm>

#include "game/core/Configuration.h"
#include "game/save/SaveData.h"

namespace {

constexpr std::string_view FreePass = "special-skillmaster-free";
constexpr int64_t CoinsALevel = 15, LowestPrice = 100, HighestPrice = 3000;
constexpr int32_t HighestLessonLevel = 99;

}  // namespace

std::vector<SkillMaster::Lesson> SkillMaster::LessonsFor(const Unit& unit) const {
    const DatabaseMonsters::Entry* species = unit.GetData();
    const auto tree = species != nullptr ? species->GetSkilltree(&save_.custom) : nullptr;
    if (tree == nullptr) return {};
    std::vector<Lesson> lessons;
    // Asks up to level 99 and not the creature's own, so later skills are listed too; Check turns
    // them down with LevelTooLow.
    for (const DatabaseSkills::Entry* skill : species->GetAllPossibleSkills(HighestLessonLevel, &save_.custom)) {
        const int32_t level = GetRequiredLevelForSkill(skill, *tree);
        if (skill != nullptr) lessons.push_back({skill, level, GetPriceForSkill(level)});
    }
    return lessons;
}

int32_t SkillMaster::GetPriceForSkill(int32_t level) const {
    if (Configuration::IsGameplayPlatformMobile() && save_.inventory.GetQuantity(FreePass) > 0) return 0;
    // Level 5 would give 75 and is raised to 100, level 20 costs 300, and the upper limit is
    // reached at level 200.
    return static_cast<int32_t>(std::clamp(level * CoinsALevel, LowestPrice, HighestPrice));
}

int32_t SkillMaster::GetRequiredLevelForSkill(const DatabaseSkills::Entry* skill,
                                              const DatabaseMonsters::Entry::Skilltree& tree) {
    for (const auto& [level, taught] : tree) {
        if (taught == skill) return level;
    }
    return 0;
}

// The order decides which reason is given when several apply; coins come last.
SkillMaster::Verdict SkillMaster::Check(const Unit& unit, const Lesson& lesson) const {
    if (std::ranges::find(unit.skills, lesson.skill->id) != unit.skills.end()) return Verdict::AlreadyKnown;
    if (lesson.level < 0) return Verdict::NotTaught;
    if (unit.level < lesson.level) return Verdict::LevelTooLow;
    return save_.wallet.coins >= lesson.price ? Verdict::Possible : Verdict::TooFewCoins;
}

int32_t SkillMaster::Teach(Unit& unit, const Lesson& lesson, int32_t card) {
    if (card < 0 || card >= static_cast<int32_t>(Unit::MostSkills) || Check(unit, lesson) != Verdict::Possible)
        return -1;
    // A card past the known skills means the next free place: with 2 skills, card 3 lands at index
    // 2, leaving no gap.
    const size_t place = std::min(static_cast<size_t>(card), unit.skills.size());
    if (place == unit.skills.size()) unit.skills.emplace_back();
    unit.skills[place] = lesson.skill->id;
    save_.wallet.SpendCoins(lesson.price);
    return static_cast<int32_t>(place);
}
