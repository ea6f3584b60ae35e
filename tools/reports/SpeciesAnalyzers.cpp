/*
 * Turns the table of species into CSV files for people who balance or check it. The analyzers
 * gather their rows in a Report and write it when it is complete; the distribution has two such
 * files. Small helpers supply what the rows share: base values, the rarity's name, the set of
 * species that can be met somewhere, and the number of encounters. Species are told apart by their
 * address in the table, so sets and maps of pointers are enough.
 */
#include "tools/reports/SpeciesAnalyzers.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <map>
#include <set>

#include "engine/core/Log.h"
#include "engine/core/Numbers.h"
#include "engine/core/Text.h"
#include "game/save/creature/Unit.h"
#include "game/save/tables/DatabaseDistribution.h"
#include "tools/reports/Report.h"

namespace {

using Species = DatabaseMonsters::Entry;

// Its blocks add nothing to the numbers of encounters, though FindDistributed still takes them as
// a place to live.
constexpr int32_t UncountedMap = 262;
constexpr int32_t LevelOfFirstBattles = 4;
// The header and the rows of AnalyzerMonsterStats both follow this list, so a level that is added
// here gets its heading and its values together.
constexpr int32_t ShownLevels[] = {5, 10, 20, 30, 40, 50, 60, 70, 80, 90, 200, 300, 500, 700, 900, 999};

// One string that fills five columns, HP to STA: a row gives it a single placeholder, while the
// header needs five names.
std::string BaseValuesOf(const Species& it) {
    return fmt::format("{},{},{},{},{}", it.baseHP, it.baseATK, it.baseDEF, it.baseSPD, it.baseSTA);
}

// Empty for a species without rarity data, so that the row keeps its column.
std::string RarityOf(const Species& species) {
    const DatabaseRarity::Entry* rarity = species.GetRarityData();
    return rarity != nullptr ? rarity->GetLocalizedName() : "";
}

// Gathers from the blocks of the maps, the four special tables and the wardens. A species in
// several of them is in the set once.
std::set<const Species*> FindDistributed() {
    using Places = DatabaseDistribution;
    std::set<const Species*> found;
    const auto take = [&found](const SpecialLocations::SpeciesByMap& table) {
        for (const auto& [key, species] : table) found.insert(species.begin(), species.end());
    };
    for (const auto& [mapID, map] : Places::data) take(map.blocks);
    take(Places::distributedTyrants);
    take(Places::distributedPrimordialTyrants);
    take(Places::distributedAbyssals);
    take(Places::distributedExtincts);
    for (const Species* warden : Places::wardens) {
        // Logged as an error, a null also makes the report verb end with 1.
        if (warden == nullptr) Log::Error("NULL warden found");
        found.insert(warden);
    }
    return found;
}

// How often a species is listed itself, and how often a later stage of its line is.
struct Encounters {
    int32_t normal = 0;
    int32_t filler = 0;  // in place of a later stage
};

// For a line A, B, C, a block that lists C adds one normal encounter to C and one filler each to A
// and B. A block that lists A adds one normal encounter to A and no filler, since the walk along
// the line stops at the listed species. Species without an encounter get no entry.
std::map<const Species*, Encounters> CountEncounters() {
    std::map<const Species*, Encounters> counts;
    for (const auto& [mapID, map] : DatabaseDistribution::data) {
        if (mapID == UncountedMap) continue;
        for (const auto& [block, listed] : map.blocks) {
            for (const Species* species : listed) {
                ++counts[species].normal;
                for (const Species* earlier : species->evolutionLine) {
                    if (earlier == species) break;
                    ++counts[earlier].filler;
                }
            }
        }
    }
    return counts;
}

}  // namespace

void AnalyzerBaseStats::Execute() {
    Report report;
    report.Add("NAME, HP, ATK, DEF, SPD, STA,TIER (ESTIMATE),RARITY,ELEMENT\n");
    for (const Species* it : DatabaseMonsters::data)
        report.Add("{},{},{},{},{}\n", it->name, BaseValuesOf(*it), it->GetTierNumber(), RarityOf(*it), it->element);
    report.Write("Logs/log-analysis-base-stats-with-tiers.csv");
}

void AnalyzerDistribution::Execute() {
    const std::set<const Species*> distributed = FindDistributed();
    Report homeless;
    for (const Species* it : DatabaseMonsters::data) {
        // The whole table is looked at here, later stages too, unlike in the second file.
        if (!distributed.contains(it)) homeless.Add("{},{}\n", it->name, it->GetTierNumber());
    }
    homeless.Write("Logs/log-analysis-undistributed-core-monsters.csv");

    const std::map<const Species*, Encounters> counts = CountEncounters();
    Report report;
    report.Add("name,normal-encounters,filler-encounters\n");
    for (const Species* it : DatabaseMonsters::data) {
        // Higher tiers get no row of their own; what their listings mean for a first stage is in
        // its filler number.
        if (it->GetTierNumber() > 1) continue;
        if (const auto found = counts.find(it); found != counts.end()) {
            const Encounters& met = found->second;
            report.Add("{},{},{},{},{}\n", it->name, met.normal, met.filler, it->rarityIndex, it->element);
        } else {
            report.Add("{},0,0,0,unknown-element\n", it->name);
        }
    }
    report.Write("Logs/log-analysis-distribution-counts.csv");
}

void AnalyzerMinimalDamagingSkills::Execute() {
    Report report;
    for (const Species* it : DatabaseMonsters::data) {
        const DatabaseSkills::List skills = it->GetAllPossibleSkills(LevelOfFirstBattles, nullptr);
        // none_of is also true for an empty list, so a species without a skill at this level is
        // reported as well.
        if (std::ranges::none_of(skills, &DatabaseSkills::Entry::IsDamagingSkill))
            report.Add("{}, {}, no damaging skills at lvl 4\n", it->uniqueID, it->name);
    }
    report.Write("Logs/log-analysis-minimal-damaging-skills.csv");
}

void AnalyzerMonsterStats::Execute() {
    Report report;
    // The leading comma separates these values from what the row holds already, so a row can grow
    // call by call until the newline ends it: the name, the base values and sixteen levels make 18
    // columns.
    const auto addValues = [&report](int32_t hp, int32_t attack, int32_t defense, float speed, int32_t stamina) {
        report.Add(",HP:{}-ATK:{}-DEF:{}-SPD:{}-STA:{}", hp, attack, defense, Numbers::ToText(speed), stamina);
    };
    // The first "LV." stands in the format and the others come from the separator:
    // "LV.5,LV.10,LV.20" and so on.
    report.Add("name,BASE,LV.{}\n", fmt::join(ShownLevels, ",LV."));
    for (const Species* it : DatabaseMonsters::data) {
        report.Add("{}", it->name);
        // The table's speed is cast so that it takes the same way through Numbers::ToText as a
        // unit's.
        addValues(it->baseHP, it->baseATK, it->baseDEF, static_cast<float>(it->baseSPD), it->baseSTA);
        for (const int32_t level : ShownLevels) {
            // The values come from a unit made for the level, not from a formula repeated here, so
            // the report follows whatever Unit works out.
            const UnitPtr unit = Unit::Create(it->name, level, false);
            addValues(unit->GetHP(), unit->GetATK(), unit->GetDEF(), unit->GetSPD(), unit->GetSTA());
        }
        report.Add("\n");
    }
    report.Write("Logs/log-analysis-stats.csv");
}

void AnalyzerMonsterSummary::Execute() {
    Report report;
    report.Add("ID,NAME, HP, ATK, DEF, SPD, STA,RARITY,ELEMENT,EVOLVES-AT,EVOLVES-TO,DESCRIPTION\n");
    for (const Species* it : DatabaseMonsters::data) {
        // BaseValuesOf fills five columns, so eight placeholders make the twelve of the header.
        // The description stands in quotes because a comma in it would start a new column; a
        // double quote inside would end it early, hence the apostrophe.
        report.Add("{},{},{},{},{},{},{},\"{}\"\n", it->uniqueID, it->name, BaseValuesOf(*it), RarityOf(*it),
                   it->element, it->evolution.level, it->evolution.targetID,
                   Text::Replace(it->GetLocalizedDescription(), "\"", "'"));
    }
    report.Write("Logs/log-analysis-monster-summary.csv");
}

void AnalyzerSkilltreeNames::Execute() {
    Report report;
    for (const Species* it : DatabaseMonsters::data) {
        report.Add("{}", it->name);
        // A species without a tree keeps its row, which then holds just the name.
        if (const auto tree = it->GetSkilltree(nullptr)) {
            for (const auto& [level, skill] : *tree) {
                report.Add(",{}-{}-{}-{}", level, skill->id, skill->GetLocalizedName(),
                           Numbers::ToText(skill->IsDamagingSkill()));
            }
        }
        report.Add("\n");
    }
    report.Write("Logs/log-analysis-skilltreenames.csv");
}
