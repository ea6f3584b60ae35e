/*
 * Draws skill trees at random from lists of skill ids and writes them as rows for a person to
 * choose from. Execute reads the pools once, then gives each family one row; AddTree walks the
 * pattern and lets PickRandomSkill draw for each step. Two uses of Taken keep skills apart: while
 * reading, a skill counts for the first list that names it, and within a tree no skill comes
 * twice. Different trees may share skills.
 */
#include "tools/reports/StagingGeneratorSkilltrees.h"

#include <algorithm>

#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "game/data/DatabaseMonsters.h"
#include "tools/reports/Report.h"

namespace {

using Generator = StagingGeneratorSkilltrees;
using enum Generator::Neutral;

// The pools overlap: attacks holds what damage holds and more, and support holds what effects
// holds and more.
struct Pools {
    DatabaseSkills::List damage, attacks, effects, support;
};

// One step of a tree. The pointer to a member names a pool before there is a Pools object, so the
// pattern can be constexpr.
struct Pick {
    DatabaseSkills::List Pools::*pool;
    Generator::Neutral neutral;
};
// A tree's picks in the order of their levels. Forbidden keeps skills of the element "normal" from
// species of another element.
constexpr Pick Pattern[] = {
    {&Pools::damage, Forbidden},  {&Pools::attacks, Allowed},   {&Pools::support, Forbidden},
    {&Pools::effects, Forbidden}, {&Pools::attacks, Allowed},   {&Pools::damage, Forbidden},
    {&Pools::effects, Allowed},   {&Pools::damage, Forbidden},  {&Pools::support, Forbidden},
    {&Pools::attacks, Allowed},   {&Pools::effects, Forbidden}, {&Pools::attacks, Forbidden},
    {&Pools::attacks, Forbidden}, {&Pools::support, Forbidden}, {&Pools::attacks, Allowed},
    {&Pools::support, Forbidden},
};
// The first two picks come at levels 1 and 6, the other fourteen 3 or 4 levels after the one
// before. The last thus lies between 6 + 14 * 3 = 48 and 6 + 14 * 4 = 62.
constexpr int32_t FirstLevels[] = {1, 6};
constexpr int32_t ShortestStep = 3, LongestStep = 4;

Pools ReadPools() {
    Pools pools;
    Generator::Taken taken;
    // Reads a list once and copies it into several pools. A second call of ExtractSkills for the
    // same list would find its skills taken.
    const auto read = [&taken](const char* file, std::initializer_list<DatabaseSkills::List*> into) {
        DatabaseSkills::List skills;
        Generator::ExtractSkills(std::string(Generator::Folder) + file, skills, taken);
        for (DatabaseSkills::List* pool : into) pool->insert(pool->end(), skills.begin(), skills.end());
    };
    read("skills_damage.txt", {&pools.damage, &pools.attacks});
    read("skills_buffers.txt", {&pools.support});
    read("skills_debuffers.txt", {&pools.support});
    read("skills_effects_damage.txt", {&pools.attacks});
    read("skills_effects_only.txt", {&pools.effects, &pools.support});
    read("skills_misc.txt", {&pools.support});
    // These skills go into no pool, so no tree gets them. Reading the list still logs unknown and
    // repeated ids and counts towards the total.
    read("skills_ultimate.txt", {});
    Log::Info("Total skills found: {}", taken.size());
    return pools;
}

void AddTree(Report& report, const DatabaseMonsters::Entry& base, const Pools& pools) {
    Generator::Taken excluded;
    int32_t level = 0;
    report.Add("{}", base.name);
    for (size_t i = 0; i < std::size(Pattern); ++i) {
        // Int leaves out its upper bound, hence the 1 more; PickRandomSkill relies on the same
        // when it draws an index.
        level =
            i < std::size(FirstLevels) ? FirstLevels[i] : level + Random::Rules().Int(ShortestStep, LongestStep + 1);
        const auto* skill =
            Generator::PickRandomSkill(pools.*Pattern[i].pool, excluded, base.element, Pattern[i].neutral);
        if (skill == nullptr) {
            Log::Info("[Skilltrees] No skill is left for pick {} of {}", i + 1, base.name);
            // The level has risen already, so the tree has a wider gap here and one skill fewer.
            continue;
        }
        excluded.insert(skill);
        report.Add(",{}({}-{}),{}", skill->id, skill->element, skill->GetLocalizedName(), level);
    }
    report.Add("\n");
}

}  // namespace

void StagingGeneratorSkilltrees::Execute() {
    const Pools pools = ReadPools();
    std::set<const DatabaseMonsters::Entry*> handled;
    Report report;
    for (const DatabaseMonsters::Entry* species : DatabaseMonsters::data) {
        const DatabaseMonsters::Entry* base = species->GetBaseMonster();
        // The stages of a family share a base, and insert lets it through at the first of them, so
        // the rows follow the table's order.
        if (base != nullptr && handled.insert(base).second) AddTree(report, *base, pools);
    }
    report.Write(std::string(Folder) + "result.csv");
}

void StagingGeneratorSkilltrees::ExtractSkills(const std::string& path, DatabaseSkills::List& target, Taken& taken) {
    const auto text = Files::Read(path);
    // A missing list ends the whole report, while a bad line in a list is just logged and skipped.
    if (!text) throw ReportFailure(path + " can't be read");
    for (const std::string& line : Text::Split(*text, '\n')) {
        if (Text::IsBlank(line)) continue;
        const DatabaseSkills::Entry* skill = DatabaseSkills::GetEntry(Numbers::ParseInt(Text::Trim(line)).value_or(0));
        if (skill == nullptr) {
            Log::Error("[Skilltrees] {} names no skill: {}", path, line);
        } else if (!taken.insert(skill).second) {
            Log::Error("Already processed skill {}", skill->id);
        } else {
            target.push_back(skill);
        }
    }
}

const DatabaseSkills::Entry* StagingGeneratorSkilltrees::PickRandomSkill(DatabaseSkills::List pool,
                                                                         const Taken& excluded,
                                                                         std::string_view element, Neutral neutral) {
    // The pool is a copy, so what is struck out here is still there for the next pick and the next
    // species.
    std::erase_if(pool, [&](const DatabaseSkills::Entry* skill) {
        if (excluded.contains(skill)) return true;
        // A "normal" skill stays for a "normal" species in both cases, and for another one only
        // with Allowed. Other skills must have the species' own element, unless that is empty or
        // "any".
        if (skill->element == "normal") return neutral == Forbidden && element != "normal";
        return !element.empty() && element != "any" && skill->element != element;
    });
    if (pool.empty()) return nullptr;
    return pool[static_cast<size_t>(Random::Rules().Int(0, static_cast<int32_t>(pool.size())))];
}
