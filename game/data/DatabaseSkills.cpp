/*
 * Reads the skills from the "skills" table and keeps them by id, in one list and in lists by
 * element. ReadRecords filters and sorts the records; Initialize then adds each to the table, has
 * Read fill it in and AddToLists enter its address in the lists. The lists and the callers hold
 * plain pointers, so the records must stay where they are while the table grows or is moved.
 */
#include "game/data/DatabaseSkills.h"

#include <fmt/format.h>

#include <algorithm>

#include "game/core/Configuration.h"
#include "game/core/GameStrings.h"
#include "game/core/TableFile.h"

namespace {

using Skills = Table<int32_t, DatabaseSkills::Entry>;

constexpr int32_t HighestId = 999;

Skills skills;
// Kept instead of destroyed, because others may still point to their records.
std::vector<Skills> earlierSkills;  // of earlier readings
DatabaseSkills::List entriesAsList;
Table<std::string, DatabaseSkills::List> entriesByElement;

// The records that count, by their ids.
std::vector<std::pair<int32_t, Json>> ReadRecords() {
    std::vector<std::pair<int32_t, Json>> records;
    for (const auto& [key, value] : TableFile::ReadObject("skills").Members()) {
        const auto id = TableFile::NumberOf("skills", key);
        if (id && *id >= 1 && *id <= HighestId && value.IsObject() && !value.Empty()) records.emplace_back(*id, value);
    }
    // The lists get their order by id from this. The sort is stable so that, of two records with
    // the same id, the one read first stays ahead and is the one kept.
    std::ranges::stable_sort(records, {}, &std::pair<int32_t, Json>::first);
    return records;
}

void ReadEffects(const Json& json, DatabaseSkills::Entry::Effects& effects) {
    for (const auto& [id, value] : json.Members()) {
        DatabaseSkills::Entry::EffectInfo effect(value);
        // The id is the key of the record, which the constructor doesn't get to see.
        effect.id = id;
        effects.Add(std::string(id), std::move(effect));
    }
}

void Read(const Json& json, DatabaseSkills::Entry& skill) {
    skill.element = json["element"].Text();
    skill.userFX = json["user_fx"].Text();
    skill.targetFX = json["target_fx"].Text();
    // Under GODMODE each skill costs 1, whether its record says 30 or 0.
    skill.cost = Configuration::GODMODE ? 1 : json["cost"].Int();
    skill.accuracy = json["accuracy"].Int();
    skill.criticalChance = json["critical"].Int();
    skill.speed = json["speed"].Int();
    skill.damageTarget = json["damage_target"].Bool();
    skill.damageTargetPower = json["damage_target_power"].Int();
    skill.targetHurtAnimation = json["target_hurt_animation"].Bool();
    skill.target_hurt_animation_delay = json["target_hurt_animation_delay"].Float();
    skill.executionDuration = json["execution_duration"].Float();
    skill.userEffectDependent = json["user_effect_dependent"].Bool();
    skill.targetEffectDependent = json["target_effect_dependent"].Bool();
    skill.mirror = json["mirror"].Bool();
    ReadEffects(json["user_effects"], skill.userEffects);
    ReadEffects(json["target_effects"], skill.targetEffects);
}

void AddToLists(const DatabaseSkills::Entry& skill) {
    // Such a skill is in neither list, but GetEntry still finds it.
    if (skill.element.empty()) return;
    entriesAsList.push_back(&skill);
    // Makes the list for the first skill of an element. Find then gets the list whether it is new
    // or was there before.
    entriesByElement.Add(skill.element);
    entriesByElement.Find(skill.element)->push_back(&skill);
}

}  // namespace

const Table<int32_t, DatabaseSkills::Entry>& DatabaseSkills::data = skills;

void DatabaseSkills::Initialize() {
    if (!skills.empty()) earlierSkills.push_back(std::move(skills));
    skills = {};
    // The lists point to records of the reading before, which would otherwise stand beside the new
    // ones.
    entriesAsList.clear();
    entriesByElement = {};
    for (const auto& [id, json] : ReadRecords()) {
        Entry* skill = skills.Add(id);
        if (skill == nullptr) {
            TableFile::ReportTwice("skills", std::to_string(id));
            continue;
        }
        skill->id = id;
        Read(json, *skill);
        AddToLists(*skill);
    }
}

const DatabaseSkills::List& DatabaseSkills::GetAllSkillsAsList() {
    return entriesAsList;
}

const DatabaseSkills::List& DatabaseSkills::GetAllSkillsOfElement(const DatabaseElements::Entry* element) {
    static const List none;
    // A null element and one without skills both end at the shared empty list, so callers can loop
    // over the result without a check.
    const List* found = element == nullptr ? nullptr : entriesByElement.Find(element->id);
    return found == nullptr ? none : *found;
}

std::string DatabaseSkills::Entry::GetLocalizedName() const {
    const std::string name = GameStrings::Get("skills/names", id);
    // Without a name, skill 12 becomes "[skill-12]", and the capitals turn that into "[SKILL-12]".
    return Text::Upper(name.empty() || name == GameStrings::MissingText ? fmt::format("[skill-{}]", id) : name);
}

std::string DatabaseSkills::Entry::GetLocalizedDescription() const {
    const std::string text = GameStrings::Get("skills/descriptions", id);
    return text.empty() || text == GameStrings::MissingText ? fmt::format("[DESCRIPTION-{}]", id) : text;
}

// "duration" holds the shortest and the longest time: [2, 4] gives durationMin 2 and durationMax
// 4.
DatabaseSkills::Entry::EffectInfo::EffectInfo(const Json& json)
    : chance(json["chance"].Int()),
      durationMin(json["duration"][0].Int()),
      durationMax(json["duration"][1].Int()),
      needsToHurtTarget(json["needs_to_hurt_target"].Bool()) {
    for (const Json& value : json["preset_values"]) presetValues.push_back(value.Int());
}

const DatabaseSkills::Entry* DatabaseSkills::GetEntry(int32_t id) {
    return data.Find(id);
}

bool DatabaseSkills::DoesEntrytExist(int32_t id) {
    return data.Has(id);
}
