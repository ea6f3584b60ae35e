/*
 * Reads the skill records from their JSON file into one flat list, sorting each into a kind by its
 * power, effects and accuracy.
 */
#include "tools/world/SkillBook.h"

#include <fmt/format.h>

#include "engine/core/Numbers.h"
#include "tools/world/ContentSource.h"

namespace {

constexpr const char* SkillsFile = "skills/skills.json";
constexpr int LargestID = 999;

// Without power, the mere presence of an accuracy decides: even an accuracy of 0 makes a curse.
SkillBook::Kind KindOf(const Json& record) {
    if (record["power"].Int() > 0)
        return record["target"].Empty() && record["user"].Empty() ? SkillBook::Kind::Attack : SkillBook::Kind::Strike;
    return record.Has("accuracy") ? SkillBook::Kind::Curse : SkillBook::Kind::Help;
}

}  // namespace

SkillBook::SkillBook(ContentSource& source) {
    for (auto [key, record] : source.ReadJson(SkillsFile).Members()) {
        int id = Numbers::IntOr(key);
        // Find sees just the skills read so far, so of two records with one number the first stays
        // and the second is reported.
        if (id < 1 || id > LargestID || Find(id)) {
            source.Fail(SkillsFile, record.Line(),
                        fmt::format("\"{}\" is no free number from 1 to {}", key, LargestID));
            continue;
        }
        skills_.push_back({id, record["element"].String(), KindOf(record), record["power"].Int(),
                           record["learnt"].Bool(true), record});
    }
}

const SkillBook::Skill* SkillBook::Find(int id) const {
    for (const Skill& skill : skills_)
        if (skill.id == id) return &skill;
    return nullptr;
}
