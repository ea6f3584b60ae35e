/*
 * Loads the skills, writes a JSON record for each, keyed by its number, and then fills the string
 * files. Both halves work from the same SkillBook, so a text is accepted only for a skill that was
 * read. The number is the link between them: it is the key in the table and the line in the names
 * and descriptions. Problems in the content go to source.Fail, and the loops carry on from there.
 */
#include "tools/world/SkillTable.h"

#include <fmt/format.h>

#include <set>

#include "engine/core/Numbers.h"
#include "tools/world/ContentSource.h"
#include "tools/world/SkillBook.h"
#include "tools/world/StringFile.h"
#include "tools/world/TextBlocks.h"

namespace {

constexpr const char* SkillTexts = "skills/texts.txt";
constexpr int AlwaysHits = -1;

// "burn": [30, 3, 4] becomes an effect with its chance, its turns and, as a fourth number, its strength.
void WriteEffects(JsonWriter& writer, std::string_view key, const Json& effects, bool needsHit) {
    // No key at all is written for a skill without effects of this sort.
    if (effects.Empty()) return;
    writer.Key(key).BeginObject();
    for (auto [id, effect] : effects.Members()) {
        writer.Key(id).BeginObject().Key("chance").Value(effect[0]);
        writer.Key("duration").BeginArray().Value(effect[1]).Value(effect[2]).EndArray();
        if (needsHit) writer.Key("needs_to_hurt_target").Value(true);
        // With [30, 3, 4, 50], the 50 goes into preset_values; with three numbers the key is left
        // out.
        if (effect.Size() > 3) writer.Key("preset_values").BeginArray().Value(effect[3]).EndArray();
        writer.EndObject();
    }
    writer.EndObject();
}

void WriteSkill(JsonWriter& writer, const SkillBook::Skill& skill) {
    const Json& record = skill.record;
    bool isAimed = skill.kind != SkillBook::Kind::Help;
    writer.Key(std::to_string(skill.id)).BeginObject();
    writer.Key("element").Value(skill.element).Key("cost").Value(record["cost"]);
    writer.Key("speed").Value(record["speed"].Int()).Key("critical").Value(record["critical"].Int());
    // An attack or strike without an accuracy of its own gets -1 here too, like a help skill.
    writer.Key("accuracy").Value(record["accuracy"].Int(AlwaysHits));
    // A help skill plays its effect on the user; an aimed one does so only when its record is
    // marked far.
    const bool comesFromUser = !isAimed || record["far"].Bool();
    writer.Key(comesFromUser ? "user_fx" : "target_fx").Value("fx_" + record["fx"].String());
    if (skill.power > 0) writer.Key("damage_target").Value(true).Key("damage_target_power").Value(skill.power);
    if (isAimed) writer.Key("target_hurt_animation").Value(true);
    writer.Key("target_hurt_animation_delay").Value(record["time"][0]);
    writer.Key("execution_duration").Value(record["time"][1]);
    // What consists of its effects says so when none of them lands.
    if (skill.kind == SkillBook::Kind::Curse && !record["target"].Empty())
        writer.Key("target_effect_dependent").Value(true);
    if (skill.kind == SkillBook::Kind::Help && !record["user"].Empty()) writer.Key("user_effect_dependent").Value(true);
    WriteEffects(writer, "user_effects", record["user"], false);
    WriteEffects(writer, "target_effects", record["target"], true);
    writer.EndObject();
}

void WriteTexts(ContentSource& source, const SkillBook& book) {
    std::vector<Language> languages = ReadLanguages(source);
    StringFile names("skills/names", languages);
    StringFile descriptions("skills/descriptions", languages);
    std::set<int> told;
    for (const TextBlock& block : ReadTextBlocks(source, SkillTexts, languages)) {
        int id = Numbers::IntOr(block.key);
        if (!book.Find(id)) {
            source.Fail(SkillTexts, block.line, fmt::format("there is no skill \"{}\"", block.key));
            continue;
        }
        told.insert(id);
        for (size_t i = 0; i < languages.size(); i++) {
            std::vector<std::string> fields = SplitFields(block.texts[i]);
            // Name and description are taken from the two ends, so a text with just one field
            // serves as both after the report.
            if (fields.size() != 2) source.Fail(SkillTexts, block.line, "a text is no \"name | description\"");
            names.Set(i, id, fields.front());
            descriptions.Set(i, id, fields.back());
        }
    }
    // The reverse check: told holds the numbers that had a block, so a skill that is not in it is
    // reported at its own record.
    for (const SkillBook::Skill& skill : book.Skills())
        if (!told.contains(skill.id))
            source.Fail("skills/skills.json", skill.record.Line(), fmt::format("skill {} has no texts", skill.id));
    names.Write(source.Output());
    descriptions.Write(source.Output());
}

}  // namespace

void SkillTable::Make(ContentSource& source) {
    SkillBook book(source);
    JsonWriter writer;
    writer.BeginObject();
    for (const SkillBook::Skill& skill : book.Skills()) WriteSkill(writer, skill);
    writer.EndObject();
    source.Output().Add("migrated/metadata/skills.json", writer.Text());
    WriteTexts(source, book);
}
